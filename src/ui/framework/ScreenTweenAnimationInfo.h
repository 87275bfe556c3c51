#pragma once

#include "engine/core/Asset.h"
#include "engine/core/Curve.h"
#include "engine/tween/Tween.h"
#include "ui/framework/Types.h"

namespace KTV {

// How the parts of a screen come and go, one after the other. Seconds and units of the canvas.
class ScreenTweenAnimationInfo : public engine::Asset {
 public:
  float ShowDurationPerItem() const { return showDurationPerItem_; }
  float HideDurationPerItem() const { return hideDurationPerItem_; }
  float ShowDelayBetweenItems() const { return showDelayBetweenItems_; }
  float HideDelayBetweenItems() const { return hideDelayBetweenItems_; }

  // Put the part into its first state at once.
  virtual engine::Tween GetFadeTweener(engine::CanvasGroup& group, bool useShowSettings) const;
  virtual engine::Tween GetMoveTweener(engine::UiRect& rect, bool useShowSettings) const;  // none when it doesn't move

 private:
  friend void describe(engine::Type<ScreenTweenAnimationInfo>& type);
  engine::Curve showCurve_, hideCurve_;
  float showMovementDistance_ = 0, hideMovementDistance_ = 0;
  float hiddenAlpha_ = 0;
  float showMovementDistanceX_ = 0, hideMovementDistanceX_ = 0;
  float showDurationPerItem_ = 0.2f, hideDurationPerItem_ = 0.15f;
  float showDelayBetweenItems_ = 0.05f, hideDelayBetweenItems_ = 0;
};

}  // namespace KTV
