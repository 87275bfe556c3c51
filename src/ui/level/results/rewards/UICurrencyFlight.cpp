/*
 * Sends an amount to the status bar as a stream of pooled particle pieces. Derived classes put up
 * picture and number through ShowAmount. Animate then fades the picture, starts Count for the
 * number in the bar and schedules one Launch per piece. Each piece scatters around the container's
 * middle, flies to the end position and counts a shared number down; the last one to arrive runs
 * the callback. CancelOnExit raises flight_, by which launches that are still waiting know that
 * they are stale.
 */
#include "ui/level/results/rewards/UICurrencyFlight.h"

#include <algorithm>

#include "engine/core/Type.h"
#include "engine/tween/Tween.h"
#include "engine/ui/CanvasGroup.h"
#include "engine/ui/Image.h"
#include "engine/ui/Label.h"
#include "engine/ui/UiRect.h"
#include "game/framework/TimeController.h"
#include "game/framework/helpers/RandomUtils.h"
#include "game/framework/pools/PoolManager.h"
#include "ui/framework/UIInstanceMain.h"
#include "ui/framework/UIInstancePlayerStatus.h"
#include "ui/framework/widgets/UIGraphParticleMover.h"
#include "ui/home/UIPlayerStatusScreen.h"
#include "ui/store/offers/UIConvertScreen.h"

namespace KTV {

constexpr int POOL_SIZE = 12;
constexpr float FADE_DURATION = 0.3f, PARTICLE_DELAY = 0.05f, SCATTER_DURATION = 0.3f, MOVE_FACTOR = 1.1f;

void describe(engine::Type<UICurrencyFlight>& type) {
  using T = UICurrencyFlight;
  type.field("canvasGroup", &T::canvasGroup_).fromOwnObject().required();
  type.field("productImage", &T::productImage_).required();
  type.field("rewardText", &T::rewardText_);
  type.field("goldParticleMover", &T::goldParticleMover_).required();
  type.field("crystalsParticleMover", &T::crystalsParticleMover_).required();
  type.field("tokensParticleMover", &T::tokensParticleMover_);
  type.field("particlesContainer", &T::particlesContainer_).required();
}

void UICurrencyFlight::onCreate() {
  // Fills the pools ahead of the first flight; the token mover is optional, hence the check. A
  // derived class that overrides onCreate has to call this one.
  for (UIGraphParticleMover* each : {goldParticleMover_, crystalsParticleMover_, tokensParticleMover_}) {
    if (each) PoolManager::ExpandPoolToSize(each->object(), POOL_SIZE);
  }
}

void UICurrencyFlight::ShowAmount(engine::Picture* picture, const std::string& text) {
  // Animate leaves the picture at alpha 0, so without this a second amount would stay invisible.
  productImage_->setAlpha(1);
  if (picture) productImage_->setPicture(picture);
  if (rewardText_) rewardText_->setText(text);
}

float UICurrencyFlight::GetAnimDuration(int count) const {
  // With 10 pieces and a move of 1 s: 10 * 0.05 + 1 * 1.1 + 0.3 = 1.9 s.
  return static_cast<float>(count) * PARTICLE_DELAY + particleMoveData_->duration * MOVE_FACTOR + SCATTER_DURATION;
}

// Whatever is neither gold nor crystals gets the token mover. Launch dereferences the result, so
// flying tokens needs that field set.
UIGraphParticleMover* UICurrencyFlight::Template(RewardType type) const {
  if (type == RewardType::REWARD_GOLD) return goldParticleMover_;
  return type == RewardType::REWARD_CRYSTALS ? crystalsParticleMover_ : tokensParticleMover_;
}

void UICurrencyFlight::Animate(engine::Vec3 endPos, RewardType type, int count, Action cb, int reward) {
  engine::tweenAlpha(*productImage_, 0, FADE_DURATION).unscaled(TimeController::DevIgnoreUITimeScale);
  // While the convert screen is open the pieces fly, but the bar's counter is left alone.
  if (!uiInstanceMain_->Manager()->IsScreenOpen(uiInstanceMain_->Screens().Get<UIConvertScreen>())) {
    start(Count(type, particleMoveData_->duration + SCATTER_DURATION, GetAnimDuration(count), reward));
  }
  // All launches share this one counter. At least one piece flies even for a count of 0, as the
  // callback hangs on an arrival.
  const auto left = std::make_shared<int>(std::max(count, 1));
  for (int i = 0; i < std::max(count, 1); ++i) {
    engine::callAfter(static_cast<float>(i) * PARTICLE_DELAY, [this, endPos, type, left, cb, flight = flight_] {
      // flight was copied when the launch was scheduled; after a CancelOnExit the numbers differ
      // and the piece is never spawned.
      if (flight == flight_) Launch({endPos.x, endPos.y}, type, left, cb);
    }).owner(*this);
  }
}

void UICurrencyFlight::Launch(engine::Vec2 endPos, RewardType type, const std::shared_ptr<int>& left,
                              const Action& cb) {
  UIGraphParticleMover& mover = PoolManager::Spawn(*Template(type), &particlesContainer_->object());
  // A piece from the pool may still have the scale and place of its last flight.
  mover.object().setScale(1);
  mover.object().setPosition({});
  particleMovers_.push_back(&mover);
  // With a spread of 150 the rectangle starts at -150 and is 300 wide and high, so the pieces land
  // up to 150 to each side.
  const engine::Vec2 start = RandomUtils::GetRandomPointInsideBounds2D({-spread_, -spread_, 2 * spread_, 2 * spread_});
  engine::tweenPosition(mover.object(), {start.x, start.y, 0}, SCATTER_DURATION)
      .onComplete([this, &mover, endPos, left, cb] {
        const auto arrive = [this, &mover, left, cb] {
          std::erase_if(particleMovers_, [&](const auto& each) { return each.get() == &mover; });
          mover.CancelOnExit();  // its last sparks fade where they are
          if (--*left == 0 && cb) cb();
        };
        mover.StartMovingWithEndPos(endPos, arrive, true, MOVE_FACTOR);
      });
}

engine::Routine UICurrencyFlight::Count(RewardType type, float delay, float duration, int reward) {
  // The counter waits for the first piece: for 10 pieces and a move of 1 s the delay is 1.3 s of
  // 1.9 s, which leaves 0.6 s to count.
  co_await engine::seconds(delay);
  UIPlayerStatusScreen& bar = *uiInstancePlayerStatus_->Screens().Get<UIPlayerStatusScreen>();
  if (type == RewardType::REWARD_GOLD) bar.UpdateGoldAmountAnimated(reward, duration - delay, {});
  if (type == RewardType::REWARD_CRYSTALS) bar.UpdateCrystalsAmountAnimated(0, duration - delay, {});
  if (type == RewardType::REWARD_TOKENS) {
    // The flag is off by default; UIPurchaseSuccessContainer turns it on in its onCreate.
    bar.UpdateTokensAmountAnimated(countsTokensToReward_ ? reward : 0, duration - delay, {});
  }
}

void UICurrencyFlight::CancelOnExit() {
  ++flight_;
  // The list is emptied before the loop, so a change to particleMovers_ during a cancel can't
  // disturb the iteration.
  for (const auto& each : std::exchange(particleMovers_, {})) {
    if (each) each->CancelOnExit();
  }
}

}  // namespace KTV
