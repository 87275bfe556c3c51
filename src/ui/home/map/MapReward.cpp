/*
 * Holds what the rewards on the map share: keeping the reward, showing its words and pulsing.
 * Initalize empties the label, a derived class may then write an amount, and onStart fills in the
 * general message only if the label is still empty. Pulse serves both the picture of a reward and
 * the shaker of its place.
 */
#include "ui/home/map/MapReward.h"

#include "base/Random.h"
#include "engine/core/Type.h"
#include "engine/ui/CanvasGroup.h"
#include "engine/ui/Image.h"
#include "engine/ui/Label.h"

namespace KTV {

constexpr float MIN_DELAY = 3, MAX_DELAY = 6;

void describe(engine::Type<MapReward>& type) {
  type.field("rewardImage", &MapReward::rewardImage_).fromChildren().required();
  type.field("rewardText", &MapReward::rewardText_).fromChildren();
  type.field("rewardTextMsg", &MapReward::rewardTextMsg_);
  type.field("canvasGroup", &MapReward::canvasGroup_).fromOwnObject();
}
static engine::Registered<MapReward> registered;

static engine::Sequence Pulse(engine::Component& owner, engine::Object& what, float duration, Action completeCB) {
  const engine::Sequence pulse = engine::sequence();
  // Four steps, so a reward pulses for 4 x 0.1 = 0.4 s and a shaker for 4 x 0.3 = 1.2 s. The last
  // scale must be 1, or each pulse would leave the object at another size.
  for (const float scale : {1.2f, 0.9f, 1.4f, 1.0f}) {
    pulse.append(engine::tweenScale(what, scale, duration).ease(engine::Ease::OutQuad));
  }
  pulse.owner(owner).onComplete(std::move(completeCB));
  return pulse;
}

void MapReward::Initalize(Reward mapReward) {
  mapReward_ = std::move(mapReward);
  if (!rewardText_) return;
  // PrepareForZoom may have hidden the label when this object was last used.
  rewardText_->object().setActive(true);
  rewardText_->setText("");
}

void MapReward::onStart() {
  if (rewardText_ && rewardText_->text().empty()) rewardText_->setText(rewardTextMsg_);  // an amount stays
}

void MapReward::PrepareForZoom() {
  if (rewardText_) rewardText_->object().setActive(false);
}

engine::Sequence MapReward::AnimateRewardImage(Action completeCB) {
  return Pulse(*this, rewardImage_->object(), ANIMATION_DURATION, std::move(completeCB));
}

void describe(engine::Type<MapCurrencyRewardAnim>& type) {
  type.field("rewardImage", &MapCurrencyRewardAnim::rewardImage_).fromChildren();
  type.field("canvasGroup", &MapCurrencyRewardAnim::canvasGroup_).fromOwnObject().required();
}
static engine::Registered<MapCurrencyRewardAnim> currencyRegistered;

static engine::Registered<MapRewardShaker> shakerRegistered;

void MapRewardShaker::StartShakeAnimation() {
  AnimateRewardImage({});
  // One loop at a time: a second start only adds the pulse above.
  if (!repeat_ && isActive()) repeat_ = start(Repeat());
}

engine::Routine MapRewardShaker::Repeat() {
  while (true) {
    co_await engine::seconds(base::sharedRandom().range(MIN_DELAY, MAX_DELAY));
    AnimateRewardImage({});
  }
}

engine::Sequence MapRewardShaker::AnimateRewardImage(Action completeCB) {
  return Pulse(*this, object(), ANIMATION_DURATION, std::move(completeCB));
}

}  // namespace KTV
