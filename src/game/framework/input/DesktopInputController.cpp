#include "game/framework/input/DesktopInputController.h"

#include "engine/core/Type.h"
#include "engine/input/Input.h"
#include "game/framework/camera/CameraStatistics.h"
#include "game/framework/input/InputInformation.h"
#include "game/player/PlayerStats.h"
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
  onFrame();
}

void DesktopInputController::UpdateAimInput() {
  information().SetHasAimInput(aimAxis().squaredLength() > 0 && !engine::Input::get()->isHeld("Fire Unaimed"));
  if (information().HasAimInput()) {
    aimAt(cameraStatistics_->GetMouseWorldPosition());
    lookWhereTheMousePoints();
  } else {
    aimAtNothing();
  }
}

// Also between the shots: the pointer is always there, unlike a thumb on a stick.
void DesktopInputController::lookWhereTheMousePoints() {
  const float x = information().AimDirection().x;
  if (x != 0 && PlayerStats::Instance()->IsAlive()) PlayerStats::Instance()->SetFacingDirection(x > 0);
}

}  // namespace KTV
