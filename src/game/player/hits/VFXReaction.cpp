/*
 * Turns a hit into particles and, if there is one, an effect on the actor itself. At its start
 * each reaction enters itself in the table for its kind of hit. Its handler then asks an origin to
 * spawn, and the origin calls back with each new effect before it returns. The bullet reaction
 * uses this callback to give the effect the shot's velocity, emission and scale.
 */
#include "game/player/hits/VFXReaction.h"

#include "engine/core/Type.h"
#include "game/framework/pools/PoolableBurstParticleSystem.h"
#include "game/player/hits/DamageSourceVFXReactions.h"
#include "game/player/shots/Bullet.h"

namespace KTV {

void describe(engine::Type<VFXReaction>& type) {
  // None of the three origins is required; CreateParticleSystem works with whichever is found.
  type.field("vfxBurstOrigin", &VFXReaction::vfxBurstOrigin_).fromChildren();
  type.field("vfxSingleCycleOrigin", &VFXReaction::vfxSingleCycleOrigin_).fromChildren();
  type.field("vfxLoopedOrigin", &VFXReaction::vfxLoopedOrigin_).fromChildren();
  type.field("damageSourceVFX", &VFXReaction::damageSourceVFX_).fromParents().required();
  type.field("supportedDamageTypes", &VFXReaction::supportedDamageTypes_);
  type.field("spawnAtRandomPosition", &VFXReaction::spawnAtRandomPosition_);
}
void describe(engine::Type<BulletVFXReaction>& type) {
  type.base<VFXReaction>();
  type.field("vfxParticlesVelocityOnEnemy", &BulletVFXReaction::vfxParticlesVelocityOnEnemy_);
  type.field("hitParticlesVelocityMultiplier", &BulletVFXReaction::hitParticlesVelocityMultiplier_);
}
void describe(engine::Type<MeleeVFXReaction>& type) { type.base<VFXReaction>(); }
void describe(engine::Type<ExplosionVFXReaction>& type) { type.base<VFXReaction>(); }
void describe(engine::Type<ContinuousVFXReaction>& type) { type.base<VFXReaction>(); }
static engine::Registered<BulletVFXReaction> registeredBullet;
static engine::Registered<MeleeVFXReaction> registeredMelee;
static engine::Registered<ExplosionVFXReaction> registeredExplosion;
static engine::Registered<ContinuousVFXReaction> registeredContinuous;

// RegisterSelf is virtual, so the derived class chooses the kind of entry. The table is used
// without a check because its field is marked as required.
void VFXReaction::onStart() { RegisterSelf(*damageSourceVFX_); }

bool VFXReaction::CreateParticleSystem(IVFXReactionActor* actor, Vec2 position) {
  // Only the first origin present is used. If there are a burst and a looped one, the looped one
  // isn't asked even when the burst refuses because of its interval.
  VFXOrigin* origin = vfxBurstOrigin_;
  if (!origin) origin = vfxSingleCycleOrigin_;
  if (!origin) origin = vfxLoopedOrigin_;
  return origin && origin->CreateParticleSystem(*this, actor, position);
}

void BulletVFXReaction::RegisterSelf(DamageSourceVFXReactions& table) { table.RegisterBulletReaction(*this); }
void MeleeVFXReaction::RegisterSelf(DamageSourceVFXReactions& table) { table.RegisterMeleeReaction(*this); }
void ExplosionVFXReaction::RegisterSelf(DamageSourceVFXReactions& table) { table.RegisterExplosionReaction(*this); }
void ContinuousVFXReaction::RegisterSelf(DamageSourceVFXReactions& table) { table.RegisterContinuousReaction(*this); }

void BulletVFXReaction::OnBulletDamage(IVFXReactionActor& actor, IVFXOnActor* onActor, Bullet& bullet, Vec2 hitPosition,
                                       Vec2 hitDirection) {
  // Both members have to be set before the spawn, since OnParticleSystemCreated reads them while
  // CreateParticleSystem is still running.
  bullet_ = &bullet;
  // Multiplied by component: direction (1, 0), a velocity of 10 and a multiplier of (0.5, 1) give
  // (5, 0).
  velocity_ = hitDirection * bullet.ParticleVelocity() * hitParticlesVelocityMultiplier_;
  const bool hasSpawned = CreateParticleSystem(&actor, hitPosition);
  // Cleared at once, so that no pointer to the bullet outlasts this call.
  bullet_ = nullptr;
  // Skipped when the origin refused, so its interval limits the effect on the actor as well. By
  // default the actor gets half the velocity, (2.5, 0) for particles at (5, 0).
  if (hasSpawned && onActor) onActor->Apply(actor, bullet.GetDamageType(), velocity_ * vfxParticlesVelocityOnEnemy_);
}

void BulletVFXReaction::OnParticleSystemCreated(VFXReactionParticleSystem& particleSystem) {
  PoolableBurstParticleSystem* burst = particleSystem.PoolableBurstParticleSystem();
  // Effects other than bursts stay as they were spawned, and so does one that is created while no
  // bullet is being handled.
  if (!burst || !bullet_) return;
  burst->UpdateVelocity(velocity_);
  burst->UpdateBurstEmission(bullet_->ParticleEmissionMultiplier());
  burst->object().setScale(bullet_->ParticleScale());
}

void MeleeVFXReaction::OnMeleeDamage(IVFXReactionActor& actor, IVFXOnActor* onActor, MeleeHitDetectorPerHit&,
                                     Vec2 hitPosition) {
  if (CreateParticleSystem(&actor, hitPosition) && onActor) onActor->Apply(actor, DamageType::Physical, {});
}

void ExplosionVFXReaction::OnExplosion(IVFXReactionActor& actor, IVFXOnActor* onActor, Vec2 hitPosition,
                                       DamageType damageType) {
  // The spawn stands first in the condition, so the particles appear even when there is no
  // onActor.
  if (CreateParticleSystem(&actor, hitPosition) && onActor) onActor->Apply(actor, damageType, {});
}

void ContinuousVFXReaction::OnHitUpdate(IVFXReactionActor& actor, IVFXOnActor* onActor, MeleeHitDetectorPerSecond&,
                                        Vec2 hitPosition, engine::Quat, DamageType damageType) {
  // The result is ignored, unlike in the other reactions: the origin's interval thins out the
  // particles, while the effect on the actor is applied at every update.
  CreateParticleSystem(&actor, hitPosition);
  if (onActor) onActor->Apply(actor, damageType, {});
}

}  // namespace KTV
