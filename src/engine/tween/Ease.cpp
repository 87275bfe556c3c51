/*
 * Turns a share of time into a share of the way. in() holds only the starting form of each shape,
 * and eased() derives the Out and InOut kinds by mirroring it, relying on the order of the values
 * in Ease.
 */
#include "engine/tween/Ease.h"

#include <cmath>

#include "engine/core/EnumNames.h"
#include "engine/core/Math.h"

namespace engine {
namespace {

constexpr int KINDS = 3;  // In, Out and InOut of each shape

float bounceOut(float t) {
  // HEIGHT is PART squared, so that each of the four arcs meets the next at exactly 1.
  constexpr float HEIGHT = 7.5625f, PART = 2.75f;
  if (t < 1 / PART) return HEIGHT * t * t;
  if (t < 2 / PART) return t -= 1.5f / PART, HEIGHT * t * t + 0.75f;
  if (t < 2.5f / PART) return t -= 2.25f / PART, HEIGHT * t * t + 0.9375f;
  return t -= 2.625f / PART, HEIGHT * t * t + 0.984375f;
}

// The shapes as they begin; the other kinds are this one turned round.
float in(Ease shape, float t, float overshoot) {
  switch (shape) {
    case Ease::InSine:
      return 1 - std::cos(t * PI / 2);
    case Ease::InQuad:
      return t * t;
    case Ease::InCubic:
      return t * t * t;
    case Ease::InQuart:
      return t * t * t * t;
    case Ease::InQuint:
      return t * t * t * t * t;
    case Ease::InExpo:
      // The formula alone would give about 0.001 at 0, a small jump at the start.
      return t <= 0 ? 0 : std::exp2(10 * (t - 1));
    case Ease::InCirc:
      return 1 - std::sqrt(1 - t * t);
    case Ease::InBack:
      // Dips below 0 first: about -0.088 at half the time with the default overshoot.
      return t * t * ((overshoot + 1) * t - overshoot);
    case Ease::InElastic: {
      constexpr float PERIOD = 0.3f;
      return t <= 0 || t >= 1 ? t : -std::exp2(10 * (t - 1)) * std::sin((t - 1 - PERIOD / 4) * 2 * PI / PERIOD);
    }
    case Ease::InBounce:
      return 1 - bounceOut(1 - t);
    default:
      return t;
  }
}

}  // namespace

float eased(Ease ease, float time, float overshoot) {
  if (ease == Ease::Linear) return time;
  // After Linear each shape has three values in a row. InOutQuad is 6, so number is 5, the kind 2
  // and the shape 4, InQuad.
  const int number = static_cast<int>(ease) - 1;
  const auto shape = static_cast<Ease>(number - number % KINDS + 1);
  switch (number % KINDS) {
    case 0:
      return in(shape, time, overshoot);
    case 1:
      return 1 - in(shape, 1 - time, overshoot);
    default: {
      if (shape == Ease::InBack) overshoot *= 1.525f;  // as far beyond, although each half has half the way
      // Two half-sized copies, the second mirrored: with InQuad 0.25 gives 0.125 and 0.75 gives
      // 0.875.
      return time < 0.5f ? in(shape, time * 2, overshoot) / 2 : 1 - in(shape, 2 - time * 2, overshoot) / 2;
    }
  }
}

void describe(Enum<Ease>& names) { nameAsInCode(names); }

}  // namespace engine
