#include "ui/framework/widgets/UIResizableButtonTextSizeFitter.h"

#include "engine/core/Type.h"
#include "engine/ui/Label.h"
#include "engine/ui/LayoutElement.h"

namespace KTV {

using engine::Axis;

void describe(engine::Type<UIResizableButtonTextSizeFitter>& type) {
  using T = UIResizableButtonTextSizeFitter;
  type.base<engine::ContentFitter>();
  type.field("uiRect", &T::uiRect_).fromOwnObject().required();
  type.field("uiRectParent", &T::uiRectParent_).required();
  type.field("layoutElementInParent", &T::layoutElementInParent_);
  type.field("horizontalMargin", &T::horizontalMargin_);
  type.field("verticalMargin", &T::verticalMargin_);
  type.field("minWidth", &T::minWidth_);
  type.field("contstrainToParent", &T::contstrainToParent_);
  type.field("maxParentMargin", &T::maxParentMargin_);
  type.field("parentToConstraintTo", &T::parentToConstraintTo_);
  type.field("textLabel", &T::textLabel_).fromOwnObject();
  type.field("hasVerticalAutoFit", &T::hasVerticalAutoFit_);
}
static engine::Registered<UIResizableButtonTextSizeFitter> registered;

void UIResizableButtonTextSizeFitter::setLayoutHorizontal() {
  ContentFitter::setLayoutHorizontal();
  if (verticalFit() != Fit::Free && hasVerticalAutoFit_) {
    Apply(Axis::Vertical, Constrained(Axis::Vertical, uiRect_->height() + 2 * verticalMargin_));
  }
  if (horizontalFit() != Fit::Free) {
    const float wanted = std::max(uiRect_->width() + 2 * horizontalMargin_, minWidth_);
    Apply(Axis::Horizontal, Constrained(Axis::Horizontal, wanted));
  }
}

void UIResizableButtonTextSizeFitter::setLayoutVertical() {
  ContentFitter::setLayoutVertical();
  if (verticalFit() != Fit::Free) Apply(Axis::Vertical, uiRect_->height() + 2 * verticalMargin_);
}

// No larger than what it stands in; then the text shrinks.
float UIResizableButtonTextSizeFitter::Constrained(Axis axis, float wanted) {
  bool isTooLarge = false;
  if (contstrainToParent_ && parentToConstraintTo_) {
    const engine::Vec2 room = parentToConstraintTo_->size();
    const float most = (axis == Axis::Horizontal ? room.x : room.y) - maxParentMargin_;
    isTooLarge = wanted >= most;
    if (isTooLarge) wanted = most;
  }
  if (textLabel_ && textLabel_->isAutoSize() != isTooLarge) textLabel_->setAutoSize(isTooLarge);
  return wanted;
}

void UIResizableButtonTextSizeFitter::Apply(Axis axis, float size) {
  if (!layoutElementInParent_) {
    uiRectParent_->setSize(axis, size);
  } else if (axis == Axis::Horizontal) {
    layoutElementInParent_->setMinWidth(size);
    layoutElementInParent_->setPreferredWidth(size);
  } else {
    layoutElementInParent_->setMinHeight(size);
    layoutElementInParent_->setPreferredHeight(size);
  }
}

}  // namespace KTV
