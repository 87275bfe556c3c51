#include "engine/ui/CanvasGroup.h"

#include "engine/core/Type.h"
#include "engine/ui/Selectable.h"

namespace engine {

void describe(Type<CanvasGroup>& type) {
  type.field("alpha", &CanvasGroup::alpha_);
  type.field("interactable", &CanvasGroup::interactable_);
  type.field("blocksTouches", &CanvasGroup::blocks_);
  type.field("greysOut", &CanvasGroup::greysOut_);
  type.field("darkens", &CanvasGroup::darkens_);
  type.field("ignoresParents", &CanvasGroup::ignoresParents_);
}
static Registered<CanvasGroup> registered;

CanvasGroup::Effect CanvasGroup::with(const Effect& others) const {
  return {others.alpha * (darkens_ ? 1 : alpha_), others.light * (darkens_ ? alpha_ : 1),
          others.interactable && interactable_, others.blocks && blocks_, others.grey || (greysOut_ && !interactable_)};
}

CanvasGroup::Effect CanvasGroup::under(const Effect& above) const { return with(ignoresParents_ ? Effect{} : above); }

CanvasGroup::Effect CanvasGroup::at(const UiRect& rect) {
  Effect result;
  for (const UiRect* each = &rect; each; each = each->parent()) {
    const CanvasGroup* group = each->parts.group;
    if (!group) continue;
    result = group->with(result);
    if (group->ignoresParents_) break;
  }
  return result;
}

void CanvasGroup::setInteractable(bool interactable) {
  if (interactable_ == interactable) return;
  interactable_ = interactable;
  tellChildren();
}

void CanvasGroup::setIgnoresParents(bool ignores) {
  if (ignoresParents_ == ignores) return;
  ignoresParents_ = ignores;
  tellChildren();
}

void CanvasGroup::tellChildren() {
  if (!isActive() && isEnabled()) return;  // they look when they are switched on
  for (Selectable* control : object().allInChildren<Selectable>(false)) control->onCanvasGroupChanged();
}

void CanvasGroup::onEnable() {
  rect().parts.group = this;
  UiElement::onEnable();
  tellChildren();
}

void CanvasGroup::onDisable() {
  rect().parts.group = nullptr;
  UiElement::onDisable();
  tellChildren();
}

}  // namespace engine
