#pragma once

#include <string>
#include <utility>

#include "engine/core/Content.h"

namespace engine {

namespace detail {

template <class E, E... values>
std::string listNames() {  // "... [E = KTV::Side, values = <KTV::Side::Left, KTV::Side::Right, (KTV::Side)2>]"
  return __PRETTY_FUNCTION__;
}
template <class E, int... numbers>
std::string listNames(std::integer_sequence<int, numbers...>) {
  return listNames<E, static_cast<E>(numbers)...>();
}

}  // namespace detail

// Content calls the values of an enumeration as the code does. Only for those from 0 to 63.
template <class E>
void nameAsInCode(Enum<E>& names) {
  const std::string list = detail::listNames<E>(std::make_integer_sequence<int, 64>());
  size_t start = list.find('<') + 1;
  for (int number = 0; number < 64; ++number) {
    const size_t end = list.find_first_of(",>", start);
    const std::string value = list.substr(start, end - start), name = value.substr(value.rfind(':') + 1);
    if (name.find(')') == std::string::npos) names.value(name, static_cast<E>(number));
    start = end + 2;
  }
}

}  // namespace engine
