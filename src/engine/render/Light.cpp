#include "engine/render/Light.h"

#include <algorithm>

#include "engine/core/Type.h"
#include "engine/render/Stage.h"

namespace engine {

void describe(Type<Light>& type) {
  type.field("color", &Light::color_);
  type.field("intensity", &Light::intensity_);
  type.field("range", &Light::range_);
  type.field("picture", &Light::picture_);
}
static Registered<Light> registered;

Light::~Light() { std::erase(Stage::get().lights, this); }
void Light::onEnable() { Stage::get().lights.push_back(this); }
void Light::onDisable() { std::erase(Stage::get().lights, this); }

Picture& Light::picture() const { return picture_ ? *picture_ : *Picture::get("level/items/glow"); }

Rect Light::area() const {
  const Rect natural = picture().worldRect();
  const float reach = std::max(-natural.x, natural.x + natural.width);
  const float scale = reach > 0 ? range_ / reach : 0;
  return {natural.x * scale, natural.y * scale, natural.width * scale, natural.height * scale};
}

Rect Light::bounds() const { return boundsOf(object().place(), area()); }

void Light::draw(DrawList& list, float strength) const {
  const float power = intensity_ * strength * color_.a;
  if (power <= 0 || range_ <= 0) return;
  list.style(nullptr, Blend::Add);
  list.picture(
      picture(), object().place(), area(),
      {std::min(color_.r * power, 1.0f), std::min(color_.g * power, 1.0f), std::min(color_.b * power, 1.0f), 1});
}

}  // namespace engine
