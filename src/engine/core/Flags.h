#pragma once

#include "engine/core/Content.h"

namespace engine {

// A list of flags in content, as [true, false]. Its elements have no addresses, so it is read at once.
template <>
struct ContentValue<std::vector<bool>> : detail::PlainValue<std::vector<bool>> {
  static void read(std::vector<bool>& out, const Content& in, Linker& linker) {
    out.clear();
    for (const auto& entry : in.list()) {
      bool value = false;
      ContentValue<bool>::read(value, in.of(entry), linker);
      out.push_back(value);
    }
  }
};

}  // namespace engine
