#pragma once

#include <memory>
#include <string>
#include <string_view>

#include "engine/core/Content.h"
#include "engine/core/Math.h"

namespace engine {

// How surfaces are coloured. Drawables that share a material change together; copy() gives one its own. From
// content/materials/, by name:
//   { program: 'dissolve', blend: 'Normal', _DissolveColor: '#f2a541' }
//
// What the programs know:
//   _EmissionPower      how far the surface shines by itself where the scene is dark: 0 not at all, 1 fully
//   _LerpCoef, _DotMix, _Mix   how much of _LerpColor, _DotColor, _MixColor lies over it, in this order (night, light,
//                       light unless given)
//   _OffsetX            moves the picture along lines, in pictures
// and 'dissolve' also, in world units:
//   _DissolveHeight     y of the line beyond which the surface is gone; it frays over _DissolveSpread (2)
//   _DissolveDirection  1: above the line, -1: below it
//   _DissolveColor      of the edge that eats on
class Material {
 public:
  static Material* get(const std::string& name);  // shared; one without settings when it is missing
  std::unique_ptr<Material> copy() const;

  float number(std::string_view property) const;  // 0 when it was never set
  Color color(std::string_view property) const;   // white when it was never set
  void set(std::string_view property, float value);
  void set(std::string_view property, Color value);
  const std::string& program() const;  // 'plain' or 'dissolve'

  static void reload();  // a new renderer: all shared ones as their files say

  struct State;  // the renderer's
  State& state() const { return *state_; }
  Material();
  ~Material();

 private:
  std::unique_ptr<State> state_;
};

template <>
struct ContentValue<Material*> : detail::PlainValue<Material*> {
  static void read(Material*& out, const Content& in, Linker&) {
    out = in.value.isNull() ? nullptr : Material::get(in.text());
  }
};

}  // namespace engine
