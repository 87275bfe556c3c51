#include "game/framework/input/DesktopInputController.h"

#include <cmath>
#include <utility>

#include "engine/core/Type.h"
#include "engine/input/Input.h"
#include "game/framework/TimeController.h"
#include "game/framework/camera/CameraStatistics.h"
#include "game/framework/input/InputInformation.h"
#include "game/player/PlayerStats.h"
#include "ui/framework/UIInstanceMain.h"

namespace KTV {

constexpr float THERE = 0.3f;  // units
constexpr float STUCK = 0.5f;  // seconds; something is in his way

void describe(engine::Type<DesktopInputController>& type) { type.base<InputControllerBase>(); }
static engine::Registered<DesktopInputController> registered;

void DesktopInputController::Initialize() {
  goal_.reset();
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

// Nobody is asked for a mouse that he hasn't touched, or for a key.
bool DesktopInputController::CanAim() const { return engine::Input::get()->mouseAims(); }
bool DesktopInputController::CanFireUnaimed() const { return engine::Input::get()->hasUsed(engine::Device::Keyboard); }

// By mouse alone: he goes to where it was clicked, and it is free to aim meanwhile.
void DesktopInputController::UpdateMoveInput() {
  const engine::Input& input = *engine::Input::get();
  const float x = PlayerStats::Instance()->PlayerTransform()->worldPosition().x;
  const double now = TimeController::GameTime();
  if (std::abs(x - std::exchange(lastX_, x)) > 0.001f) cameOn_ = now;
  if (input.isHeld("Walk to Pointer")) {
    goal_ = cameraStatistics_->GetMouseWorldPosition().x;
    cameOn_ = now;
  }
  const bool isThere = goal_ && std::abs(*goal_ - x) < THERE;
  if (isThere || now - cameOn_ > STUCK || input.axis("Horizontal Left") != 0) goal_.reset();
  if (!goal_) return InputControllerBase::UpdateMoveInput();
  information().SetMoveDirection({std::copysign(1.0f, *goal_ - x), 0});
}

// Also between the shots: the pointer is always there, unlike a thumb on a stick.
void DesktopInputController::lookWhereTheMousePoints() {
  const float x = information().AimDirection().x;
  if (x != 0 && PlayerStats::Instance()->IsAlive()) PlayerStats::Instance()->SetFacingDirection(x > 0);
}

}  // namespace KTV
