/*
 * Stores the raw input and filters it when it is read, not when it is written. A getter for an
 * action combines its raw flag with the switches of the level and, depending on the action, with
 * what the current skin has and whether a roll is in progress. So a button still held counts again
 * by itself once the obstacle is gone. Setters of directions and distance move the old value into
 * a second field.
 */
#include "game/framework/input/InputInformation.h"

#include <utility>

#include "game/framework/EventsController.h"
#include "game/framework/PlayerSkinController.h"
#include "game/player/DodgeReaction.h"
#include "game/player/Inventory.h"
#include "game/player/PlayerStats.h"

namespace KTV {

namespace {

void toggle(bool& flag, bool enabled) {
  // The flag has its new value before the event goes out, and setting the same value again sends
  // none.
  if (std::exchange(flag, enabled) != enabled) EventsController::TriggerOnPlayerInputToggled();
}

bool isRolling() {
  const DodgeReaction* dodge = PlayerStats::Instance()->Inventory()->Dodge();
  // No dodge in the inventory counts as not rolling.
  return dodge && dodge->IsAttacking();
}

}  // namespace

void InputInformation::SetIsAllInputEnabled(bool enabled) { toggle(isAllInputEnabled_, enabled); }
void InputInformation::SetIsAimInputEnabled(bool enabled) { toggle(isAimInputEnabled_, enabled); }
void InputInformation::SetIsGearInputEnabled(bool enabled) { toggle(isGearInputEnabled_, enabled); }
void InputInformation::SetIsDodgeInputEnabled(bool enabled) { toggle(isDodgeInputEnabled_, enabled); }
void InputInformation::SetIsUltimateInputEnabled(bool enabled) { toggle(isUltimateInputEnabled_, enabled); }
void InputInformation::SetIsMoveInputEnabled(bool enabled) { toggle(isMoveInputEnabled_, enabled); }
void InputInformation::SetIsJumpInputEnabled(bool enabled) { toggle(isJumpInputEnabled_, enabled); }

// None before the first hero has been chosen.
const PlayerSkin* InputInformation::skin() const {
  const PlayerSkinController* skins = playerSkinControllerInfo_->PlayerSkinController();
  return skins ? skins->CurrentPlayerSkin() : nullptr;
}

// Aim needs no skin; fire, reload and delay assist hang on this switch as well.
bool InputInformation::IsAimInputEnabled() const { return isAllInputEnabled_ && isAimInputEnabled_; }
bool InputInformation::IsGearInputEnabled() const {
  return isAllInputEnabled_ && isGearInputEnabled_ && skin() && skin()->HasGearInput();
}
bool InputInformation::IsDodgeInputEnabled() const {
  return isAllInputEnabled_ && isDodgeInputEnabled_ && skin() && skin()->HasDodgeInput();
}
bool InputInformation::IsUltimateInputEnabled() const {
  // skin() must come first: it also proves that PlayerSkinController exists, which the next line
  // uses unchecked. The ultimate is asked of another skin getter than the one behind skin().
  return isAllInputEnabled_ && isUltimateInputEnabled_ && skin() &&
         playerSkinControllerInfo_->PlayerSkinController()->CurrentPlayerSkinForUltimateCheck()->HasUltimate();
}
bool InputInformation::IsMoveInputEnabled() const {
  return isAllInputEnabled_ && isMoveInputEnabled_ && skin() && skin()->HasMoveInput();
}
bool InputInformation::IsJumpInputEnabled() const {
  return isAllInputEnabled_ && isJumpInputEnabled_ && skin() && skin()->HasJumpInput();
}

// A roll silences aim, fire, gear and ultimate; reload, delay assist, jump and dodge below pass
// through it.
bool InputInformation::HasAimInput() const { return hasAimInput_ && IsAimInputEnabled() && !isRolling(); }
bool InputInformation::HasFireInput() const { return hasFireInput_ && IsAimInputEnabled() && !isRolling(); }
bool InputInformation::HasFireGearInput() const { return hasFireGearInput_ && IsGearInputEnabled() && !isRolling(); }
bool InputInformation::HasFireUltimateInput() const {
  return hasFireUltimateInput_ && IsUltimateInputEnabled() && !isRolling();
}
bool InputInformation::HasReloadInput() const { return hasReloadInput_ && IsAimInputEnabled(); }
bool InputInformation::HasFireDelayAssist() const { return hasFireDelayAssist_ && IsAimInputEnabled(); }
bool InputInformation::HasJumpInput() const { return hasJumpInput_ && IsJumpInputEnabled(); }
bool InputInformation::HasDodgeInput() const { return hasDodgeInput_ && IsDodgeInputEnabled(); }
bool InputInformation::HasAnyInput() const {
  return HasAimInput() || hasAutoAimInput_ || HasFireInput() || HasFireGearInput() || HasFireUltimateInput() ||
         HasReloadInput() || HasJumpInput() || hasDodgeInput_;
}

// Disabled input reads as (0, 0), so callers need no separate test of the switch.
engine::Vec2 InputInformation::MoveDirection() const { return IsMoveInputEnabled() ? moveDirection_ : Vec2(); }
engine::Vec2 InputInformation::AimDirection() const { return IsAimInputEnabled() ? aimDirection_ : Vec2(); }
engine::Vec2 InputInformation::PreviousAimDirection() const {
  return IsAimInputEnabled() ? previousAimDirection_ : Vec2();
}

void InputInformation::SetMoveDirection(Vec2 direction) {
  // exchange hands back the old value: set x to 1, then to 0, and lastMoveDirection_ holds the 1.
  lastMoveDirection_ = std::exchange(moveDirection_, direction);
}
void InputInformation::SetAimDirection(Vec2 direction) {
  previousAimDirection_ = std::exchange(aimDirection_, direction);
}
void InputInformation::SetAimTargetDistance(float distance) {
  // Near targets are held off at the minimum: 1.0 is stored as 2.7, while 5.0 stays 5.0.
  previousAimTargetDistance_ = std::exchange(aimTargetDistance_, std::max(distance, MIN_AIM_TARGET_DISTANCE));
}

// lastMoveDirection_, aimAssistAngle_ and the level's switches are left as they are. The distances
// go back to the default, because zero would lie under the minimum.
void InputInformation::ClearAllInput() {
  hasAimInput_ = hasAutoAimInput_ = hasFireInput_ = hasFireGearInput_ = hasDodgeInput_ = false;
  hasFireUltimateInput_ = hasReloadInput_ = hasJumpInput_ = hasFireDelayAssist_ = false;
  moveDirection_ = aimDirection_ = previousAimDirection_ = {};
  aimTargetDistance_ = previousAimTargetDistance_ = DEFAULT_AIM_TARGET_DISTANCE;
}

}  // namespace KTV
