#pragma once

#include "game/player/shots/CircleCastExplosion.h"

namespace KTV {

class PoolableLoopedParticleSystem;

// A blast that sends something flying to each enemy and strikes him when it arrives.
class AnimatedCircleCastExplosion : public CircleCastExplosion {
 public:
  void OnSpawn() override;
  void OnDespawn() override;

 private:
  friend void describe(engine::Type<AnimatedCircleCastExplosion>& type);
  // All that was touched of one owner. The first one says where he is struck.
  struct Target {
    const engine::Object* owner = nullptr;
    std::vector<base::Ref<IByPlayerExplodable>> explodables;
    base::Ref<engine::Collider> collider;
    engine::Vec2 hitPosition, hitDirection;
    DamageType damageType = DamageType::Fire;
  };
  void ExplodeExplodable(engine::Collider& collider, IByPlayerExplodable& explodable, engine::Vec2 hitPosition,
                         engine::Vec2 hitDirection, DamageType damageType) override;
  void OnAreaEffectApplied() override;
  void deliver(size_t target);
  void despawn();

  float hitParticleSystemSpeed_ = 35;
  float hitParticleSystemScale_ = 1;
  PoolableLoopedParticleSystem* hitParticleSystemPrefab_ = nullptr;
  std::vector<Target> targets_;
  engine::RoutineHandle despawnRoutine_;
};

}  // namespace KTV
