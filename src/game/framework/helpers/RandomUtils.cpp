/*
 * Draws numbers, coin tosses and evenly spread points from the shared random source.
 */
#include "game/framework/helpers/RandomUtils.h"

namespace KTV {

// Draws from one value fewer and steps over the gap: for 0, 5 and except 2 it draws 0 to 3, and 2
// and 3 become 3 and 4. `except` must lie in the range.
int RandomUtils::GetRandomRangeExcept(int min, int max, int except) {
  const int drawn = base::sharedRandom().range(min, max - 1);
  return drawn >= except ? drawn + 1 : drawn;
}

bool RandomUtils::GetBoolRandomValue() { return base::sharedRandom().range(0, 2) == 1; }

engine::Vec2 RandomUtils::GetRandomPointInsideBounds2D(const engine::Rect& bounds) {
  const float x = base::sharedRandom().range(bounds.min().x, bounds.max().x);
  const float y = base::sharedRandom().range(bounds.min().y, bounds.max().y);
  return {x, y};
}

engine::Vec2 RandomUtils::GetRandomPointInsideCircle(float radius) {
  const float angle = base::sharedRandom().range(0.0f, 360.0f) / engine::DEGREES;
  // Without the root, half of the points would fall within half the radius, which is only a
  // quarter of the area.
  const float distance = std::sqrt(base::sharedRandom().range(0.0f, 1.0f)) * radius;
  return engine::Vec2{std::cos(angle), std::sin(angle)} * distance;
}

}  // namespace KTV
