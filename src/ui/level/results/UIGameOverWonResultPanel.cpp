/*
 * Shows and hides a single panel by fading it and moving it between a hidden offset and its
 * resting height. Both directions share showAnimSeq_, and each kills the running animation before
 * it starts its own. The text has a fade of its own, so it can vanish before the panel does.
 */
#include "ui/level/results/UIGameOverWonResultPanel.h"

#include "engine/core/Type.h"
#include "engine/ui/CanvasGroup.h"
#include "engine/ui/Label.h"
#include "engine/ui/UiRect.h"
#include "game/framework/AudioControllerBase.h"
#include "game/framework/TimeController.h"

namespace KTV {

constexpr float HIDE_DURATION = 0.3f, SHOW_DURATION = 0.2f, TEXT_DURATION = 0.15f;

void describe(engine::Type<UIGameOverWonResultPanel>& type) {
  using T = UIGameOverWonResultPanel;
  type.field("animationStartValue", &T::animationStartValue_);
  type.field("canvasGroup", &T::canvasGroup_).required();
  // Not required, so the methods that touch the text check it for null.
  type.field("tmText", &T::tmText_);
  type.field("canvasGroupRT", &T::canvasGroupRT_).required();
  type.field("rewardSound", &T::rewardSound_);
}
static engine::Registered<UIGameOverWonResultPanel> registered;

// Taken once as the resting height; later positions are computed from it, so repeated hiding does
// not add up.
void UIGameOverWonResultPanel::onCreate() { initItemPosY_ = canvasGroupRT_->anchoredPosition().y; }

void UIGameOverWonResultPanel::SetY(float y) {
  canvasGroupRT_->setAnchoredPosition({canvasGroupRT_->anchoredPosition().x, y});
}

void UIGameOverWonResultPanel::PopulateWithData(const std::string& data) {
  if (tmText_) {
    tmText_->setText(data);
    // ResetTextRewardItemAlpha may have faded the text out earlier; without this the new text
    // would stay invisible.
    tmText_->setAlpha(1);
  }
  ResetSingleRewardItem(false);
}

void UIGameOverWonResultPanel::ResetSingleRewardItem(bool animated, Action onComplete) {
  showAnimSeq_.kill();
  // The jump to the offset waits until the fade is over, so it is not seen. With a resting height
  // of 50 and the default offset of -120, the panel is parked at -70.
  const auto hide = [this, onComplete = std::move(onComplete)] {
    SetY(initItemPosY_ + animationStartValue_);
    canvasGroup_->setAlpha(0);
    if (onComplete) onComplete();
  };
  // Without animation the panel is hidden and onComplete runs before this call returns.
  if (!animated) return hide();
  showAnimSeq_ = engine::tweenAlpha(*canvasGroup_, 0, HIDE_DURATION)
                     .unscaled(TimeController::DevIgnoreUITimeScale)
                     .onComplete(hide);
}

void UIGameOverWonResultPanel::ResetTextRewardItemAlpha(bool animated) {
  if (!tmText_) return;
  if (!animated) return tmText_->setAlpha(0);
  engine::tweenAlpha(*tmText_, 0, TEXT_DURATION).unscaled(TimeController::DevIgnoreUITimeScale);
}

void UIGameOverWonResultPanel::AnimateSingleRewardItem(bool animated, Action cb) {
  showAnimSeq_.kill();
  if (audioController_ && !rewardSound_.empty()) audioController_->PlayUISound(rewardSound_);
  if (!animated) {
    // Here too the callback runs before the return, so the caller must have its own state ready
    // beforehand.
    canvasGroup_->setAlpha(1);
    SetY(initItemPosY_);
    if (cb) cb();
    return;
  }
  engine::Sequence show = engine::sequence();
  // Both tweens are inserted at 0, so fade and slide run together and end after 0.2 s.
  show.insert(0, engine::tweenAlpha(*canvasGroup_, 1, SHOW_DURATION).ease(engine::Ease::OutCubic));
  show.insert(0, engine::tween<float>(
                     *canvasGroupRT_, [this] { return canvasGroupRT_->anchoredPosition().y; },
                     [this](float y) { SetY(y); }, initItemPosY_, SHOW_DURATION)
                     .ease(engine::Ease::OutCubic));
  showAnimSeq_ = show.unscaled(TimeController::DevIgnoreUITimeScale).owner(*this).onComplete([cb = std::move(cb)] {
    if (cb) cb();
  });
}

}  // namespace KTV
