#pragma once

#include "game/framework/input/InputControllerBase.h"

namespace KTV {

// Play by mouse and keyboard: the weapon points at the cursor.
class DesktopInputController : public InputControllerBase {
 public:
  void Initialize() override;

 private:
  friend void describe(engine::Type<DesktopInputController>& type);
  void UpdateAimInput() override;
  void lookWhereTheMousePoints();
  CameraStatistics* cameraStatistics_ = nullptr;
  UIInstanceMain* uiInstanceMain_ = nullptr;
};

}  // namespace KTV
