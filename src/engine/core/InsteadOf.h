#pragma once

#include "engine/core/Type.h"

namespace engine {

namespace detail {
void replaceType(std::string name, const TypeInfo& (*with)());
}

// One static object of it in a .cpp lets a game's own class take the place of the one that it extends, wherever content
// names that: `static engine::InsteadOf<Own, Button> everywhere;` turns every Button of every template into an Own.
template <class Own, class Base>
struct InsteadOf {
  static_assert(std::is_base_of_v<Base, Own>);
  InsteadOf() { detail::replaceType(detail::nameOfType<Base>(), &typeOf<Own>); }
};

}  // namespace engine
