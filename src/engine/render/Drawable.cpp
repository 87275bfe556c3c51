#include "engine/render/Drawable.h"

#include "base/Log.h"
#include "engine/core/Type.h"
#include "engine/render/Camera.h"
#include "engine/render/Stage.h"

namespace engine {

void describe(Type<Drawable>& type) {
  type.field("sortingLayer", &Drawable::sortingLayer_);
  type.field("order", &Drawable::order_);
  type.field("shines", &Drawable::shines_);
  type.field("visible", &Drawable::visible_);
}

Drawable::Drawable() {
  static uint32_t born = 0;
  age_ = ++born;
}

Drawable::~Drawable() { Stage::get().remove(*this); }

void Drawable::setSortingLayer(std::string_view name) {
  constexpr int NONE = INT32_MIN;
  const int layer = SortingLayers::find(name, NONE);
  if (layer == NONE) {
    base::Log::error("No sorting layer '" + std::string(name) + "'");
  } else {
    setSortingLayer(layer);
  }
}

bool Drawable::isSeenBy(const Camera& camera) const { return camera.layers() >> object().layer() & 1; }

void Drawable::onEnable() { Stage::get().add(*this); }
void Drawable::onDisable() { Stage::get().remove(*this); }

}  // namespace engine
