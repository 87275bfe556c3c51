/*
 * Reads the engine's axes and actions during play and writes them as raw values into the one
 * InputInformation held by PlayerStats. The steps of onFrame build on each other: aim is read
 * first, fire is judged by it, and once the target is chosen UpdateAutoAim turns fire without aim
 * into aim at that target. Subclasses can replace single steps. Outside Gameplay nothing is
 * written here, so the last values stay until someone clears them.
 */
#include "game/framework/input/InputControllerBase.h"

#include "engine/core/Type.h"
#include "engine/input/Input.h"
#include "engine/physics/Collider.h"
#include "game/enemies/EnemyAsset.h"
#include "game/enemies/SpawnedEnemiesInfo.h"
#include "game/framework/GameController.h"
#include "game/framework/TimeController.h"
#include "game/levels/tutorial/TutorialTouchInputBlocker.h"
#include "game/player/Inventory.h"
#include "game/player/PlayerControllerBase.h"
#include "game/player/PlayerStats.h"
#include "game/player/weapons/WeaponBase.h"

namespace KTV {

using engine::Vec2;

InputInformation& InputControllerBase::information() { return PlayerStats::Instance()->InputInformation(); }
Vec2 InputControllerBase::aimAxis() {
  return {engine::Input::get()->axis("Horizontal Right"), engine::Input::get()->axis("Vertical Right")};
}
static bool isHeld(const char* action) { return engine::Input::get()->isHeld(action); }

void InputControllerBase::onFrame() {
  if (gameController_->GameState() != GameState::Gameplay) return;
  // Clearing keeps a button held at the moment of pausing from counting all through the pause.
  if (TimeController::PauseTimeScale == 0) return information().ClearAllInput();  // keys belong to the menu
  UpdateAimInput();
  UpdateFireInput();
  UpdateFireGearInput();
  UpdateFireUltimateInput();
  UpdateDodgeInput();
  UpdateReloadInput();
  UpdateJumpInput();
  UpdateMoveInput();
  UpdateAimTargetAutoAim(false);
  UpdateAutoAim();
}

void InputControllerBase::UpdateAimInput() {
  const Vec2 axis = aimAxis();
  information().SetAimDirection(axis.normalized());
  information().SetHasAimInput(axis.squaredLength() > 0);
}

void InputControllerBase::UpdateFireInput() {
  using Blocker = TutorialTouchInputBlocker;
  InputInformation& input = information();
  input.SetHasFireInput(isHeld("Fire"));
  // Asks the getter, not the button: with aim disabled or during a roll it says no, and the
  // blocker is not told of a use.
  if (!input.HasFireInput()) return;
  const bool aims = input.HasAimInput();
  Blocker& blocker = *tutorialTouchInputBlocker_;
  if (!(aims ? blocker.IsBlockingAimInput() && CanFireUnaimed() : blocker.IsBlockingAutoAimInput() && CanAim())) return;
  // Taken back before UpdateAutoAim runs, which would otherwise set an aim for a blocked shot
  // without one.
  input.SetHasFireInput(false);
  blocker.OnBlockedInputUsed(aims ? Blocker::InputTypeBlocked::INPUT_AIM : Blocker::InputTypeBlocked::INPUT_TAP_FIRE);
}

void InputControllerBase::UpdateFireGearInput() { information().SetHasFireGearInput(isHeld("Fire Gear")); }
void InputControllerBase::UpdateFireUltimateInput() { information().SetHasFireUltimateInput(isHeld("Fire Ultimate")); }
void InputControllerBase::UpdateReloadInput() { information().SetHasReloadInput(isHeld("Reload")); }

// Nobody begins to roll with an alien in his face. Who lets go of the button ends what he had begun.
void InputControllerBase::UpdateDodgeInput() {
  const bool wants = isHeld("Dodge");
  // While he is bitten and the button is held, the earlier value stays: false does not become
  // true, and a roll already wanted stays wanted.
  if (!wants || !PlayerStats::Instance()->Player()->IsAlienBitten) information().SetHasDodgeInput(wants);
}

// A press is kept for a while, so that one that comes a little early still counts.
void InputControllerBase::UpdateJumpInput() {
  const double now = TimeController::GameTime();
  if (engine::Input::get()->wentDown("Jump")) jumpButtonDownTime_ = now;
  information().SetHasJumpInput(static_cast<float>(now - jumpButtonDownTime_) <= JUMP_INPUT_DURATION);
}

void InputControllerBase::UpdateMoveInput() {
  // Normalizing drops the strength: 0.3 to the left becomes x = -1.
  information().SetMoveDirection(Vec2{engine::Input::get()->axis("Horizontal Left"), 0}.normalized());
}

// --- automatic aim ---

void InputControllerBase::UpdateAimTargetAutoAim(bool useAttackingEnemyPriority) {
  const float playerX = PlayerStats::Instance()->PlayerTransform()->worldPosition().x;
  EnemyAsset* wanted =
      useAttackingEnemyPriority ? spawnedEnemiesInfo_->GetClosestAttackingEnemy(playerX, true) : nullptr;
  const double now = TimeController::GameTime();
  const engine::Collider* collider = aimTargetCollider_.get();
  // A target found at 10.0 is kept until 11.0, unless its collider goes inactive or another
  // attacking enemy is wanted.
  if ((!wanted || wanted == aimTargetEnemy_.get()) && aimTargetEnemy_ && collider && collider->isActive() &&
      now < aimTargetSwitchTime_ + AIM_TARGET_SWITCH_INTERVAL) {
    return;
  }
  if (!wanted) wanted = spawnedEnemiesInfo_->GetClosestEnemy(playerX, true);
  const std::optional<engine::RayHit> hit = wanted ? wanted->GetRaycastHitOnRandomBodyPart() : std::nullopt;
  // Enemy and collider are set or dropped together. Without a hit the next frame searches again,
  // since the test above needs an enemy.
  aimTargetEnemy_ = hit ? wanted : nullptr;
  aimTargetCollider_ = hit ? hit->collider : nullptr;
  if (hit) aimTargetSwitchTime_ = now;
}

void InputControllerBase::UpdateAutoAim() {
  InputInformation& input = information();
  input.SetHasAutoAimInput(false);
  // HasAimInput is still the player's own here, because UpdateAimInput has rewritten it in this
  // frame; the true set below does not last into the next.
  if (!input.HasFireInput() || input.HasAimInput()) return;
  input.SetHasAimInput(true);
  RotateTowardsAimTargetAutoAim();
}

void InputControllerBase::RotateTowardsAimTargetAutoAim() {
  information().SetHasAutoAimInput(true);
  if (aimTargetEnemy_ && aimTargetCollider_) {
    aimAt(aimTargetCollider_->object().worldPosition().xy());
  } else {
    aimAtNothing();
  }
}

void InputControllerBase::aimAt(Vec2 target) {
  const WeaponBase* weapon = PlayerStats::Instance()->Inventory()->CurrentWeapon();
  if (!weapon) return aimAtNothing();
  // With the weapon at (1, 1) and the target at (4, 5) the way is (3, 4): direction (0.6, 0.8),
  // distance 5.
  const Vec2 way = target - weapon->WeaponAimPoint();
  information().SetAimDirection(way.normalized());
  information().SetAimTargetDistance(way.length());
}

void InputControllerBase::aimAtNothing() {
  information().SetAimDirection({});
  information().SetAimTargetDistance(InputInformation::DEFAULT_AIM_TARGET_DISTANCE);
}

}  // namespace KTV
