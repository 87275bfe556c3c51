/*
 * Aims with the mouse: while the aim axis is not zero the aim follows the mouse's position in the
 * world, otherwise it is at nothing. The axis only decides whether there is aim, not where it
 * goes.
 */
#include "game/framework/DesktopInputController.h"

#include "engine/core/Type.h"
#include "game/framework/CameraStatistics.h"
#include "game/framework/InputInformation.h"
#include "ui/framework/UIInstanceMain.h"

namespace KTV {

void describe(engine::Type<DesktopInputController>& type) {
  type.base<InputControllerBase>();
  type.field("cameraStatistics", &DesktopInputController::cameraStatistics_).onlyAsset().required();
  type.field("uiInstanceMain", &DesktopInputController::uiInstanceMain_).onlyAsset();
}
static engine::Registered<DesktopInputController> registered;

void DesktopInputController::Initialize() {
  information().SetHasFireDelayAssist(false);
  // One frame's work is done at once, so that it is behind us when Initialize returns.
  onFrame();
}

void DesktopInputController::UpdateAimInput() {
  information().SetHasAimInput(aimAxis().squaredLength() > 0);
  if (information().HasAimInput()) {
    aimAt(cameraStatistics_->GetMouseWorldPosition());
  } else {
    aimAtNothing();
  }
}

}  // namespace KTV
