/*
 * Turns and moves enemies, and sets what else may move or block. KeepConstantDistanceCommand works
 * over time: it records a distance in ExecuteInternal, applies it in OnUpdate and drops it in
 * Dispose. The other commands act once in ExecuteInternal and keep nothing per enemy. Facing is
 * read and changed on the visual component, while position and rotation are set on the enemy's
 * object. The commands that need a target leave the enemy where it is when there is none.
 */
#include "game/enemies/commands/MovementCommands.h"

#include "base/Random.h"
#include "engine/core/Type.h"
#include "engine/skeleton/RootMotion.h"
#include "game/enemies/EnemyController.h"
#include "game/enemies/looks/EnemyVisualComponent.h"
#include "game/framework/helpers/PlayablesHelper.h"
#include "game/player/IFriendly.h"
#include "game/player/PlayerMovementBoundsInfo.h"

namespace KTV {

void describe(engine::Type<KeepConstantDistanceCommand>& type) { type.base<EnemyCommand>(); }
static engine::Registered<KeepConstantDistanceCommand> registeredKeepConstantDistance;

void describe(engine::Type<LookAtFriendlyCommand>& type) {
  type.base<EnemyCommand>();
  type.field("playerTargetPosition", &LookAtFriendlyCommand::playerTargetPosition_);
  type.field("rotateAroundBoneName", &LookAtFriendlyCommand::rotateAroundBoneName_);
  type.field("additionalOffset", &LookAtFriendlyCommand::additionalOffset_);
}
static engine::Registered<LookAtFriendlyCommand> registeredLookAtFriendly;

void describe(engine::Type<FlipCommand>& type) { type.base<EnemyCommand>(); }
static engine::Registered<FlipCommand> registeredFlip;

void describe(engine::Type<RotateCommand>& type) {
  type.base<EnemyCommand>();
  type.field("characterFaceDirection", &RotateCommand::characterFaceDirection_);
  type.field("rotation", &RotateCommand::rotation_);
}
static engine::Registered<RotateCommand> registeredRotate;

void describe(engine::Type<ActivateKnockbackCommand>& type) {
  type.base<EnemyCommand>();
  type.field("activateKnockbackOnY", &ActivateKnockbackCommand::activateKnockbackOnY_);
}
static engine::Registered<ActivateKnockbackCommand> registeredActivateKnockback;

void describe(engine::Type<SetRootMotionCoefCommand>& type) {
  type.base<EnemyCommand>();
  type.field("animationTrackId", &SetRootMotionCoefCommand::animationTrackId_);
  type.field("rootMotionFrom", &SetRootMotionCoefCommand::rootMotionFrom_);
  type.field("rootMotionTo", &SetRootMotionCoefCommand::rootMotionTo_);
}
static engine::Registered<SetRootMotionCoefCommand> registeredSetRootMotionCoef;

void describe(engine::Type<RegisterTransformActionCommand>& type) {
  type.base<EnemyCommand>();
  type.field("registerTransform", &RegisterTransformActionCommand::registerTransform_);
  type.field("range", &RegisterTransformActionCommand::range_);
}
static engine::Registered<RegisterTransformActionCommand> registeredRegisterTransformAction;

void describe(engine::Type<CanUpdateFriendlyCommand>& type) {
  type.base<EnemyCommand>();
  type.field("canUpdateFriendly", &CanUpdateFriendlyCommand::canUpdateFriendly_);
}
static engine::Registered<CanUpdateFriendlyCommand> registeredCanUpdateFriendly;

void KeepConstantDistanceCommand::ExecuteInternal(EnemyController* enemy) {
  const IFriendly* target = enemy->CurrentFriendlyTarget();
  // The distance is signed, which keeps the enemy on its side of the target: an enemy at 7 with
  // its target at 10 stores -3, and follows to 17 when the target reaches 20. Without a target
  // nothing is stored, and OnUpdate then moves nothing.
  if (target) distanceByEnemy_[enemy] = enemy->object().worldPosition().x - target->Position().x;
}

bool KeepConstantDistanceCommand::OnUpdate(EnemyController* enemy, float) {
  const float* distance = distanceByEnemy_.find(enemy);
  const IFriendly* target = enemy->CurrentFriendlyTarget();
  // If the target is missing for a while, the enemy stays put but the distance is kept, and
  // applies again to whichever target comes next.
  if (distance && target) {
    const engine::Vec3 own = enemy->object().worldPosition();
    enemy->object().setWorldPosition({target->Position().x + *distance, own.y, own.z});
  }
  // Does not end by itself, even without a target; something else has to dispose of the command.
  return !IsInstantaneous(enemy);
}

void KeepConstantDistanceCommand::Dispose(EnemyController* enemy) {
  // A distance left behind would be applied in a later run that starts without a target.
  distanceByEnemy_.erase(enemy);
  EnemyCommand::Dispose(enemy);
}

void LookAtFriendlyCommand::ExecuteInternal(EnemyController* enemy) {
  const IFriendly* target = enemy->CurrentFriendlyTarget();
  if (!target) return;
  EnemyVisualComponent& figure = *enemy->VisualComponent();
  // Remembered because LookAt may or may not turn the figure, and only a real turn calls for the
  // step to the side.
  const bool wasFlipped = figure.FlipX();
  const engine::Bone bone =
      rotateAroundBoneName_.empty() ? engine::Bone() : figure.SkeletonAnimation()->bone(rotateAroundBoneName_);
  engine::Vec3 place = enemy->object().worldPosition();
  const float away = bone ? bone.worldPosition().x - place.x : 0;  // before it turns
  figure.LookAt(Utils::GetFriendlyTargetPosition(*target, playerTargetPosition_));
  if (!bone || figure.FlipX() == wasFlipped) return;
  // Steps past the spot where the bone was, by the additional offset. From x 10 with the bone at
  // 12 and an offset of 1, the enemy lands at 13; with the bone at 8 it lands at 7. A bone exactly
  // above the enemy counts as being to the right.
  place.x += away >= 0 ? away + additionalOffset_ : away - additionalOffset_;
  enemy->object().setWorldPosition(place);
}

void FlipCommand::ExecuteInternal(EnemyController* enemy) {
  // Works from the present facing, so a second run undoes the first.
  enemy->VisualComponent()->SetFlipX(!enemy->VisualComponent()->FlipX());
}

void RotateCommand::ExecuteInternal(EnemyController* enemy) {
  const float forward = enemy->VisualComponent()->GetForwardVector().x;
  // A forward x of exactly 0 matches neither direction and takes the negated rotation.
  const bool isAlong = characterFaceDirection_ == CharacterFaceDirection::Right ? forward > 0 : forward < 0;
  // Sets the rotation instead of adding to it, so repeated runs with the same facing do not add
  // up. With 30 degrees about one axis, an enemy facing the given way gets 30 and one facing
  // against it gets -30.
  enemy->object().setWorldRotation(engine::Quat::euler(isAlong ? rotation_ : -rotation_));
}

void ActivateKnockbackCommand::ExecuteInternal(EnemyController* enemy) {
  enemy->VisualComponent()->SetApplyKnockbackOnY(activateKnockbackOnY_);
}

void SetRootMotionCoefCommand::ExecuteInternal(EnemyController* enemy) {
  engine::RootMotion* motion = enemy->VisualComponent()->SkeletonRootMotion();
  if (!motion) return;
  // The two axes are drawn separately, so they vary independently. Both draws come from the shared
  // generator, x first; swapping them would change which number each axis gets.
  const float x = base::sharedRandom().range(rootMotionFrom_.x, rootMotionTo_.x);
  motion->setMultiplier(animationTrackId_, {x, base::sharedRandom().range(rootMotionFrom_.y, rootMotionTo_.y)});
}

void RegisterTransformActionCommand::ExecuteInternal(EnemyController* enemy) {
  // Registration outlasts this command, which has no Dispose of its own to take it back. A second
  // command with the flag off does that, and it ignores the range.
  if (registerTransform_) {
    playerMovementBoundsInfo_->RegisterTransform(enemy->object(), range_);
  } else {
    playerMovementBoundsInfo_->DeregisterTransform(enemy->object());
  }
}

void CanUpdateFriendlyCommand::ExecuteInternal(EnemyController* enemy) {
  enemy->SetCanUpdateFriendly(canUpdateFriendly_);
}

}  // namespace KTV
