/*
 * Stores the wishes that content or code sets for an object, and asks for a new layout whenever
 * one of them really changes. Switching the component on or off does the same, since Layout counts
 * the wishes of enabled components only.
 */
#include "engine/ui/LayoutElement.h"

#include "engine/core/Type.h"

namespace engine {

void describe(Type<LayoutElement>& type) {
  type.field("ignored", &LayoutElement::ignored_);
  type.field("minWidth", &LayoutElement::minWidth_);
  type.field("minHeight", &LayoutElement::minHeight_);
  type.field("preferredWidth", &LayoutElement::preferredWidth_);
  type.field("preferredHeight", &LayoutElement::preferredHeight_);
  type.field("flexibleWidth", &LayoutElement::flexibleWidth_);
  type.field("flexibleHeight", &LayoutElement::flexibleHeight_);
}
static Registered<LayoutElement> registered;

void LayoutElement::setIgnored(bool ignored) {
  if (ignored_ == ignored) return;
  ignored_ = ignored;
  Layout::changed(rect());
}

void LayoutElement::set(float& value, float to) {
  // An equal value must not cost a layout.
  if (value == to) return;
  value = to;
  Layout::changed(rect());
}

void LayoutElement::onEnable() {
  UiElement::onEnable();
  Layout::changed(rect());
}

void LayoutElement::onDisable() {
  UiElement::onDisable();
  Layout::changed(rect());
}

}  // namespace engine
