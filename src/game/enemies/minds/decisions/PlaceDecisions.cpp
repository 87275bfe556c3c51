#include "game/enemies/minds/decisions/PlaceDecisions.h"

#include "base/Random.h"
#include "engine/core/EnumNames.h"
#include "engine/core/Type.h"
#include "game/enemies/EnemyController.h"
#include "game/enemies/looks/EnemyVisualComponent.h"
#include "game/enemies/minds/EnemyRandomRegister.h"
#include "game/framework/camera/CameraStatistics.h"
#include "game/player/IFriendly.h"
#include "game/player/PlayerMovementBoundsInfo.h"

namespace KTV {

void describe(engine::Enum<CameraCheckConstraint>& names) { engine::nameAsInCode(names); }
void describe(engine::Enum<EnvironmentEndDecisionType>& names) { engine::nameAsInCode(names); }
void describe(engine::Type<CameraBoundsDecision>& type) {
  type.field("checkConstraint", &CameraBoundsDecision::checkConstraint_).required();
  type.field("allowedOffset", &CameraBoundsDecision::allowedOffset_);
}
void describe(engine::Type<IsCloseToEnvironmentEnd>& type) {
  type.field("checkType", &IsCloseToEnvironmentEnd::checkType_).required();
  type.field("targetDistanceToEnd", &IsCloseToEnvironmentEnd::targetDistanceToEnd_);
}
void describe(engine::Type<IsFriendlyInRangeDecision>& type) {
  using T = IsFriendlyInRangeDecision;
  type.field("checkVectorMagnitude", &T::checkVectorMagnitude_);
  type.field("playerRangePosition", &T::playerRangePosition_);
  type.field("checkOnlyForwardX", &T::checkOnlyForwardX_);
  type.field("checkOnlyForwardY", &T::checkOnlyForwardY_);
  type.field("checkBehindBack", &T::checkBehindBack_);
  type.field("rangeToPlayerFrom", &T::rangeToPlayerFrom_).required();
  type.field("rangeToPlayerTo", &T::rangeToPlayerTo_).required();
}
static engine::Registered<CameraBoundsDecision> registeredCamera;
static engine::Registered<IsCloseToEnvironmentEnd> registeredEnd;
static engine::Registered<IsFriendlyInRangeDecision> registeredRange;

static float xOf(const EnemyController& enemy) { return enemy.object().worldPosition().x; }
static float forwardOf(const EnemyController& enemy) { return enemy.VisualComponent()->GetForwardVector().x; }

bool CameraBoundsDecision::Holds(EnemyController& enemy) {
  const float x = xOf(enemy);
  const bool isInsideLeft = x + allowedOffset_ > cameraStatistics_->LeftBoundX();
  const bool isInsideRight = x - allowedOffset_ < cameraStatistics_->RightBoundX();
  const bool isInsideForward = forwardOf(enemy) > 0 ? isInsideRight : isInsideLeft;
  switch (checkConstraint_) {
    case CameraCheckConstraint::InsideBounds:
      return isInsideLeft && isInsideRight;
    case CameraCheckConstraint::InsideForwardEdge:
      return isInsideForward;
    case CameraCheckConstraint::OutsideForwardEdge:
      return !isInsideForward;
  }
  return false;
}

bool IsCloseToEnvironmentEnd::Holds(EnemyController& enemy) {
  const PlayerMovementBoundsInfo& bounds = *playerMovementBoundsInfo_;
  switch (checkType_) {
    case EnvironmentEndDecisionType::Left:
      return bounds.GetDistanceToLeftEnvironmentEndPositionX(xOf(enemy)) <= targetDistanceToEnd_;
    case EnvironmentEndDecisionType::Right:
      return bounds.GetDistanceToRightEnvironmentEndPositionX(xOf(enemy)) <= targetDistanceToEnd_;
    case EnvironmentEndDecisionType::CenterForward: {
      const float toCentre = bounds.GetDistanceToEnvironmentCenterPositionX(xOf(enemy));
      return forwardOf(enemy) > 0 ? toCentre <= targetDistanceToEnd_ : toCentre >= targetDistanceToEnd_;
    }
  }
  return false;
}

engine::Vec2 IsFriendlyInRangeDecision::rangeOf(EnemyController& enemy) const {
  EnemyRandomRegister* known = enemy.EnemyRandomRegister();
  engine::Vec2 range = known ? known->GetDecisionVector(enemy, *this) : engine::Vec2{-1, -1};
  if (range.x >= 0) return range;
  range.x = base::sharedRandom().range(rangeToPlayerFrom_.x, rangeToPlayerTo_.x);
  range.y = base::sharedRandom().range(rangeToPlayerFrom_.y, rangeToPlayerTo_.y);
  if (checkVectorMagnitude_) range.x *= range.x;
  if (known) known->RegisterDecisionVector(enemy, *this, range);
  return range;
}

bool IsFriendlyInRangeDecision::Holds(EnemyController& enemy) {
  const engine::Vec2 range = rangeOf(enemy);
  const IFriendly* target = enemy.CurrentFriendlyTarget();
  if (!target) return false;
  const engine::Vec3 off =
      Utils::GetFriendlyTargetPosition(*target, playerRangePosition_) - enemy.object().worldPosition();
  const bool facesLeft = forwardOf(enemy) < 0;
  if (checkVectorMagnitude_) return CheckMagnitude(range.x, off, facesLeft, checkOnlyForwardX_);
  return Check(range.x, off.x, facesLeft, checkOnlyForwardX_) &&
         (range.y < 0 || Check(range.y, off.y, true, checkOnlyForwardY_));
}

bool IsFriendlyInRangeDecision::Check(float range, float off, bool enemyPositionShouldBeHigherOnAxis,
                                      bool checkOnlyForward) const {
  if (!checkOnlyForward && !checkBehindBack_) return std::abs(off) < range;
  const float ahead = enemyPositionShouldBeHigherOnAxis != checkBehindBack_ ? -off : off;
  return ahead > 0 && ahead < range;
}

bool IsFriendlyInRangeDecision::CheckMagnitude(float targetRange, engine::Vec3 off,
                                               bool enemyPositionShouldBeHigherOnAxis, bool checkOnlyForward) const {
  if (off.x * off.x + off.y * off.y + off.z * off.z >= targetRange) return false;
  if (!checkOnlyForward && !checkBehindBack_) return true;
  return (off.x < 0) == (enemyPositionShouldBeHigherOnAxis != checkBehindBack_);
}

}  // namespace KTV
