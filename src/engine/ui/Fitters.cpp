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
void describe(Enum<AspectFitter::Mode>& names) { nameAsInCode(names); }
void describe(Type<AspectFitter>& type) {
  type.field("mode", &AspectFitter::mode_);
  type.field("aspect", &AspectFitter::aspect_);
}
static Registered<ContentFitter> contentFitter;
static Registered<AspectFitter> aspectFitter;
static Registered<CoverFitter> coverFitter;

void Fitter::onEnable() {
  UiElement::onEnable();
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

void AspectFitter::set(Mode mode, float aspect) {
  mode_ = mode;
  aspect_ = aspect;
  Layout::changed(rect());
}

void AspectFitter::setLayoutHorizontal() {
  const UiRect* parent = rect().parent();
  if (aspect_ <= 0 || mode_ == Mode::HeightFromWidth) return;
  if (mode_ == Mode::WidthFromHeight) {
    rect().setWidth(rect().height() * aspect_);
  } else if (parent) {
    const float width = std::min(parent->width(), parent->height() * aspect_);
    rect().setAnchors({0.5f, 0.5f});
    rect().setAnchoredPosition({});
    rect().setSize(Vec2{width, width / aspect_});
  }
}

void AspectFitter::setLayoutVertical() {
  if (aspect_ > 0 && mode_ == Mode::HeightFromWidth) rect().setHeight(rect().width() / aspect_);
}

void CoverFitter::setLayoutVertical() {
  const UiRect* parent = rect().parent();
  const Vec2 own = rect().size();
  if (parent && own.x > 0 && own.y > 0) object().setScale(std::max(parent->width() / own.x, parent->height() / own.y));
}

}  // namespace engine
