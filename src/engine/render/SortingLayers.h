#pragma once

#include <cstdint>
#include <string>
#include <string_view>
#include <vector>

#include "engine/core/Content.h"

namespace engine {

// What lies over what, from content/rendering.json5. 'Default' has the number 0, those behind it have negative ones.
class SortingLayers {
 public:
  struct Layer {
    std::string name;
    bool lit = true;       // takes the scene's ambient colour
    float lights = 0;      // how strongly lights glow over it and what lies behind it
    bool reached = false;  // lights brighten what stands here, where the scene is dark
  };
  static int find(std::string_view name, int otherwise);
  static int first();  // the number of the one farthest back
  static int last();
  static const Layer& at(int number);  // the nearest one when there is no such number
  static std::string nameOf(int number) { return at(number).name; }
  static uint32_t unlitObjects();  // a mask of the objects' layers that don't take the ambient colour

  static void reload();  // a new renderer
};

// A drawable's layer: content gives its name.
struct SortingLayer {
  int number = 0;
};
template <>
struct ContentValue<SortingLayer> : detail::PlainValue<SortingLayer> {
  static void read(SortingLayer& out, const Content& in, Linker& linker);
};

}  // namespace engine
