// How blows push an enemy back and slow it down.
#include <algorithm>
#include <cmath>
#include <utility>

#include "base/Random.h"
#include "game/enemies/looks/EnemyVisualComponent.h"
#include "game/levels/SceneEnvironment.h"

namespace KTV {

// The factor runs from 1 up to 1 + by, so chance can only add: with 0.3 a push of 2 units becomes
// 2 to 2.6.
static float vary(float by) { return 1 + base::sharedRandom().range(0.0f, by); }

// Only the signs of hitDirection count, not its length, and 0 counts as positive. Both axes share
// one random factor, which keeps their proportion. With distance 2, a factor of 1.2,
// knockbackCoefX_ 0.5 and a direction of -0.1, x becomes -1.2.
engine::Vec3 EnemyVisualComponent::GetKnockbackDistanceVector(Vec2 hitDirection, float knockbackDistance) const {
  const float distance = vary(KNOCKBACK_DISTANCE_VARIATION) * knockbackDistance;
  const float x = hitDirection.x >= 0 ? knockbackCoefX_ : -knockbackCoefX_;
  const float y = hitDirection.y >= 0 ? knockbackCoefY_ : -knockbackCoefY_;
  return {distance * x, applyKnockbackOnY_ ? distance * y : 0};
}

// A source whose push is still under way is ignored until that push ends, so repeated calls from
// it don't pile up. Another source takes over and starts a new tween.
void EnemyVisualComponent::ApplyKnockbackOverTime(const base::Referable& knockbackSource, float knockbackDistance,
                                                  float knockbackTimeScale, Vec2 hitDirection) {
  if (knockbackCoefX_ <= 0 && knockbackCoefY_ <= 0) return;
  const engine::Owner source(&knockbackSource);
  const bool isRunning = knockbackTweener_.running();
  if (isRunning && source == knockbackSource_) return;
  Vec3 distance = GetKnockbackDistanceVector(hitDirection, knockbackDistance);
  // The new push takes along what the old one had not yet covered: with 2 units left and 1 new,
  // the tween below goes over 3.
  if (isRunning) distance += currentKnockbackDistanceLeft_;
  currentKnockbackDistance_ = currentKnockbackDistanceLeft_ = distance;
  currentKnockbackNormalizedTime_ = 0;
  knockbackSource_ = source;
  // Only the way along x lengthens the push, including what was carried over. For 4 units it is 4
  // * 0.05 + 0.2 = 0.4 seconds, before the random factor of up to 1.3.
  const float duration = vary(KNOCKBACK_DURATION_VARIATION) *
                         (std::abs(distance.x) * KNOCKBACK_DURATION_BY_DISTANCE_MULTIPLIER + KNOCKBACK_BASE_DURATION);
  knockbackTweener_.kill();
  knockbackTweener_ = engine::tweenValue(0.0f, 1.0f, duration, [this](float progress) { moveByKnockback(progress); })
                          .ease(engine::Ease::OutQuart)
                          .owner(*this);
  applyKnockbackTimeScale(knockbackTimeScale);
}

// Moves by the difference between two progresses, not to a fixed place, so other movement in the
// meantime is kept. Going from 0.5 to 0.7 of a 3 unit push gives a step of 0.6. Progress must
// start at 0 with each new push.
void EnemyVisualComponent::moveByKnockback(float progress) {
  const Vec3 step = currentKnockbackDistance_ * (progress - currentKnockbackNormalizedTime_);
  currentKnockbackNormalizedTime_ = progress;
  currentKnockbackDistanceLeft_ = currentKnockbackDistanceLeft_ - step;
  const Vec3 position = object().worldPosition();
  Vec3 next = position + step;
  const SceneEnvironment* environment = sceneEnvironmentInfo_ ? sceneEnvironmentInfo_->SceneEnvironment() : nullptr;
  if (step.y != 0 && applyKnockbackOnY_ && environment) {
    const float highest = environment->CeilingPositionMaxKnockback();
    // Keeps the enemy between the floor at 0 and the ceiling limit. Whoever is already at the
    // limit or above it is not pulled down.
    if (position.y < highest) next.y = std::clamp(next.y, 0.0f, highest);
  }
  object().setWorldPosition(next);
}

// Only the first push that isn't 0 counts in a frame; onLateFrame allows the next one. The sign of
// knockback gives the direction. A knockback of 0 doesn't use up the frame and may still slow the
// enemy.
void EnemyVisualComponent::ApplyKnockbackInstant(float knockback, float knockbackTimeScale) {
  if (knockbackCoefX_ <= 0 || hasInstantKnockbackThisFrame_) return;
  if (knockback != 0) {
    hasInstantKnockbackThisFrame_ = true;
    object().setWorldPosition(object().worldPosition() + Vec3{knockback * knockbackCoefX_, 0});
  }
  if (knockbackTimeScale > 0 && !knockbackSlowTimeTweener_.running()) {
    const float target = std::max(defaultTimeScale_ * knockbackTimeScale, 0.0f);
    // Slows only, never speeds up: with a default of 1.2 and a scale of 0.5 the target is 0.6, and
    // a figure already at 0.6 or below is left alone.
    if (skeletonAnimation_->tracks().timeScale() > target) slowDown(target);
  }
}

void EnemyVisualComponent::ThrowUp(float knockback, bool toRight) {
  constexpr float RISE = 1.9f, LEAST = 0.5f, GRAVITY = 33;  // who is too heavy stays on his feet
  constexpr float DRIFT = 1.6f;                             // units a second: he flies on until he lands
  const float height = vary(0.5f) * knockback * knockbackCoefX_ * RISE;
  if (height < LEAST || object().worldPosition().y != 0) return;
  // A curve of 4 * height * time * (1 - time) falls with 8 * height / duration², which solved for
  // the duration gives this root. A height of 1.9 takes about 0.68 seconds.
  const float duration = std::sqrt(8 * height / GRAVITY), way = (toRight ? DRIFT : -DRIFT) * duration;
  const auto fly = [this, height, way, before = 0.0f](float time) mutable {
    const Vec3 place = object().worldPosition();
    // Along x he moves by steps, which leaves room for other pushes, while the height is set
    // outright from the curve and returns to 0 at the end.
    const float step = way * (time - std::exchange(before, time));
    object().setWorldPosition({place.x + step, 4 * height * time * (1 - time), place.z});
  };
  throwTweener_.kill();
  throwTweener_ = engine::tweenValue(0.0f, 1.0f, duration, fly).owner(*this);
}

// Unlike slowDown, this drops to the target at once and then recovers. A target that isn't below
// the current scale is ignored, so a weaker blow can't undo a stronger one.
void EnemyVisualComponent::applyKnockbackTimeScale(float timeScale) {
  const float target = defaultTimeScale_ * timeScale;
  if (target < 0 || target >= skeletonAnimation_->tracks().timeScale()) return;
  knockbackSlowTimeTweener_.kill();
  skeletonAnimation_->tracks().setTimeScale(target);
  resumeTimeScale();
}

void EnemyVisualComponent::slowDown(float target) {
  // Both tweens write the same time scale, so neither may go on beside the new one.
  knockbackSlowTimeTweener_.kill();
  knockbackResumeTimeTweener_.kill();
  knockbackSlowTimeTweener_ =
      engine::tween<float>(
          *this, [this] { return skeletonAnimation_->tracks().timeScale(); },
          [this](float value) { skeletonAnimation_->tracks().setTimeScale(value); }, target, KNOCKBACK_TIME_SPEED)
          .speedBased()
          .onComplete([this] { resumeTimeScale(); });
}

// Climbs back from wherever the scale is now. The speed is fixed, not the duration: from 0.6 to
// 1.2 at 0.75 a second takes 0.8 seconds.
void EnemyVisualComponent::resumeTimeScale() {
  knockbackResumeTimeTweener_.kill();
  knockbackResumeTimeTweener_ = engine::tween<float>(
                                    *this, [this] { return skeletonAnimation_->tracks().timeScale(); },
                                    [this](float value) { skeletonAnimation_->tracks().setTimeScale(value); },
                                    defaultTimeScale_, KNOCKBACK_TIME_SPEED)
                                    .speedBased();
}

}  // namespace KTV
