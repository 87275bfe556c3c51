#include "engine/ui/RectMask.h"

#include "engine/core/Type.h"

namespace engine {

static Registered<RectMask> registered;

void RectMask::onEnable() {
  rect().parts.mask = this;
  UiElement::onEnable();
}

void RectMask::onDisable() {
  rect().parts.mask = nullptr;
  UiElement::onDisable();
}

}  // namespace engine
