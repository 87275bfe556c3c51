#pragma once

#include "engine/core/Math.h"
#include "engine/core/Only.h"
#include "game/enemies/minds/ByEnemy.h"
#include "game/enemies/minds/EnemyCommand.h"
#include "game/framework/helpers/Utils.h"

namespace KTV {

// How an enemy turns, and what may move it.

// Goes wherever its target goes.
class KeepConstantDistanceCommand : public EnemyCommand {
 public:
  void ExecuteInternal(EnemyController* enemy) override;
  bool OnUpdate(EnemyController* enemy, float deltaTime) override;
  void Dispose(EnemyController* enemy) override;

 private:
  ByEnemy<float> distanceByEnemy_;
};

// Faces its target; with a bone it steps over to the other side of that bone when it turns.
class LookAtFriendlyCommand : public EnemyCommand {
 public:
  void ExecuteInternal(EnemyController* enemy) override;

 private:
  friend void describe(engine::Type<LookAtFriendlyCommand>& type);
  PlayerTargetPosition playerTargetPosition_ = PlayerTargetPosition::PlayerCenterGround;
  std::string rotateAroundBoneName_;
  float additionalOffset_ = 1;
};

class FlipCommand : public EnemyCommand {
 public:
  void ExecuteInternal(EnemyController* enemy) override;
};

// Turns it in space; the other way round when it faces against the given direction.
class RotateCommand : public EnemyCommand {
 public:
  void ExecuteInternal(EnemyController* enemy) override;

 private:
  friend void describe(engine::Type<RotateCommand>& type);
  CharacterFaceDirection characterFaceDirection_ = CharacterFaceDirection::Left;
  engine::Vec3 rotation_;  // degrees
};

class ActivateKnockbackCommand : public EnemyCommand {
 public:
  void ExecuteInternal(EnemyController* enemy) override;

 private:
  friend void describe(engine::Type<ActivateKnockbackCommand>& type);
  bool activateKnockbackOnY_ = false;
};

// How much of an animation's travel moves it, drawn by chance.
class SetRootMotionCoefCommand : public EnemyCommand {
 public:
  void ExecuteInternal(EnemyController* enemy) override;

 private:
  friend void describe(engine::Type<SetRootMotionCoefCommand>& type);
  int animationTrackId_ = 0;
  engine::Vec2 rootMotionFrom_, rootMotionTo_;
};

// Whether the player can walk past it.
class RegisterTransformActionCommand : public EnemyCommand {
 public:
  void ExecuteInternal(EnemyController* enemy) override;

 private:
  friend void describe(engine::Type<RegisterTransformActionCommand>& type);
  engine::Only<PlayerMovementBoundsInfo> playerMovementBoundsInfo_;
  bool registerTransform_ = false;
  float range_ = 2.5f;  // how near the player can come
};

// Whether it looks for the nearest target in each frame.
class CanUpdateFriendlyCommand : public EnemyCommand {
 public:
  void ExecuteInternal(EnemyController* enemy) override;

 private:
  friend void describe(engine::Type<CanUpdateFriendlyCommand>& type);
  bool canUpdateFriendly_ = false;
};

}  // namespace KTV
