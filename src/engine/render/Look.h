#pragma once

#include <span>
#include <string>
#include <vector>

#include "engine/core/Math.h"
#include "engine/render/DrawList.h"
#include "engine/render/Material.h"

namespace engine {

// What the programs need to know for one batch: a material's settings worked out.
struct Look {
  bool dissolves = false;
  Vec3 light{1, 1, 1};
  bool reached = false;       // lights add to it
  Color overlay{0, 0, 0, 0};  // multiplied by its alpha
  float dissolveHeight = 0, dissolveDirection = 1, dissolveSpread = 2;
  Color dissolveColor;

  static Look of(const Material* material, std::span<const PropertyOverride> overrides, const Color& ambient);
  friend bool operator==(const Look&, const Look&) = default;
};

struct Material::State {
  struct Property {
    std::string name;
    float number = 0;
    Color color;
  };
  std::string program = "plain";
  Blend blend = Blend::Normal;
  std::vector<Property> properties;

  const Property* find(std::string_view name) const;
  Property& make(std::string_view name);
};

}  // namespace engine
