#include "engine/ui/Fitters.h"

#include "engine/core/Type.h"

namespace engine {

void describe(Enum<ContentFitter::Fit>& names) {
  names.value("Free", ContentFitter::Fit::Free).value("Min", ContentFitter::Fit::Min);
  names.value("Preferred", ContentFitter::Fit::Preferred);
}
void describe(Type<ContentFitter>& type) {
  type.field("horizontal", &ContentFitter::horizontal_);
  type.field("vertical", &ContentFitter::vertical_);
}
void describe(Enum<AspectFitter::Mode>& names) {
  names.value("WidthFromHeight", AspectFitter::Mode::WidthFromHeight);
  names.value("HeightFromWidth", AspectFitter::Mode::HeightFromWidth);
  names.value("FitInParent", AspectFitter::Mode::FitInParent).value("CoverParent", AspectFitter::Mode::CoverParent);
}
void describe(Type<AspectFitter>& type) {
  type.field("mode", &AspectFitter::mode_);
  type.field("aspect", &AspectFitter::aspect_);
}
static Registered<ContentFitter> contentFitter;
static Registered<AspectFitter> aspectFitter;

void Fitter::onEnable() {
  UiElement::onEnable();
  ++rect().parts.fitters;
  Layout::changed(rect());
}

void Fitter::onDisable() {
  UiElement::onDisable();
  --rect().parts.fitters;
}

void ContentFitter::setFit(Fit horizontal, Fit vertical) {
  horizontal_ = horizontal;
  vertical_ = vertical;
  Layout::changed(rect());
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
    const bool wider = parent->width() > parent->height() * aspect_;
    const bool byHeight = wider == (mode_ == Mode::FitInParent);
    const float width = byHeight ? parent->height() * aspect_ : parent->width();
    rect().setAnchors({0.5f, 0.5f});
    rect().setAnchoredPosition({});
    rect().setSize(Vec2{width, width / aspect_});
  }
}

void AspectFitter::setLayoutVertical() {
  if (aspect_ > 0 && mode_ == Mode::HeightFromWidth) rect().setHeight(rect().width() / aspect_);
}

}  // namespace engine
