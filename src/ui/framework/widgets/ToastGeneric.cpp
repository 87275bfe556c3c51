/*
 * Plays a text toast in three stretches: fade in, hold, fade out, 3.5 seconds with the default
 * duration. ForceHideToast reaches into the running routine through currentToastDuration_.
 */
#include "ui/framework/widgets/ToastGeneric.h"

#include "engine/core/Time.h"
#include "engine/core/Type.h"
#include "engine/ui/CanvasGroup.h"
#include "engine/ui/Label.h"

namespace KTV {

void describe(engine::Type<ToastGeneric>& type) {
  using T = ToastGeneric;
  type.field("messageText", &T::messageText_).fromChildren().required();
  type.field("toastCanvasGroup", &T::toastCanvasGroup_).fromOwnObject().required();
  type.field("interpolationCurve", &T::interpolationCurve_).required();
}
static engine::Registered<ToastGeneric> registered;

engine::Routine ToastGeneric::ShowToastRoutine(Toast toast) {
  messageText_->setText(std::any_cast<std::string>(toast->obj));
  currentToast_ = toast;
  currentToastDuration_ = toast->duration;
  float time = 0;
  for (; time < FADE_DURATION; time += engine::Time::delta()) {
    toastCanvasGroup_->setAlpha(engine::clamp01(interpolationCurve_.at(time / FADE_DURATION)));
    co_await engine::nextFrame();
  }
  // The last step of the loop may stop short of the curve's end.
  toastCanvasGroup_->setAlpha(1);
  // Carries over what the fade overran: a time of 0.51 starts the hold at 0.01.
  for (time -= FADE_DURATION; time < currentToastDuration_; time += engine::Time::delta()) co_await engine::nextFrame();
  for (time = 0; time < FADE_DURATION; time += engine::Time::delta()) {
    toastCanvasGroup_->setAlpha(1 - engine::clamp01(interpolationCurve_.at(time / FADE_DURATION)));
    co_await engine::nextFrame();
  }
  toastCanvasGroup_->setAlpha(0);
  currentToast_ = nullptr;
}

void ToastGeneric::ForceHideToast(const Toast& toast) {
  // The hold compares with this field on each frame, so 0 ends it, or skips it when set during the
  // fade in. The fade out still runs in full.
  if (toast && toast == currentToast_) currentToastDuration_ = 0;
}

}  // namespace KTV
