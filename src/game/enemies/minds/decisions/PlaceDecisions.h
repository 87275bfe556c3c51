#pragma once

#include "engine/core/Math.h"
#include "engine/core/Only.h"
#include "game/enemies/minds/EnemyDecision.h"
#include "game/framework/helpers/Utils.h"

namespace KTV {

// Conditions of where the enemy stands.

enum class CameraCheckConstraint { InsideBounds = 0, InsideForwardEdge = 1, OutsideForwardEdge = 2 };
void describe(engine::Enum<CameraCheckConstraint>& names);

// Whether it is in view, or has not yet passed the edge of the view before it.
class CameraBoundsDecision : public EnemyOwnDecision {
  friend void describe(engine::Type<CameraBoundsDecision>& type);
  bool Holds(EnemyController& enemy) override;
  engine::Only<CameraStatistics> cameraStatistics_;
  CameraCheckConstraint checkConstraint_ = CameraCheckConstraint::InsideBounds;
  float allowedOffset_ = 0;  // that far outside counts as inside
};

enum class EnvironmentEndDecisionType { Left = 0, Right = 1, CenterForward = 2 };
void describe(engine::Enum<EnvironmentEndDecisionType>& names);

// Whether it nears an end of the level, or its middle.
class IsCloseToEnvironmentEnd : public EnemyOwnDecision {
  friend void describe(engine::Type<IsCloseToEnvironmentEnd>& type);
  bool Holds(EnemyController& enemy) override;
  EnvironmentEndDecisionType checkType_ = EnvironmentEndDecisionType::Left;
  float targetDistanceToEnd_ = 1;
  engine::Only<PlayerMovementBoundsInfo> playerMovementBoundsInfo_;
};

// Whether what it attacks is near. Each enemy draws its own range once and keeps it while it is in play, so use the
// same decision for coming and for going.
class IsFriendlyInRangeDecision : public EnemyOwnDecision {
  friend void describe(engine::Type<IsFriendlyInRangeDecision>& type);
  bool Holds(EnemyController& enemy) override;
  // On one axis, and for the distance as a whole; `off` leads from the enemy to its target.
  bool Check(float range, float off, bool enemyPositionShouldBeHigherOnAxis, bool checkOnlyForward) const;
  bool CheckMagnitude(float targetRange, engine::Vec3 off, bool enemyPositionShouldBeHigherOnAxis,
                      bool checkOnlyForward) const;
  engine::Vec2 rangeOf(EnemyController& enemy) const;

  bool checkVectorMagnitude_ = false;  // the distance as a whole, not for each axis; only x counts of the ranges
  PlayerTargetPosition playerRangePosition_ = PlayerTargetPosition::PlayerCenterGroundWithCompensation;
  bool checkOnlyForwardX_ = false, checkOnlyForwardY_ = false;
  bool checkBehindBack_ = false;
  engine::Vec2 rangeToPlayerFrom_, rangeToPlayerTo_;  // a negative y: any height
};

}  // namespace KTV
