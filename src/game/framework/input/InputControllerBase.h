#pragma once

#include "engine/core/Component.h"
#include "engine/core/Math.h"
#include "engine/core/Only.h"
#include "game/framework/Types.h"

namespace KTV {

// Turns the player's actions into InputInformation during play, and chooses the target of automatic aim.
class InputControllerBase : public engine::Component {
 public:
  static constexpr float AIM_TARGET_SWITCH_INTERVAL = 1.0f;
  static constexpr float JUMP_INPUT_DURATION = 1.05f;

  virtual void Initialize() = 0;
  void onFrame() override;

 protected:
  virtual void UpdateAimInput();
  virtual void UpdateFireInput();
  virtual void UpdateFireGearInput();
  virtual void UpdateFireUltimateInput();
  virtual void UpdateDodgeInput();
  virtual void UpdateReloadInput();
  virtual void UpdateJumpInput();
  virtual void UpdateMoveInput();
  virtual void UpdateAutoAim();
  virtual void UpdateAimTargetAutoAim(bool useAttackingEnemyPriority);
  // With what he has in his hands: point, and shoot without.
  virtual bool CanAim() const { return true; }
  virtual bool CanFireUnaimed() const { return true; }
  void RotateTowardsAimTargetAutoAim();

  static InputInformation& information();
  static engine::Vec2 aimAxis();
  static void aimAt(engine::Vec2 target);  // a point of the level, from where the weapon is
  static void aimAtNothing();

  engine::Only<GameController> gameController_;
  engine::Only<SpawnedEnemiesInfo> spawnedEnemiesInfo_;
  engine::Only<TutorialTouchInputBlocker> tutorialTouchInputBlocker_;
  base::Ref<EnemyAsset> aimTargetEnemy_;
  base::Ref<engine::Collider> aimTargetCollider_;
  double aimTargetSwitchTime_ = 0;
  double jumpButtonDownTime_ = 0;
};

}  // namespace KTV
