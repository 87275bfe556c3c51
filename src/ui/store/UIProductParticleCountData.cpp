#include "ui/store/UIProductParticleCountData.h"

#include "GCore/economy/MetaProduct.h"
#include "GCore/economy/QuickPurchase.h"
#include "engine/core/Type.h"
#include "engine/render/Picture.h"

namespace KTV {

constexpr int WITHOUT_PRODUCT = 10, OTHER_CURRENCY = 5;

void describe(engine::Type<ValueToSprite>& type) {
  type.field("value", &ValueToSprite::value);
  type.field("sprite", &ValueToSprite::sprite);
  type.field("particleCount", &ValueToSprite::particleCount);
}
void describe(engine::Type<UIProductParticleCountData>& type) {
  using T = UIProductParticleCountData;
  type.field("crystalsValueToSprite", &T::crystalsValueToSprite_).required();
  type.field("goldValueToSprite", &T::goldValueToSprite_).required();
  type.field("tokensValueToSprite", &T::tokensValueToSprite_).required();
}
static engine::Registered<UIProductParticleCountData> registered;

const ValueToSprite& UIProductParticleCountData::Find(int val, RewardType rewardType) const {
  const std::vector<ValueToSprite>& values = rewardType == RewardType::REWARD_GOLD       ? goldValueToSprite_
                                             : rewardType == RewardType::REWARD_CRYSTALS ? crystalsValueToSprite_
                                                                                         : tokensValueToSprite_;
  if (val > 0) {
    for (const ValueToSprite& each : values) {
      if (val <= each.value) return each;
    }
  }
  return values.back();
}

engine::Picture* UIProductParticleCountData::GetSpriteFromVal(int val, RewardType rewardType) const {
  engine::Picture* sprite = Find(val, rewardType).sprite;
  return sprite ? sprite : Find(0, rewardType).sprite;
}

int UIProductParticleCountData::GetParticleCountFromQuickPurchase(kvlib::QuickPurchase& qp,
                                                                  const kvlib::MetaProduct* metaProduct) const {
  if (!metaProduct) return WITHOUT_PRODUCT;
  switch (qp.getCurrency()) {
    case kvlib::PurchaseCurrency::Gold:
      return GetParticleCount(metaProduct->getAmount(), RewardType::REWARD_GOLD);
    case kvlib::PurchaseCurrency::Crystals:
      return GetParticleCount(metaProduct->getAmount(), RewardType::REWARD_CRYSTALS);
    case kvlib::PurchaseCurrency::Tokens:
      return GetParticleCount(metaProduct->getAmount(), RewardType::REWARD_TOKENS);
    default:
      return OTHER_CURRENCY;
  }
}

}  // namespace KTV
