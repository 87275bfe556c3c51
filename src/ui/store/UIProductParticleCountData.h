#pragma once

#include <vector>

#include "GCore/core/Types.h"
#include "engine/core/Asset.h"
#include "ui/framework/Types.h"

namespace engine {
class Picture;
}

namespace KTV {

enum class RewardType { REWARD_GOLD = 0, REWARD_CRYSTALS = 1, REWARD_TOKENS = 2 };

struct ValueToSprite {
  int value = 0;  // up to this amount
  engine::Picture* sprite = nullptr;
  int particleCount = 1;
};

// How an amount of a currency looks, and how many of it fly to the counter.
class UIProductParticleCountData : public engine::Asset {
 public:
  int GetParticleCount(int val, RewardType rewardType) const { return Find(val, rewardType).particleCount; }
  engine::Picture* GetSpriteFromVal(int val, RewardType rewardType) const;
  int GetParticleCountFromQuickPurchase(kvlib::QuickPurchase& qp, const kvlib::MetaProduct* metaProduct) const;

 private:
  friend void describe(engine::Type<UIProductParticleCountData>& type);
  const ValueToSprite& Find(int val, RewardType rewardType) const;
  std::vector<ValueToSprite> crystalsValueToSprite_, goldValueToSprite_, tokensValueToSprite_;  // rising; never empty
};

}  // namespace KTV
