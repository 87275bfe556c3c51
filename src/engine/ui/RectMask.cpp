/*
 * Stands as its rectangle's mask while enabled, and gives the masking window with its inset scaled
 * to the world.
 */
#include "engine/ui/RectMask.h"

#include "engine/core/Type.h"

namespace engine {

static Registered<RectMask> registered;

Rect RectMask::window() const {
  const Rect all = rect().worldRect(), own = rect().rect();
  // An empty rectangle can't give a scale, since its size is divided by below.
  if (inset_ == Edges{} || own.width <= 0 || own.height <= 0) return all;
  const Vec2 scale{all.width / own.width, all.height / own.height};
  const Vec2 low = inset_.low * scale, lost = low + inset_.high * scale;
  return {all.x + low.x, all.y + low.y, all.width - lost.x, all.height - lost.y};
}

void RectMask::onEnable() {
  rect().parts.mask = this;
  UiElement::onEnable();
}

void RectMask::onDisable() {
  rect().parts.mask = nullptr;
  UiElement::onDisable();
}

}  // namespace engine
