#pragma once

#include <memory>
#include <string>
#include <string_view>

#include "engine/core/Content.h"
#include "engine/core/Math.h"

namespace engine {

// How surfaces are coloured: one of the renderer's few programs with its settings. Drawables that share a material are
// drawn together and change together; copy() gives one its own. From content/materials/, by name:
//   { program: 'dissolve', blend: 'normal', _DissolveColor: '#f2a541', _DissolveHeight: 0 }
class Material {
 public:
  static Material* get(const std::string& name);  // shared; the plain one when it is missing
  std::unique_ptr<Material> copy() const;

  float number(std::string_view property) const;  // 0 when it was never set
  Color color(std::string_view property) const;
  void set(std::string_view property, float value);
  void set(std::string_view property, Color value);
  const std::string& program() const;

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
