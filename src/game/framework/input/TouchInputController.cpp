/*
 * Turns the aim stick into aim and fire in two ways. Pushed far enough, it aims, and fires while
 * the finger is down. Touched and let go without a push, it opens a short time of fire without
 * aim, which UpdateAutoAim of the base then points at a target. Two flags carry the touch from
 * frame to frame until the finger is lifted.
 */
#include "game/framework/input/TouchInputController.h"

#include "engine/core/Type.h"
#include "engine/ui/TouchPads.h"
#include "game/framework/GameController.h"
#include "game/framework/TimeController.h"
#include "game/framework/input/InputInformation.h"
#include "game/levels/tutorial/TutorialTouchInputBlocker.h"
#include "ui/framework/UIInstanceMain.h"
#include "ui/framework/UIInstancePermanent.h"
#include "ui/level/UIGameplayScreen.h"

namespace KTV {

void describe(engine::Type<TouchInputController>& type) { type.base<InputControllerBase>(); }
static engine::Registered<TouchInputController> registered;

// None before the HUD exists.
engine::TouchStick* TouchInputController::aimStick() const {
  if (!uiInstancePermanent_->Manager()) return nullptr;
  const UIGameplayScreen* hud = uiInstancePermanent_->Screens().Get<UIGameplayScreen>();
  return hud && hud->AimTouchJoystick() ? &hud->AimTouchJoystick()->stick() : nullptr;
}

void TouchInputController::Initialize() {
  hasPendingAutoFireInput_ = false;
  information().SetAimTargetDistance(InputInformation::DEFAULT_AIM_TARGET_DISTANCE);
  information().SetHasFireDelayAssist(false);
  onFrame();
}

void TouchInputController::onFrame() {
  InputControllerBase::onFrame();
  if (gameController_->GameState() == GameState::Gameplay) return;
  hasPendingAutoFireInput_ = false;
  // The stick lets go of its finger, so one held when play ended does not count as down when play
  // returns.
  if (engine::TouchStick* stick = aimStick()) stick->setPointerId(engine::Pointer::NONE);
}

void TouchInputController::UpdateAimInput() {
  const engine::Vec2 axis = aimAxis();
  information().SetAimDirection(axis.normalized());
  // (0.3, 0.2) has length 0.36 and is no aim yet; (0.3, 0.3) has 0.42 and is.
  information().SetHasAimInput(axis.length() >= AIM_INPUT_MIN_AMOUNT);
}

void TouchInputController::UpdateFireInput() {
  using Blocked = TutorialTouchInputBlocker::InputTypeBlocked;
  InputInformation& input = information();
  const engine::TouchStick* stick = aimStick();
  const bool isFingerDown = stick && stick->hasPointer();

  if (input.HasAimInput()) {
    hasPendingAutoFireInput_ = false;
    isAimBlockingAutoFireInput_ = true;
    if (tutorialTouchInputBlocker_->IsBlockingAimInput()) {
      // Both are cleared, since UpdateAutoAim would answer fire without aim with an automatic one.
      input.SetHasAimInput(false);
      input.SetHasFireInput(false);
      tutorialTouchInputBlocker_->OnBlockedInputUsed(Blocked::INPUT_AIM);
    } else {
      input.SetHasFireInput(isFingerDown);
    }
    return;
  }

  const double now = TimeController::GameTime();
  if (isFingerDown) {
    hasPendingAutoFireInput_ = true;
  } else {
    // A push that comes back under the threshold before the finger lifts is no tap:
    // isAimBlockingAutoFireInput_ still holds from the push.
    const bool wasTapped = hasPendingAutoFireInput_ && !isAimBlockingAutoFireInput_;
    if (wasTapped && tutorialTouchInputBlocker_->IsBlockingAutoAimInput()) {
      tutorialTouchInputBlocker_->OnBlockedInputUsed(Blocked::INPUT_TAP_FIRE);
    } else if (wasTapped) {
      autoFireInputStartTime_ = now;
    }
    isAimBlockingAutoFireInput_ = hasPendingAutoFireInput_ = false;
  }
  // A tap at 5.0 fires until 5.35, though the finger is already up.
  input.SetHasFireInput(static_cast<float>(now - autoFireInputStartTime_) <= AUTO_FIRE_INPUT_DURATION);
}

}  // namespace KTV
