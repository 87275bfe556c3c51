#include "game/player/DodgeReaction.h"

#include <algorithm>

#include "engine/core/Type.h"
#include "engine/skeleton/Skeleton.h"
#include "game/framework/TimeController.h"
#include "game/framework/helpers/PlayablesHelper.h"
#include "game/player/CardUpgradeInfoBase.h"
#include "game/player/Inventory.h"
#include "game/player/PlayerControllerBase.h"
#include "game/player/PlayerMovementBoundsInfo.h"
#include "game/player/PlayerStats.h"

namespace KTV {

void describe(engine::Type<DodgeReaction>& type) {
  using T = DodgeReaction;
  type.field("cooldownOverrideCardUpgradeInfo", &T::cooldownOverrideCardUpgradeInfo_).required();
  type.field("unequipWeaponWhenAttacking", &T::unequipWeaponWhenAttacking_);
  type.field("frontAnimationKey", &T::frontAnimationKey_).required();
  type.field("backAnimationKey", &T::backAnimationKey_).required();
  type.field("moveOffset", &T::moveOffset_);
}
static engine::Registered<DodgeReaction> registered;

constexpr float NO_DIRECTION = 1e-10f;  // squared length

float DodgeReaction::Cooldown() const {
  return cooldownOverrideCardUpgradeInfo_->GetProperty(CardPropertyType::Cooldown).Value();
}

bool DodgeReaction::IsReady() const { return TimeController::GameTime() >= lastUsedTime_ + Cooldown(); }

float DodgeReaction::CurrentCooldownPercentage() const {
  const double passed = TimeController::GameTime() - lastUsedTime_;
  const float cooldown = Cooldown();
  return passed >= cooldown ? 1 : std::max(static_cast<float>(passed / cooldown), 0.0f);
}

void DodgeReaction::Reset() { lastUsedTime_ = NEVER; }

void DodgeReaction::UpdateDodgeReaction() {
  PlayerStats& player = *PlayerStats::Instance();
  if (!player.InputInformation().HasDodgeInput() || IsAttacking() || !IsReady()) return;
  player.Inventory()->ActivateDodge(unequipWeaponWhenAttacking_);
}

void DodgeReaction::StartDodging() {
  PlayerStats& stats = *PlayerStats::Instance();
  PlayerControllerBase& player = *stats.Player();
  isAttacking_ = true;
  lastUsedTime_ = TimeController::GameTime();
  player.SetCollidersEnabled(false);

  const engine::Vec2 move = stats.InputInformation().MoveDirection();
  const bool isFacingRight = player.IsFacingInDirection(CharacterFaceDirection::Right);
  const bool toRight = move.squaredLength() < NO_DIRECTION ? isFacingRight : move.x > 0;
  engine::TrackEntry& roll =
      PlayablesHelper::KTV_SetAnimationThenEmpty(*stats.SkeletonAnimation(), stats.GearAnimationLayer(),
                                                 toRight == isFacingRight ? frontAnimationKey_ : backAnimationKey_);
  attackTrackEntry_ = &roll;
  roll.complete.add(base::method<&DodgeReaction::StopDodging>(this));
  roll.end.add(base::method<&DodgeReaction::StopDodging>(this));

  // Between two who block the way the left one holds.
  const float x = player.Position().x;
  const float target =
      std::min(x + (toRight ? moveOffset_ : -moveOffset_), movementBoundsInfo_->GetOuterRightBlockingPositionX(x));
  engine::tweenX(player.object(), std::max(target, movementBoundsInfo_->GetOuterLeftBlockingPositionX(x)),
                 roll.animation().length());
}

void DodgeReaction::StopDodging(engine::TrackEntry& entry) {
  PlayerStats& stats = *PlayerStats::Instance();
  entry.complete.remove(base::method<&DodgeReaction::StopDodging>(this));
  entry.end.remove(base::method<&DodgeReaction::StopDodging>(this));
  if (!isAttacking_) return;
  stats.Player()->SetCollidersEnabled(true);
  isAttacking_ = false;
  stats.Inventory()->DeactivateGearOrUltimate(unequipWeaponWhenAttacking_);
}

}  // namespace KTV
