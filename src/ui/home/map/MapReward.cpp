#include "ui/home/map/MapReward.h"

#include "engine/core/Type.h"
#include "engine/ui/CanvasGroup.h"
#include "engine/ui/Image.h"

namespace KTV {

void describe(engine::Type<MapReward>& type) {
  type.field("rewardImage", &MapReward::rewardImage_).fromChildren().required();
}
static engine::Registered<MapReward> registered;

engine::Sequence MapReward::AnimateRewardImage(Action completeCB) {
  const engine::Sequence pulse = engine::sequence();
  for (const float scale : {1.2f, 0.9f, 1.4f, 1.0f}) {
    pulse.append(engine::tweenScale(rewardImage_->object(), scale, ANIMATION_DURATION).ease(engine::Ease::OutQuad));
  }
  pulse.owner(*this).onComplete(std::move(completeCB));
  return pulse;
}

void describe(engine::Type<MapCurrencyRewardAnim>& type) {
  type.field("canvasGroup", &MapCurrencyRewardAnim::canvasGroup_).fromOwnObject().required();
}
static engine::Registered<MapCurrencyRewardAnim> currencyRegistered;

}  // namespace KTV
