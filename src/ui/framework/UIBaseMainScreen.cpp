/*
 * Ties a hub screen to the status bar, its enter sound and an optional pulse of its parts. The bar
 * is reloaded on entering and again when focus returns after a loss. OnceUncovered blocks input
 * and leaves the waiting to a routine that looks once per frame.
 */
#include "ui/framework/UIBaseMainScreen.h"

#include "GCore/core/GCore.h"
#include "base/Log.h"
#include "engine/ui/CanvasGroup.h"
#include "game/framework/AudioControllerBase.h"
#include "ui/framework/UIErrorMessagePopupScreen.h"
#include "ui/framework/UIInstancePlayerStatus.h"
#include "ui/home/UIPlayerStatusScreen.h"

namespace KTV {

constexpr float STATUS_BAR_DURATION = 0.3f;

void describe(engine::Type<UIBaseMainScreen>& type) {
  using T = UIBaseMainScreen;
  type.base<ScreenAnimated>();
  type.field("statusBarState", &T::statusBarState_);
  type.field("enterSound", &T::enterSound_);
  type.field("hasScaleAnimation", &T::hasScaleAnimation_);
  type.field("shouldReloadStatusBar", &T::shouldReloadStatusBar_);
}

void UIBaseMainScreen::OnEnter(const std::any& data) {
  ScreenAnimated::OnEnter(data);
  if (shouldReloadStatusBar_) ReloadStatusBar();
  if (audioController_) audioController_->PlayUISound(enterSound_);
}

UIBaseMainScreen::Mode UIBaseMainScreen::CurrentMode() {
  return kvlib::GCore::get().getRejimManager().getCurrentRejim();
}

void UIBaseMainScreen::OnceUncovered(Action then) {
  UpdateInteractableState(false, false);
  start(WaitUntilUncovered(std::move(then)));
}

engine::Routine UIBaseMainScreen::WaitUntilUncovered(Action then) {
  // The first look comes a frame later, so the action never runs inside the call to OnceUncovered.
  // A screen closed meanwhile ends the wait, and the action is dropped.
  do {
    co_await engine::nextFrame();
    if (!IsOpen()) co_return;
  } while (!Manager()->IsScreenOnTop(this) || UIErrorMessagePopupScreen::Instance()->ErrorMessageScreenOpened());
  // Input returns before the action runs, so an action that blocks it again has the last word.
  UpdateInteractableState(true, true);
  then();
}

void UIBaseMainScreen::OnFocusLost() {
  ScreenAnimated::OnFocusLost();
  focusLost_ = true;
}

void UIBaseMainScreen::OnFocusGained() {
  ScreenAnimated::OnFocusGained();
  // Gaining focus without an earlier loss doesn't reload the bar, since OnEnter has seen to that.
  if (focusLost_ && shouldReloadStatusBar_) ReloadStatusBar();
  focusLost_ = false;
}

void UIBaseMainScreen::ReloadStatusBar() {
  if (playerStatusInstance_ && playerStatusInstance_->Manager()) {
    // Get throws if that manager has no UIPlayerStatusScreen.
    playerStatusInstance_->Screens().Get<UIPlayerStatusScreen>()->TransitionToState(statusBarState_,
                                                                                    STATUS_BAR_DURATION);
  } else {
    base::Log::error("PREHOD STATUS BAR PROBLEM");
  }
}

void UIBaseMainScreen::FadeCanvasGroups(engine::Sequence sequence, bool useShowSettings) {
  ScreenAnimated::FadeCanvasGroups(sequence, useShowSettings);
  if (!useShowSettings || !hasScaleAnimation_) return;
  for (engine::CanvasGroup* group : canvasGroupsToTween_) {
    engine::Object& item = group->object();
    // Each pulse starts from 1, even if an earlier one was cut short at another scale.
    item.setScale(1);
    const engine::Sequence pulse = engine::sequence();
    // Four steps of 0.1 make 0.4 in all, and the last must be 1 to leave the part at its normal
    // size. The pulses aren't added to the sequence passed in, so they don't lengthen it.
    for (const float scale : {1.06f, 0.92f, 1.12f, 1.0f}) {
      pulse.append(engine::tweenScale(item, scale, 0.1f).ease(engine::Ease::OutQuad));
    }
  }
}

}  // namespace KTV
