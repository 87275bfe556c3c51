#pragma once

#include "engine/tween/Tween.h"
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
  // What was touched of one owner, and what flies to it. All are struck where the first one was touched.
  struct Flight {
    const engine::Object* owner;
    std::vector<base::Ref<IByPlayerExplodable>> explodables;
    base::Ref<engine::Collider> collider;  // with which the first one was met last
    engine::LifeRef<PoolableLoopedParticleSystem> effect;
  };
  void ExplodeExplodable(engine::Collider& collider, IByPlayerExplodable& explodable, engine::Vec2 hitPosition,
                         engine::Vec2 hitDirection, DamageType damageType) override;
  void OnAreaEffectApplied() override;
  void arrive(size_t flight, engine::Vec2 hitPosition, engine::Vec2 hitDirection, DamageType damageType);
  void despawn();

  float hitParticleSystemSpeed_ = 35;
  float hitParticleSystemScale_ = 1;
  PoolableLoopedParticleSystem* hitParticleSystemPrefab_ = nullptr;
  std::vector<Flight> flights_;
};

}  // namespace KTV
