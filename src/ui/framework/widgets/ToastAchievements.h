#pragma once

#include "engine/core/Curve.h"
#include "ui/framework/widgets/ToastBase.h"

namespace KTV {

// An achievement with its picture that slides in from above.
class ToastAchievements : public ToastBase {
 public:
  static constexpr float MOVEMENT_DURATION = 0.5f, STAY_DURATION = 2.5f, Y_OFFSET = 10, END_Y_OFFSET = 70;

  void ForceHideToast(const Toast&) override {}

 protected:
  engine::Routine ShowToastRoutine(Toast toast) override;

 private:
  friend void describe(engine::Type<ToastAchievements>& type);
  engine::Image* image_ = nullptr;
  engine::Label* title_ = nullptr;
  engine::Curve interpolationCurve_;
};

}  // namespace KTV
