/*
 * Finds or adds the object's rectangle once and tells the canvases above when the element comes or
 * goes.
 */
#include "engine/ui/UiElement.h"

namespace engine {

UiRect& UiElement::rect() const {
  if (!rect_) rect_ = &UiRect::of(object());
  return *rect_;
}

void UiElement::onCreate() { rect(); }
void UiElement::onEnable() { rect().structureChanged(); }
void UiElement::onDisable() { rect().structureChanged(); }

}  // namespace engine
