#pragma once

#include <vector>

#include "engine/core/Component.h"
#include "game/player/hits/IVFXOnActor.h"
#include "game/player/hits/VFXOrigin.h"

namespace KTV {

class Bullet;
class DamageSourceVFXReactions;
class IByPlayerChainHittable;
class MeleeHitDetectorPerHit;
class MeleeHitDetectorPerSecond;

// One effect that an object shows when it is hit. It stands below the object, enters itself in the object's table under
// the kinds of damage that it is for, and leaves the spawning to an origin below itself.
class VFXReaction : public engine::Component {
 public:
  using Vec2 = engine::Vec2;
  bool SpawnAtRandomPosition() const { return spawnAtRandomPosition_; }
  const std::vector<DamageType>& SupportedDamageTypes() const { return supportedDamageTypes_; }
  virtual void OnParticleSystemCreated(VFXReactionParticleSystem& particleSystem) { (void)particleSystem; }

  void onStart() override;

 protected:
  friend void describe(engine::Type<VFXReaction>& type);
  virtual void RegisterSelf(DamageSourceVFXReactions& table) = 0;
  bool CreateParticleSystem(IVFXReactionActor* actor, Vec2 position);  // by its first origin; false without any

 private:
  BurstVFXOrigin* vfxBurstOrigin_ = nullptr;
  SingleCycleVFXOrigin* vfxSingleCycleOrigin_ = nullptr;
  LoopedVFXOrigin* vfxLoopedOrigin_ = nullptr;
  DamageSourceVFXReactions* damageSourceVFX_ = nullptr;
  std::vector<DamageType> supportedDamageTypes_;
  bool spawnAtRandomPosition_ = false;
};
void describe(engine::Type<VFXReaction>& type);

// To a shot: the effect flies on with it.
class BulletVFXReaction : public VFXReaction {
 public:
  void OnBulletDamage(IVFXReactionActor& actor, IVFXOnActor* onActor, Bullet& bullet, Vec2 hitPosition,
                      Vec2 hitDirection);
  void OnParticleSystemCreated(VFXReactionParticleSystem& particleSystem) override;

 protected:
  void RegisterSelf(DamageSourceVFXReactions& table) override;

 private:
  friend void describe(engine::Type<BulletVFXReaction>& type);
  float vfxParticlesVelocityOnEnemy_ = 0.5f;
  Vec2 hitParticlesVelocityMultiplier_{1, 1};
  const Bullet* bullet_ = nullptr;  // while it is handled
  Vec2 velocity_;
};

class MeleeVFXReaction : public VFXReaction {
 public:
  void OnMeleeDamage(IVFXReactionActor& actor, IVFXOnActor* onActor, MeleeHitDetectorPerHit& detector,
                     Vec2 hitPosition);

 protected:
  void RegisterSelf(DamageSourceVFXReactions& table) override;

 private:
  friend void describe(engine::Type<MeleeVFXReaction>& type);
};

class ExplosionVFXReaction : public VFXReaction {
 public:
  void OnExplosion(IVFXReactionActor& actor, IVFXOnActor* onActor, Vec2 hitPosition, DamageType damageType);

 protected:
  void RegisterSelf(DamageSourceVFXReactions& table) override;

 private:
  friend void describe(engine::Type<ExplosionVFXReaction>& type);
};

// To what keeps hitting: told again in each frame.
class ContinuousVFXReaction : public VFXReaction {
 public:
  virtual void OnHitStarted(IByPlayerChainHittable& hittable, MeleeHitDetectorPerSecond& detector, Vec2 hitPosition) {}
  virtual void OnHitUpdate(IVFXReactionActor& actor, IVFXOnActor* onActor, MeleeHitDetectorPerSecond& detector,
                           Vec2 hitPosition, engine::Quat hitRotation, DamageType damageType);
  virtual void OnHitEnded(IByPlayerChainHittable& hittable, MeleeHitDetectorPerSecond& detector) {}

 protected:
  friend void describe(engine::Type<ContinuousVFXReaction>& type);
  void RegisterSelf(DamageSourceVFXReactions& table) override;
};
void describe(engine::Type<ContinuousVFXReaction>& type);

}  // namespace KTV
