#pragma once

#include <optional>

#include "engine/core/Only.h"
#include "game/framework/input/InputControllerBase.h"

namespace KTV {

// Play by mouse and keyboard: the weapon points at the cursor.
class DesktopInputController : public InputControllerBase {
 public:
  void Initialize() override;

 private:
  friend void describe(engine::Type<DesktopInputController>& type);
  void UpdateAimInput() override;
  void UpdateMoveInput() override;
  bool CanAim() const override;
  bool CanFireUnaimed() const override;
  void lookWhereTheMousePoints();
  std::optional<float> goal_;  // where the mouse has sent him
  float lastX_ = 0;
  double cameOn_ = 0;  // when he last got nearer to it
  engine::Only<CameraStatistics> cameraStatistics_;
};

}  // namespace KTV
