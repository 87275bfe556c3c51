#include "NativeComm/util/Conv.h"

#include <cmath>

#include "base/Clock.h"

namespace NativeComm::util {

namespace {

// Towards zero; what doesn't fit stops at the ends.
template <class T>
T truncated(double value) {
  constexpr double END = sizeof(T) == 4 ? 0x1p31 : 0x1p63;
  if (std::isnan(value)) return 0;
  if (value >= END) return std::numeric_limits<T>::max();
  if (value <= -END) return std::numeric_limits<T>::min();
  return static_cast<T>(value);
}

}  // namespace

int64_t Conv::toLong(const Json& value) {
  if (value.kind() == Json::Kind::Int64) return value.asInt64();
  if (value.kind() != Json::Kind::Double) throw base::JsonError("expected a 64-bit integer or a double");
  return truncated<int64_t>(value.asDouble());
}

int32_t Conv::toInt(const Json& value) {
  if (value.isInteger()) return static_cast<int32_t>(value.asInt64());
  return truncated<int32_t>(value.asDouble());
}

double Conv::toDouble(const Json& value) { return value.asDouble(); }
float Conv::toFloat(const Json& value) { return static_cast<float>(value.asDouble()); }
bool Conv::toBool(const Json& value) { return value.asBool(); }

int64_t Conv::toLong(const Json& object, std::string_view key, int64_t otherwise) {
  const Json* found = object.find(key);
  return found ? toLong(*found) : otherwise;
}
int32_t Conv::toInt(const Json& object, std::string_view key, int32_t otherwise) {
  const Json* found = object.find(key);
  return found ? toInt(*found) : otherwise;
}
bool Conv::toBool(const Json& object, std::string_view key, bool otherwise) {
  const Json* found = object.find(key);
  return found ? toBool(*found) : otherwise;
}

double Conv::ms2DateTime(int64_t ms) {
  const double seconds = static_cast<double>(ms) / 1000;
  return seconds + base::Clock::localOffsetSeconds(seconds);
}
double Conv::s2DateTime(int32_t s) { return ms2DateTime(int64_t{s} * 1000); }
int64_t Conv::dateTime2ts(double universalTime) { return truncated<int64_t>(universalTime * 1000); }

}  // namespace NativeComm::util
