#pragma once

#include "game/player/hits/DamageSourceVFXReactions.h"

namespace KTV {

class CurrentBodyPartHealth;
class EnemyBodyPart;

// Tints the hit enemy and wounds the part that was hit.
class VFXOnActorEnemyController : public IVFXOnActor {
 public:
  void Set(KTV::EnemyBodyPart& enemyBodyPart, const CurrentBodyPartHealth& bodyPartHealth);  // for one hit
  KTV::EnemyBodyPart* EnemyBodyPart() const { return enemyBodyPart_; }
  const CurrentBodyPartHealth* BodyPartHealth() const { return bodyPartHealth_; }
  void Apply(IVFXReactionActor& actor, DamageType damageType, engine::Vec2 particleVelocity) override;
  void Discard() override;

 private:
  KTV::EnemyBodyPart* enemyBodyPart_ = nullptr;
  const CurrentBodyPartHealth* bodyPartHealth_ = nullptr;
};

// The table of an enemy. Its four own operations take the part of the body that was hit, and what is left of it.
class EnemyDamageSourceVFXReactions : public DamageSourceVFXReactions {
 public:
  using DamageSourceVFXReactions::OnBulletDamage;
  using DamageSourceVFXReactions::OnContinuousHitUpdate;
  using DamageSourceVFXReactions::OnExplosion;
  using DamageSourceVFXReactions::OnMeleeDamage;
  void OnBulletDamage(EnemyBodyPart& enemyBodyPart, const CurrentBodyPartHealth& bodyPartHealth, Bullet& bullet,
                      Vec2 hitPosition, Vec2 hitDirection);
  void OnMeleeDamage(EnemyBodyPart& enemyBodyPart, const CurrentBodyPartHealth& bodyPartHealth,
                     MeleeHitDetectorPerHit& detector, Vec2 hitPosition, DamageType damageType);
  void OnExplosion(EnemyBodyPart& enemyBodyPart, const CurrentBodyPartHealth& bodyPartHealth, Vec2 hitPosition,
                   DamageType damageType);
  void OnContinuousHitUpdate(EnemyBodyPart& enemyBodyPart, const CurrentBodyPartHealth& bodyPartHealth,
                             MeleeHitDetectorPerSecond& detector, Vec2 hitPosition, Quat hitRotation,
                             DamageType damageType);
  IVFXOnActor* GetVFXOnActorObject() override { return &vfxOnEnemy_; }

 private:
  friend void describe(engine::Type<EnemyDamageSourceVFXReactions>& type);
  VFXOnActorEnemyController vfxOnEnemy_;
};

}  // namespace KTV
