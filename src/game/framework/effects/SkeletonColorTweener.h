#pragma once

#include <unordered_map>

#include "engine/core/Asset.h"
#include "engine/core/Curve.h"
#include "engine/core/Math.h"
#include "engine/tween/Tween.h"
#include "game/framework/Types.h"
#include "game/player/DamageType.h"

namespace KTV {

// Tints a figure that was hit by the kind of damage.
class SkeletonColorTweener : public engine::Asset {
 public:
  void TweenSkeletonColor(engine::Skeleton& skeleton, DamageType damageType, engine::Color colorFrom);
  void Flash(engine::Skeleton& skeleton);  // for a blink: that was a hit

 private:
  friend void describe(engine::Type<SkeletonColorTweener>& type);
  void tint(engine::Skeleton& skeleton, engine::Color from, engine::Color to, float duration,
            const engine::Curve& curve, float start = 0);

  float physicalDamageDuration_ = 3;
  engine::Color physicalDamageColor_{1, 0, 0, 1};
  engine::Curve physicalDamageCurve_;
  engine::Color acidDamageColor_{1, 0, 1, 1};
  float electricDamageDuration_ = 2;
  engine::Color electricDamageColor_{0, 1, 1, 1};
  float fireDamageDuration_ = 5;
  engine::Color fireDamageColor_{0, 0, 0, 1};
  engine::Curve fireDamageCurve_;
  float fireDamageCurvePeak_ = 0.5f;
  engine::Color hitFlashColor_{1, 1, 1, 0};  // for a blink, over the figure of whoever was hit; its alpha says how much
  std::unordered_map<engine::Skeleton*, engine::Tween> tweenersBySkeletons_;  // each ends with its figure
  std::unordered_map<engine::Skeleton*, engine::Tween> flashesBySkeletons_;   // and so do these
};

}  // namespace KTV
