/*
 * Holds one set of raw input values beside the switches that decide which of them may be seen.
 * Input controllers write through the plain setters, the level through the SetIs...Enabled ones,
 * and neither alters the other's fields. Many getters join both sides at the moment of reading; a
 * few return the raw field, so their callers get no filtering.
 */
#pragma once

#include "engine/core/Math.h"
#include "game/framework/Types.h"

namespace KTV {

// What the player wants in this frame, for hero, weapons and HUD. The active input controller writes the raw values;
// readers get them only as far as the level and the hero allow.
class InputInformation {
 public:
  using Vec2 = engine::Vec2;
  // Used as the distance when there is no target.
  static constexpr float DEFAULT_AIM_TARGET_DISTANCE = 8.3f;
  // Lower bound that SetAimTargetDistance applies to whatever it is given.
  static constexpr float MIN_AIM_TARGET_DISTANCE = 2.7f;

  // The pointer is kept, not owned, and the getters use it without a null test, so it has to be
  // valid and outlive this object.
  explicit InputInformation(PlayerSkinControllerInfo* playerSkinControllerInfo)
      : playerSkinControllerInfo_(playerSkinControllerInfo) {}

  // Switches of the level and its tutorial; the game hears of each change.
  void SetIsAllInputEnabled(bool enabled);
  void SetIsAimInputEnabled(bool enabled);
  void SetIsGearInputEnabled(bool enabled);
  void SetIsDodgeInputEnabled(bool enabled);
  void SetIsUltimateInputEnabled(bool enabled);
  void SetIsMoveInputEnabled(bool enabled);
  void SetIsJumpInputEnabled(bool enabled);

  // The master switch alone; the ones below also need it to be on.
  bool IsAllInputEnabled() const { return isAllInputEnabled_; }
  bool IsAimInputEnabled() const;
  bool IsGearInputEnabled() const;
  bool IsDodgeInputEnabled() const;
  bool IsUltimateInputEnabled() const;
  bool IsMoveInputEnabled() const;
  bool IsJumpInputEnabled() const;

  bool HasAimInput() const;
  // Raw flag, not filtered by switches or roll.
  bool HasAutoAimInput() const { return hasAutoAimInput_; }
  bool HasFireInput() const;
  bool HasFireGearInput() const;
  bool HasFireUltimateInput() const;
  bool HasReloadInput() const;
  bool HasFireDelayAssist() const;
  bool HasJumpInput() const;
  bool HasDodgeInput() const;
  bool HasAnyInput() const;
  Vec2 MoveDirection() const;  // x is -1, 0 or 1
  Vec2 LastMoveDirection() const { return lastMoveDirection_; }
  Vec2 AimDirection() const;  // of length 1, or (0, 0)
  Vec2 PreviousAimDirection() const;
  // Distances are unfiltered too, but they never go below the minimum.
  float AimTargetDistance() const { return aimTargetDistance_; }
  float PreviousAimTargetDistance() const { return previousAimTargetDistance_; }
  float AimAssistAngle() const { return aimAssistAngle_; }

  // For the input controllers.
  void SetHasAimInput(bool has) { hasAimInput_ = has; }
  // Marks an aim that the program chose; UpdateAutoAim resets it before it decides anew.
  void SetHasAutoAimInput(bool has) { hasAutoAimInput_ = has; }
  void SetHasFireInput(bool has) { hasFireInput_ = has; }
  void SetHasFireGearInput(bool has) { hasFireGearInput_ = has; }
  void SetHasFireUltimateInput(bool has) { hasFireUltimateInput_ = has; }
  void SetHasReloadInput(bool has) { hasReloadInput_ = has; }
  void SetHasJumpInput(bool has) { hasJumpInput_ = has; }
  void SetHasDodgeInput(bool has) { hasDodgeInput_ = has; }
  void SetHasFireDelayAssist(bool has) { hasFireDelayAssist_ = has; }
  void SetAimAssistAngle(float degrees) { aimAssistAngle_ = degrees; }
  void SetMoveDirection(Vec2 direction);
  // Expects a vector of length 1 or (0, 0): it is stored as given, without normalizing.
  void SetAimDirection(Vec2 direction);
  void SetAimTargetDistance(float distance);
  void ClearAllInput();

 private:
  // Can be null, so the getters test it before they ask it anything.
  const PlayerSkin* skin() const;
  bool isAllInputEnabled_ = true, isAimInputEnabled_ = true, isGearInputEnabled_ = true, isDodgeInputEnabled_ = true,
       isUltimateInputEnabled_ = true, isMoveInputEnabled_ = true, isJumpInputEnabled_ = true;
  bool hasFireDelayAssist_ = false;
  float aimAssistAngle_ = 0;
  bool hasAimInput_ = false, hasAutoAimInput_ = false, hasFireInput_ = false, hasFireGearInput_ = false,
       hasDodgeInput_ = false, hasFireUltimateInput_ = false, hasReloadInput_ = false, hasJumpInput_ = false;
  Vec2 moveDirection_, lastMoveDirection_, aimDirection_, previousAimDirection_;
  float aimTargetDistance_ = DEFAULT_AIM_TARGET_DISTANCE;
  float previousAimTargetDistance_ = DEFAULT_AIM_TARGET_DISTANCE;
  PlayerSkinControllerInfo* playerSkinControllerInfo_;
};

}  // namespace KTV
