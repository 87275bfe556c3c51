#pragma once

#include "GCore/core/Types.h"
#include "NativeComm/storage2/Storage2.h"
#include "base/Clock.h"

namespace kvlib::saved {

// Reads what an older build or another device may have saved: a missing value, a null or one of a strange kind gives
// the default.
inline int64_t longOf(const Json& value, int64_t otherwise = 0) {
  return value.isInteger() ? value.asInt64() : otherwise;
}
inline int intOf(const Json& value, int otherwise = 0) { return static_cast<int>(longOf(value, otherwise)); }
inline bool boolOf(const Json& value) { return value.isBool() && value.asBool(); }
inline Text textOf(const Json& value) { return value.isString() ? Text(value.asString()) : Text(); }

// Moments by the player's clock are saved as a signed number: 100 ns steps since the year 1 in the low 62 bits, and the
// sign for local time. In the game they are unix seconds.
constexpr int64_t LOCAL_TIME = INT64_MIN;
inline int64_t stampOf(double unixSeconds) { return base::Clock::ticks(unixSeconds) | LOCAL_TIME; }
inline double timeOf(int64_t stamp) {
  constexpr int64_t TICKS = (int64_t{1} << 62) - 1;
  return static_cast<double>((stamp & TICKS) - base::Clock::TICKS_AT_1970) / base::Clock::TICKS_PER_SECOND;
}

}  // namespace kvlib::saved
