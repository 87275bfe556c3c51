/*
 * Sizes or scales a component's own object while a layout pass runs. An enabled fitter is counted
 * in its rectangle, and by that count Layout knows that there is something to run.
 */
#include "engine/ui/Fitters.h"

#include <algorithm>

#include "engine/core/EnumNames.h"
#include "engine/core/Type.h"

namespace engine {

void describe(Enum<ContentFitter::Fit>& names) { nameAsInCode(names); }
void describe(Type<ContentFitter>& type) {
  type.field("horizontal", &ContentFitter::horizontal_);
  type.field("vertical", &ContentFitter::vertical_);
}
void describe(Type<CoverFitter>& type) { type.field("inSight", &CoverFitter::inSight_); }
static Registered<ContentFitter> contentFitter;
static Registered<CoverFitter> coverFitter;

void Fitter::onEnable() {
  UiElement::onEnable();
  // Counted before changed(), which ignores a rectangle without groups and fitters.
  ++rect().parts.fitters;
  Layout::changed(rect());
}

void Fitter::onDisable() {
  UiElement::onDisable();
  --rect().parts.fitters;
}

void ContentFitter::setLayoutHorizontal() { fit(Axis::Horizontal, horizontal_); }
void ContentFitter::setLayoutVertical() { fit(Axis::Vertical, vertical_); }

void ContentFitter::fit(Axis axis, Fit fit) {
  if (fit == Fit::Free) return;
  rect().setSize(axis, fit == Fit::Min ? Layout::minSize(rect(), axis) : Layout::preferredSize(rect(), axis));
}

void CoverFitter::setLayoutVertical() {
  const UiRect* parent = rect().parent();
  const Vec2 own = rect().size();
  if (!parent || own.x <= 0 || own.y <= 0) return;
  // The larger ratio covers both axes: 100 x 200 in a parent of 300 x 400 gives max(3, 2) = 3.
  // With inSight_ 200 the limit is 400 / 200 = 2.
  const float scale = std::max(parent->width() / own.x, parent->height() / own.y);
  object().setScale(inSight_ > 0 ? std::min(scale, parent->height() / inSight_) : scale);
}

}  // namespace engine
