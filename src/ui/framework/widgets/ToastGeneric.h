#pragma once

#include "engine/core/Curve.h"
#include "ui/framework/widgets/ToastBase.h"

namespace KTV {

// A text that fades in and out.
class ToastGeneric : public ToastBase {
 public:
  static constexpr float FADE_DURATION = 0.5f, STAY_DURATION = 2.5f;

  void ForceHideToast(const Toast& toast) override;  // only the one that is shown

 protected:
  engine::Routine ShowToastRoutine(Toast toast) override;

 private:
  friend void describe(engine::Type<ToastGeneric>& type);
  engine::Label* messageText_ = nullptr;
  engine::CanvasGroup* toastCanvasGroup_ = nullptr;
  engine::Curve interpolationCurve_;
  Toast currentToast_;
  float currentToastDuration_ = 0;
};

}  // namespace KTV
