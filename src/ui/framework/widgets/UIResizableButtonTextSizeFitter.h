#pragma once

#include "engine/ui/Fitters.h"
#include "ui/framework/Types.h"

namespace engine {
class LayoutElement;
}

namespace KTV {

// Lets a frame grow with its text, up to the size of what it stands in; then the text gets smaller.
class UIResizableButtonTextSizeFitter : public engine::ContentFitter {
 public:
  void setLayoutHorizontal() override;
  void setLayoutVertical() override;

 private:
  friend void describe(engine::Type<UIResizableButtonTextSizeFitter>& type);
  float Constrained(engine::Axis axis, float wanted);
  void Apply(engine::Axis axis, float size);

  engine::UiRect *uiRect_ = nullptr, *uiRectParent_ = nullptr;
  engine::LayoutElement* layoutElementInParent_ = nullptr;  // may be none
  float horizontalMargin_ = 0, verticalMargin_ = 0, minWidth_ = 0;
  bool contstrainToParent_ = false;
  float maxParentMargin_ = 20;
  engine::UiRect* parentToConstraintTo_ = nullptr;
  engine::Label* textLabel_ = nullptr;
  bool hasVerticalAutoFit_ = false;
};

}  // namespace KTV
