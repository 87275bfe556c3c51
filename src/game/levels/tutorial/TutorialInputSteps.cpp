/*
 * Holds the tutorial steps that switch the player's controls on or off and those that wait until a
 * control has been used. They all work on the one InputInformation reached through PlayerStats, so
 * what a step switches stays that way until something else changes it. An objective first enables
 * the control it is about to ask for, then checks it in UpdateStep and completes itself. Walking
 * to a place also touches the messages and the current weapon, and both are put back on completion
 * and on abandonment.
 */
#include "game/levels/tutorial/TutorialInputSteps.h"

#include "engine/core/Type.h"
#include "game/framework/TimeController.h"
#include "game/framework/input/InputInformation.h"
#include "game/player/Inventory.h"
#include "game/player/PlayerStats.h"
#include "game/player/weapons/WeaponBase.h"
#include "ui/level/UIMessageController.h"

namespace KTV {

// These flags, like those of the enabling step, all default to true, so data names the controls to
// be left alone by setting them to false.
void describe(engine::Type<TutorialDisableInputStep>& type) {
  using T = TutorialDisableInputStep;
  type.base<TutorialStepBase>();
  type.field("disableAimInput", &T::disableAimInput_);
  type.field("disableGearInput", &T::disableGearInput_);
  type.field("disableUltimateInput", &T::disableUltimateInput_);
  type.field("disableMoveInput", &T::disableMoveInput_);
  type.field("disableJumpInput", &T::disableJumpInput_);
  type.field("disableDodgeInput", &T::disableDodgeInput_);
}
void describe(engine::Type<TutorialEnableInputStep>& type) {
  using T = TutorialEnableInputStep;
  type.base<TutorialStepBase>();
  type.field("enableAimInput", &T::enableAimInput_);
  type.field("enableGearInput", &T::enableGearInput_);
  type.field("enableUltimateInput", &T::enableUltimateInput_);
  type.field("enableMoveInput", &T::enableMoveInput_);
  type.field("enableJumpInput", &T::enableJumpInput_);
  type.field("enableDodgeInput", &T::enableDodgeInput_);
}
void describe(engine::Type<TutorialMoveObjective>& type) {
  type.base<TutorialStepBase>();
  type.field("targetMoveDuration", &TutorialMoveObjective::targetMoveDuration_);
}
void describe(engine::Type<TutorialMoveToPositionObjective>& type) {
  type.base<TutorialStepBase>();
  // The default of 0 is an ordinary place in the level, so the target has to be given.
  type.field("positionX", &TutorialMoveToPositionObjective::positionX_).required();
}
void describe(engine::Type<TutorialShootObjective>& type) { type.base<TutorialStepBase>(); }
void describe(engine::Type<TutorialJumpObjective>& type) { type.base<TutorialStepBase>(); }
void describe(engine::Type<TutorialUseGearObjective>& type) { type.base<TutorialStepBase>(); }
static engine::Registered<TutorialDisableInputStep> registeredDisable;
static engine::Registered<TutorialEnableInputStep> registeredEnable;
static engine::Registered<TutorialMoveObjective> registeredMove;
static engine::Registered<TutorialMoveToPositionObjective> registeredMoveToPosition;
static engine::Registered<TutorialShootObjective> registeredShoot;
static engine::Registered<TutorialJumpObjective> registeredJump;
static engine::Registered<TutorialUseGearObjective> registeredUseGear;

namespace {

// Smaller deflections of the stick, in either direction, do not count as walking.
constexpr float STICK_AT_REST = 0.01f;

// Looks the object up at each call, so no step keeps a reference to it.
InputInformation& input() { return PlayerStats::Instance()->InputInformation(); }

}  // namespace

void TutorialDisableInputStep::act() {
  // A false flag means "leave as it is", not "enable". With only disableJumpInput true, jumping
  // goes off and a control that was already off stays off.
  if (disableAimInput_) input().SetIsAimInputEnabled(false);
  if (disableDodgeInput_) input().SetIsDodgeInputEnabled(false);
  if (disableGearInput_) input().SetIsGearInputEnabled(false);
  if (disableUltimateInput_) input().SetIsUltimateInputEnabled(false);
  if (disableMoveInput_) input().SetIsMoveInputEnabled(false);
  if (disableJumpInput_) input().SetIsJumpInputEnabled(false);
}

void TutorialEnableInputStep::act() {
  // The mirror of the disabling step: a false flag does not disable. With only enableMoveInput
  // true, aiming stays whatever it was.
  if (enableAimInput_) input().SetIsAimInputEnabled(true);
  if (enableDodgeInput_) input().SetIsDodgeInputEnabled(true);
  if (enableGearInput_) input().SetIsGearInputEnabled(true);
  if (enableUltimateInput_) input().SetIsUltimateInputEnabled(true);
  if (enableMoveInput_) input().SetIsMoveInputEnabled(true);
  if (enableJumpInput_) input().SetIsJumpInputEnabled(true);
}

void TutorialMoveObjective::StartStep() {
  TutorialStepBase::StartStep();
  // The walked time is deliberately not set back here. With a target of 2 seconds and 1.2 walked
  // before a restart, 0.8 are still to go.
  input().SetIsMoveInputEnabled(true);
}

void TutorialMoveObjective::UpdateStep() {
  // The absolute value lets steps to the left count as much as steps to the right. Time at rest
  // adds nothing but does not reduce the sum either.
  if (std::abs(input().MoveDirection().x) > STICK_AT_REST) currentMoveDuration_ += TimeController::DeltaTime();
  if (currentMoveDuration_ >= targetMoveDuration_) CompleteStep();
}

void TutorialMoveToPositionObjective::StartStep() {
  TutorialStepBase::StartStep();
  input().SetIsMoveInputEnabled(true);
  messages()->ShowGoForwardImage(false);
  // Marks the weapon for a pending automatic reload; both ways out of the step take the mark off
  // again.
  reload(true);
}

void TutorialMoveToPositionObjective::UpdateStep() {
  // Reaching the place exactly is enough: for 12, a player at 11.9 waits and one at 12 is done.
  // One who starts beyond it completes at the first update.
  if (PlayerStats::Instance()->PlayerTransform()->worldPosition().x < positionX_) return;
  // The arrow and the reload mark are cleared before CompleteStep, while this step is still the
  // one running.
  messages()->HideGoForwardImage();
  reload(false);
  CompleteStep();
}

void TutorialMoveToPositionObjective::AbandonStep() {
  // Cleans up only what a running step has set, and asks isRunning() before the base call can
  // change the answer.
  if (isRunning()) reload(false);
  // The messages may be absent when a step is abandoned, hence the extra test.
  if (isRunning() && messages()) messages()->HideGoForwardImage();
  TutorialStepBase::AbandonStep();
}

void TutorialMoveToPositionObjective::reload(bool pending) const {
  // Without a current weapon there is nothing to mark, and the step goes on.
  if (WeaponBase* weapon = PlayerStats::Instance()->Inventory()->CurrentWeapon()) {
    weapon->SetHasPendingAutomaticReload(pending);
  }
}

void TutorialShootObjective::StartStep() {
  TutorialStepBase::StartStep();
  input().SetIsAimInputEnabled(true);
}

void TutorialShootObjective::UpdateStep() {
  // Aiming and firing must be reported in the same update; aiming alone does not complete the
  // step.
  if (input().HasAimInput() && input().HasFireInput()) CompleteStep();
}

void TutorialJumpObjective::StartStep() {
  TutorialStepBase::StartStep();
  // Without this an earlier disabling step could leave the player unable to do what is awaited.
  input().SetIsJumpInputEnabled(true);
}

void TutorialJumpObjective::UpdateStep() {
  if (input().HasJumpInput()) CompleteStep();
}

void TutorialUseGearObjective::StartStep() {
  TutorialStepBase::StartStep();
  input().SetIsGearInputEnabled(true);
}

void TutorialUseGearObjective::UpdateStep() {
  // Asks for the input only, not for whether the gear had an effect.
  if (input().HasFireGearInput()) CompleteStep();
}

}  // namespace KTV
