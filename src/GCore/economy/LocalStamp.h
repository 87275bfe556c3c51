#pragma once

#include "GCore/core/Types.h"
#include "base/Clock.h"

namespace kvlib {

// Moments by the player's clock are saved as a signed number: 100 ns steps since the year 1 in the low 62 bits, and the
// sign for local time. In the game they are unix seconds.
inline int64_t localStamp(double unixSeconds) { return base::Clock::ticks(unixSeconds) | INT64_MIN; }

inline std::optional<double> timeIn(const Json& object, std::string_view key) {
  const Json stamp = object.get(key);
  if (!stamp.isInteger() || stamp.asInt64() == 0) return {};
  constexpr int64_t TICKS = (int64_t{1} << 62) - 1;
  return static_cast<double>((stamp.asInt64() & TICKS) - base::Clock::TICKS_AT_1970) / base::Clock::TICKS_PER_SECOND;
}

// A clock that was ahead once leaves moments behind that are still to come. What began or ended at one of them is over:
// who has put his clock right must not wait for as long as it was wrong.
inline bool isToCome(double unixSeconds) {
  constexpr double CORRECTION = 60;  // that a clock may make by itself
  return unixSeconds > base::Clock::unixSeconds() + CORRECTION;
}

}  // namespace kvlib
