#include "engine/ui/CanvasGroup.h"

#include "engine/core/Type.h"
#include "engine/ui/Selectable.h"

namespace engine {

void describe(Type<CanvasGroup>& type) {
  type.field("alpha", &CanvasGroup::alpha_);
  type.field("interactable", &CanvasGroup::interactable_);
  type.field("blocksTouches", &CanvasGroup::blocks_);
  type.field("greysOut", &CanvasGroup::greysOut_);
  type.field("ignoresParents", &CanvasGroup::ignoresParents_);
}
static Registered<CanvasGroup> registered;

CanvasGroup::Effect CanvasGroup::under(const Effect& above) const {
  const Effect outside = ignoresParents_ ? Effect{} : above;
  return {outside.alpha * alpha_, outside.interactable && interactable_, outside.blocks && blocks_,
          outside.grey || (greysOut_ && !interactable_)};
}

CanvasGroup::Effect CanvasGroup::at(const UiRect& rect) {
  Effect result;
  for (const UiRect* each = &rect; each; each = each->parent()) {
    const CanvasGroup* group = each->parts.group;
    if (!group) continue;
    result = {result.alpha * group->alpha_, result.interactable && group->interactable_,
              result.blocks && group->blocks_, result.grey || (group->greysOut_ && !group->interactable_)};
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
