#pragma once

#include "engine/core/Content.h"

namespace engine {

// Some of the layers, one bit for each: whom a shot hits, what a camera shows. In content a layer's name or a list of
// names.
struct LayerMask {
  uint32_t bits = 0;

  bool has(int layer) const { return layer >= 0 && layer < 32 && bits >> layer & 1; }
  operator uint32_t() const { return bits; }
};

template <>
struct ContentValue<LayerMask> : detail::PlainValue<LayerMask> {
  static void read(LayerMask& out, const Content& in, Linker& linker);
};

}  // namespace engine
