#pragma once

#include "engine/core/Curve.h"
#include "ui/framework/widgets/SpriteUtils.h"
#include "ui/framework/widgets/ToastBase.h"

namespace KTV {

// An achievement with its picture that slides in from above.
class ToastAchievements : public ToastBase {
 public:
  static constexpr float MOVEMENT_DURATION = 0.5f, STAY_DURATION = 2.5f, Y_OFFSET = 10, END_Y_OFFSET = 70;

  void ForceHideToast(const Toast&) override {}

  void onCreate() override;

 protected:
  engine::Routine ShowToastRoutine(Toast toast) override;

 private:
  friend void describe(engine::Type<ToastAchievements>& type);
  engine::Routine Slide(engine::Vec2 from, engine::Vec2 to);
  void OnPictureLoaded(const std::optional<std::string>& bytes);

  engine::Image* image_ = nullptr;
  engine::Label* title_ = nullptr;
  engine::Curve interpolationCurve_;
  engine::Vec2 above_;  // where it hides
  Toast loading_;       // whose picture is on its way
  std::unique_ptr<engine::OwnPicture> picture_;
};

}  // namespace KTV
