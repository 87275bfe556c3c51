#pragma once

#include "engine/core/Component.h"
#include "engine/core/Only.h"
#include "engine/tween/Tween.h"
#include "ui/framework/Types.h"

namespace KTV {

class AudioControllerBase;

// A small panel that slides into a result from below, and sinks away again.
class UIGameOverWonResultPanel : public engine::Component {
 public:
  void PopulateWithData(const std::string& data);  // its text; hides it
  void ResetSingleRewardItem(bool animated, Action onComplete = {});
  void ResetTextRewardItemAlpha(bool animated);
  void AnimateSingleRewardItem(bool animated, Action cb = {});
  engine::CanvasGroup* CanvasGroup() const { return canvasGroup_; }
  engine::UiRect* CanvasGroupRT() const { return canvasGroupRT_; }

  void onCreate() override;

 private:
  friend void describe(engine::Type<UIGameOverWonResultPanel>& type);
  void SetY(float y);

  float animationStartValue_ = -120;  // how far below its place it is hidden
  engine::Only<AudioControllerBase> audioController_;
  engine::CanvasGroup* canvasGroup_ = nullptr;
  engine::Label* tmText_ = nullptr;  // may be none
  engine::UiRect* canvasGroupRT_ = nullptr;
  std::string rewardSound_;
  engine::Tween showAnimSeq_;
  float initItemPosY_ = 0;
};

}  // namespace KTV
