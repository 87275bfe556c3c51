#pragma once

#include <cstdint>

#include "engine/core/Content.h"
#include "engine/core/Curve.h"

namespace engine {

// How a tween spreads its way over its time. In: slow at the start; Out: slow at the end.
enum class Ease : uint8_t {
  Linear,
  InSine,
  OutSine,
  InOutSine,
  InQuad,
  OutQuad,
  InOutQuad,
  InCubic,
  OutCubic,
  InOutCubic,
  InQuart,
  OutQuart,
  InOutQuart,
  InQuint,
  OutQuint,
  InOutQuint,
  InExpo,
  OutExpo,
  InOutExpo,
  InCirc,
  OutCirc,
  InOutCirc,
  InBack,
  OutBack,
  InOutBack,
  InElastic,
  OutElastic,
  InOutElastic,
  InBounce,
  OutBounce,
  InOutBounce,
};
void describe(Enum<Ease>& names);  // content calls them 'OutQuad' and so on

constexpr float OVERSHOOT = 1.70158f;  // the Back eases go beyond the end by a tenth

// The share of the way at a share of the time, both from 0 to 1.
float eased(Ease ease, float time, float overshoot = OVERSHOOT);

}  // namespace engine
