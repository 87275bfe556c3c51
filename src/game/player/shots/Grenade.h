/*
 * Declares a pooled projectile that does its harm through a separate area effect. Its settings
 * come from content, and the rest is state of one use that OnSpawn sets up and OnDespawn winds
 * down. Derived classes can change how it explodes, when a contact counts and how its two routines
 * run.
 */
#pragma once

#include "game/player/shots/BulletBase.h"
#include "game/player/shots/FollowingEffects.h"

namespace engine {
class Body;
}

namespace KTV {

class AreaEffectBase;
class PoolableBurstParticleSystem;

// Is thrown, bounces, and goes off with its fuse or when it touches something with enemies in reach.
class Grenade : public BulletBase {
 public:
  float MaxRange() const override { return DEFAULT_MAX_RANGE; }
  // The plain force, without the multiplier that OnSpawn applies.
  float AverageSpeed() const override { return force_; }
  float Lifetime() const override { return lifetime_; }

  void OnSpawn() override;
  void OnDespawn() override;
  void onContact(const engine::Contact& contact) override;
  void onTriggerEnter(engine::Collider& other) override;

 protected:
  friend void describe(engine::Type<Grenade>& type);
  const BulletBase* DamageTemplate() const override;
  virtual void Explode();
  virtual bool HasEnemyInRange();
  virtual engine::Routine ExplodeDelayedCoroutine();
  virtual engine::Routine HideGfxForDurationCoroutine();

 private:
  float force_ = 25;
  float torque_ = 1;
  // The fuse, counted from the spawn; a contact can cut it short.
  float lifetime_ = 3;
  bool hideGfxForDuration_ = true;
  AreaEffectBase* areaEffectPrefab_ = nullptr;
  PoolableBurstParticleSystem* explodeParticleSystemPrefab_ = nullptr;
  FollowingEffects followParticleSystems_;
  engine::Body* grenadeRigidbody_ = nullptr;
  bool hasExploded_ = false;
  engine::RoutineHandle explodeDelayedCoroutine_, hideGfxForDurationCoroutine_;
};

}  // namespace KTV
