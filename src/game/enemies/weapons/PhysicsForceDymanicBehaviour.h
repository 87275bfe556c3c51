#pragma once

#include "engine/core/Math.h"
#include "game/enemies/weapons/EnemyWeaponDynamicBehaviour.h"

namespace KTV {

// Throws a weapon: by one push, whose direction is the first of these that is wanted: along a bone of the owner, along
// the owner, at the target's head, or a fixed one. Without an owner only the last is left.
class PhysicsForceDymanicBehaviour : public EnemyWeaponDynamicBehaviour {
 public:
  void Initialize(EnemyWeaponController& weapon) override;
  bool OnUpdate(EnemyWeaponController& weapon) override;
  void Release(EnemyWeaponController& weapon) override;

 private:
  friend void describe(engine::Type<PhysicsForceDymanicBehaviour>& type);
  engine::Vec2 force(const EnemyWeaponController& weapon) const;

  float mass_ = 1;
  float linearDrag_ = 0, angularDrag_ = 0;
  float gravityScale_ = 1;
  bool orientTowardsMovement_ = false;  // its lower end leads
  float spin_ = 0;                      // degrees a second, end over end the way it flies
  bool useEnemyDirectionVector_ = false;
  std::string boneDirectionVector_;
  float enemyDirectionVectorMultiplierFrom_ = 1, enemyDirectionVectorMultiplierTo_ = 1;
  engine::Vec2 minFireForce_, maxFireForce_;  // the fixed one lies between these; forwards, unless allowed otherwise
  bool allowForceOppositeDirection_ = false;
  bool useVectorToPlayer_ = false;        // the farther the target, the harder
  std::string vectorToPlayerOriginBone_;  // of the owner
  float vectorToPlayerMultiplierFrom_ = 1, vectorToPlayerMultiplierTo_ = 1;
};

// Leaves a weapon standing where it is, or on the ground below.
class StaticDynamicBehaviour : public EnemyWeaponDynamicBehaviour {
 public:
  void Initialize(EnemyWeaponController& weapon) override;
  bool OnUpdate(EnemyWeaponController& weapon) override { return false; }

 private:
  friend void describe(engine::Type<StaticDynamicBehaviour>& type);
  bool placeOnGround_ = false;
};

}  // namespace KTV
