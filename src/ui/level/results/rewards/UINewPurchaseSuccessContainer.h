#pragma once

#include "engine/core/Only.h"
#include "ui/level/results/rewards/UICurrencyFlight.h"

namespace KTV {

// An amount that was bought, won or changed: the larger it is, the richer its picture and the more of it flies.
class UINewPurchaseSuccessContainer : public UICurrencyFlight {
 public:
  // `completeCB` is called once it has faded in; without the animation never.
  void InitalizeWithCrystals(int count, bool animated, Action completeCB) {
    Show(count, RewardType::REWARD_CRYSTALS, animated, std::move(completeCB));
  }
  void InitalizeWithGold(int count, bool animated, Action completeCB) {
    Show(count, RewardType::REWARD_GOLD, animated, std::move(completeCB));
  }
  void InitalizeWithTokens(int count, bool animated, Action completeCB) {
    Show(count, RewardType::REWARD_TOKENS, animated, std::move(completeCB));
  }
  int GetParticleCount(int value, RewardType type) const { return particleCountData_->GetParticleCount(value, type); }

 private:
  friend void describe(engine::Type<UINewPurchaseSuccessContainer>& type);
  void Show(int count, RewardType type, bool animated, Action completeCB);
  engine::Only<UIProductParticleCountData> particleCountData_;
};

}  // namespace KTV
