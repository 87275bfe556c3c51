#include "engine/ui/RectMask.h"

#include "engine/core/Type.h"

namespace engine {

static Registered<RectMask> registered;

void RectMask::onEnable() {
  rect().mask_ = this;
  UiElement::onEnable();
}

void RectMask::onDisable() {
  rect().mask_ = nullptr;
  UiElement::onDisable();
}

}  // namespace engine
