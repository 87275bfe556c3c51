#pragma once

#include <cmath>
#include <cstdint>

namespace base {

// Halves go to the even neighbour: 2.5 gives 2, 3.5 gives 4. Takes the float type in which the amount was computed,
// because a product in double can fall on the other side. Values beyond the range stop at its ends; no number gives 0.
inline int32_t roundEven(double value) {
  if (std::isnan(value)) return 0;
  const double rounded = std::nearbyint(value);
  if (rounded >= 2147483647.0) return INT32_MAX;
  if (rounded <= -2147483648.0) return INT32_MIN;
  return static_cast<int32_t>(rounded);
}
inline int32_t roundEven(float value) { return roundEven(static_cast<double>(std::nearbyint(value))); }

}  // namespace base
