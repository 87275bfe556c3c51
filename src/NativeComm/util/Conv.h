#pragma once

#include <cstdint>
#include <string_view>

#include "base/Json.h"

namespace NativeComm::util {

using base::Json;

// Reads numbers and flags from replies and saved documents, where a value may come back in another width than it was
// stored in. What is of a wrong kind altogether is an error (base::JsonError), and so is a null under a key.
struct Conv {
  static int64_t toLong(const Json& value);   // a 64-bit integer, or a double, truncated
  static int32_t toInt(const Json& value);    // of a 64-bit integer the low 32 bits; fractions are cut off
  static double toDouble(const Json& value);  // any number
  static float toFloat(const Json& value);
  static bool toBool(const Json& value);

  // The value of a key, or `otherwise` when the object lacks it.
  static int64_t toLong(const Json& object, std::string_view key, int64_t otherwise);
  static int32_t toInt(const Json& object, std::string_view key, int32_t otherwise);
  static bool toBool(const Json& object, std::string_view key, bool otherwise);

  // Local times count seconds since 1970-01-01 00:00 on the player's clock: base::Clock::calendar() splits them.
  static double ms2DateTime(int64_t ms);             // from milliseconds of Unix time
  static double s2DateTime(int32_t s);               // from seconds of Unix time
  static int64_t dateTime2ts(double universalTime);  // to whole milliseconds of Unix time
};

}  // namespace NativeComm::util
