/*
 * Pulses the size and highlight of one sprite, once on start and then after random pauses. The
 * start method and the coroutine both go through AnimateRewardImage, which keeps the running pulse
 * in pulse_ so that the next call or a disable can finish it first.
 */
#include "ui/home/map/MapObjectShaker.h"

#include "base/Random.h"
#include "engine/core/Type.h"
#include "engine/render/Sprite.h"
#include "game/framework/TimeController.h"
#include "ui/home/map/Map.h"

namespace KTV {

constexpr float MIN_DELAY = 3, MAX_DELAY = 6;

void describe(engine::Type<MapObjectShaker>& type) {
  type.field("sprite", &MapObjectShaker::sprite_).fromOwnObject().required();
}
static engine::Registered<MapObjectShaker> registered;

void MapObjectShaker::StartShakeAnimation() {
  AnimateRewardImage({});
  // The check of repeat_ keeps a second start from running two loops side by side. While inactive,
  // no loop begins.
  if (!repeat_ && isActive()) repeat_ = start(Repeat());
}

engine::Routine MapObjectShaker::Repeat() {
  while (true) {
    co_await engine::seconds(base::sharedRandom().range(MIN_DELAY, MAX_DELAY));
    AnimateRewardImage({});
  }
}

void MapObjectShaker::StopShakeAnimation() { stop(repeat_); }

engine::Tween MapObjectShaker::AnimateRewardImage(Action completeCB) {
  pulse_.complete();  // two at once would leave it swollen
  const auto light = [this](float from, float to) {
    return engine::tweenValue(
               from, to, ANIMATION_DURATION,
               [sprite = sprite_](float mix) { sprite->overrideProperty(Map::MATERIAL_HIGHLIGHT_LERP_COEF_NAME, mix); })
        .owner(*this);
  };
  const engine::Sequence pulse = engine::sequence();
  float light0 = 0, light1 = LIGHT_COAF;
  // Four steps of 0.3 s, 1.2 s in all: the light goes 0 to 0.15, back to 0, to 0.15 and back to 0.
  // Keep the number of steps even and the last scale at 1, or the sprite ends lit or out of size.
  for (const float scale : {1.1f, 0.9f, 1.2f, 1.0f}) {
    pulse.append(engine::tweenScale(sprite_->object(), scale, ANIMATION_DURATION).ease(engine::Ease::OutQuad));
    pulse.join(light(light0, light1));
    std::swap(light0, light1);
  }
  pulse.owner(*this).unscaled(TimeController::DevIgnoreUITimeScale);
  pulse.onComplete([this, completeCB = std::move(completeCB)] {
    sprite_->dropOverrides();  // or the glow of a press would never show again
    if (completeCB) completeCB();
  });
  return pulse_ = pulse;
}

void MapObjectShaker::onDisable() {
  // The loop goes first, so that it can't begin a new pulse after the last one was finished.
  StopShakeAnimation();
  pulse_.complete();
}

}  // namespace KTV
