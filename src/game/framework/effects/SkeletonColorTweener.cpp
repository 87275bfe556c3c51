/*
 * Tints a figure towards a colour for the kind of damage that hit it, and separately blinks it.
 * Each effect keeps one running tween per skeleton in its own map, so a blink and a tint can
 * overlap. Both entry points first drop ended tweens, then decide whether the new hit may start
 * one. The curves and colours are fields of this shared asset, while the tweens belong to the
 * skeletons.
 */
#include "game/framework/effects/SkeletonColorTweener.h"

#include <algorithm>

#include "engine/core/Type.h"
#include "engine/skeleton/Skeleton.h"

namespace KTV {

using engine::Color;

void describe(engine::Type<SkeletonColorTweener>& type) {
  using T = SkeletonColorTweener;
  type.field("physicalDamageDuration", &T::physicalDamageDuration_);
  type.field("physicalDamageColor", &T::physicalDamageColor_);
  type.field("physicalDamageCurve", &T::physicalDamageCurve_).required();
  // Acid has only a colour of its own: it borrows the duration and curve of physical damage.
  type.field("acidDamageColor", &T::acidDamageColor_);
  type.field("electricDamageDuration", &T::electricDamageDuration_);
  type.field("electricDamageColor", &T::electricDamageColor_);
  type.field("fireDamageDuration", &T::fireDamageDuration_);
  type.field("fireDamageColor", &T::fireDamageColor_);
  type.field("fireDamageCurve", &T::fireDamageCurve_).required();
  type.field("fireDamageCurvePeak", &T::fireDamageCurvePeak_);
  type.field("hitFlashColor", &T::hitFlashColor_);
}
static engine::Registered<SkeletonColorTweener> registered;

constexpr float FLASH = 0.05f, FLASH_PAUSE = 0.35f;  // seconds; never more than three in one
constexpr Color NO_FLASH{1, 1, 1, 0};

void SkeletonColorTweener::TweenSkeletonColor(engine::Skeleton& skeleton, DamageType damageType, Color colorFrom) {
  // An ended tween tests false. Sweeping first means that whatever the lookup finds is still
  // running.
  std::erase_if(tweenersBySkeletons_, [](const auto& each) { return !each.second; });
  float start = 0;
  if (auto running = tweenersBySkeletons_.find(&skeleton); running != tweenersBySkeletons_.end()) {
    const float elapsed = running->second.elapsed();
    if (elapsed == 0) return;  // a second hit in the same frame
    if (damageType == DamageType::Fire) {
      // With a peak of 0.5 and a duration of 5, fire is ignored for the first 2.5 seconds of a
      // running tint. At 4 seconds the new one starts 5 - 4 = 1 second in, on the rising side of
      // the curve.
      if (elapsed <= fireDamageCurvePeak_ * fireDamageDuration_) return;
      start = std::max(fireDamageDuration_ - elapsed, 0.0f);  // about as dark as it is now
    }
    running->second.kill();
    tweenersBySkeletons_.erase(running);
  }
  switch (damageType) {
    case DamageType::Physical:
      return tint(skeleton, colorFrom, physicalDamageColor_, physicalDamageDuration_, physicalDamageCurve_);
    case DamageType::Acid:
      return tint(skeleton, colorFrom, acidDamageColor_, physicalDamageDuration_, physicalDamageCurve_);
    case DamageType::Electric:
    case DamageType::BFG:
      return tint(skeleton, colorFrom, electricDamageColor_, electricDamageDuration_, physicalDamageCurve_);
    case DamageType::Fire:
      return tint(skeleton, colorFrom, fireDamageColor_, fireDamageDuration_, fireDamageCurve_, start);
    case DamageType::VehicleRam:
    case DamageType::BarbedWire:
      break;
  }
}

void SkeletonColorTweener::Flash(engine::Skeleton& skeleton) {
  std::erase_if(flashesBySkeletons_, [](const auto& each) { return !each.second; });
  // The default alpha is 0, so nothing blinks until content sets one. An entry stays for the whole
  // 0.35 seconds, pause included, which allows at most 1 / 0.35, or about 2.9, blinks a second.
  if (hitFlashColor_.a == 0 || flashesBySkeletons_.contains(&skeleton)) return;
  constexpr float GREAT = 12;  // square units: who fills half of the screen for a minute must not flicker all the time
  const engine::Rect size = skeleton.bounds();
  if (size.width * size.height > GREAT) return;
  skeleton.setFlash(hitFlashColor_);
  const auto show = [figure = &skeleton, color = hitFlashColor_](float time) {
    figure->setFlash(time < FLASH ? color : NO_FLASH);
  };
  flashesBySkeletons_[&skeleton] = engine::tweenValue<float>(0, FLASH_PAUSE, FLASH_PAUSE, show).owner(skeleton);
}

// `curve` is captured by reference and read on every step, so it must outlive the tween: pass a
// field of this asset, not a temporary. The clamp keeps a curve that overshoots from leaving the
// range between the two colours.
void SkeletonColorTweener::tint(engine::Skeleton& skeleton, Color from, Color to, float duration,
                                const engine::Curve& curve, float start) {
  engine::Skeleton* figure = &skeleton;
  const auto show = [figure, from, to, &curve](float time) {
    figure->setColor(lerp(from, to, engine::clamp01(curve.at(time))));
  };
  const engine::Tween tween = engine::tweenValue<float>(0, 1, duration, show).owner(skeleton);
  tween.seek(start);
  tweenersBySkeletons_[&skeleton] = tween;
}

}  // namespace KTV
