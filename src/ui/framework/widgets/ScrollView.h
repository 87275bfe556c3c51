#pragma once

#include "engine/tween/Tween.h"
#include "engine/ui/ScrollRect.h"
#include "ui/framework/Types.h"

namespace engine {
class LineLayout;
}

namespace KTV {

// A list that code can scroll, too.
class ScrollView : public engine::ScrollRect {
 public:
  static constexpr float SPEED_SCROLL_TIME_BASED = 1.5f;

  // Along its width, 0 to 1. The speed is in widths a second; 0 jumps there without a callback.
  void ScrollToNormalizedPosition(float normalizedPosition, float scrollSpeed, engine::Ease ease, Action completeCB);
  void ReleaseScrollTween();
  bool IsDragging() const { return isDragging_; }
  engine::LineLayout* ContentLayoutGroup() const { return contentLayoutGroup_; }

  void onDragBegin(engine::PointerEvent& event) override;
  void onDragEnd(engine::PointerEvent& event) override;
  void onDisable() override;

 private:
  friend void describe(engine::Type<ScrollView>& type);
  engine::LineLayout* contentLayoutGroup_ = nullptr;
  engine::Tween scrollTweener_;
  bool isDragging_ = false;
};

}  // namespace KTV
