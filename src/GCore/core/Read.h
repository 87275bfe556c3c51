#pragma once

#include "GCore/core/Types.h"
#include "NativeComm/util/Conv.h"

namespace kvlib {

// Reads from saved documents and server answers that never fail: what is absent, null or of another kind gives
// `otherwise`.
inline int intIn(const Json& object, std::string_view key, int otherwise = 0) {
  const Json value = object.get(key);
  return value.isNumber() ? NativeComm::util::Conv::toInt(value) : otherwise;
}
inline bool boolIn(const Json& object, std::string_view key, bool otherwise = false) {
  const Json value = object.get(key);
  return value.isBool() ? value.asBool() : otherwise;
}
inline Text textIn(const Json& object, std::string_view key) {
  const Json value = object.get(key);
  return value.isString() ? Text(value.asString()) : Text();
}
// What is no rarity counts as the lowest.
inline Rarity rarityOf(const Json& value) {
  const int number = value.isNumber() ? NativeComm::util::Conv::toInt(value) : 0;
  return number >= 0 && number <= static_cast<int>(Rarity::Heroic) ? static_cast<Rarity>(number) : Rarity::Common;
}

}  // namespace kvlib
