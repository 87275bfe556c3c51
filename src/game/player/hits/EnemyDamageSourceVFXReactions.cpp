/*
 * Tells the enemy's own visual effect which body part a hit belongs to while the general table
 * handles that hit. Each of the four overloads fills vfxOnEnemy_, calls the inherited overload
 * with the part as a plain actor, and empties vfxOnEnemy_ again. Between those steps
 * GetVFXOnActorObject() leads to an object whose Apply() passes part and health on to the enemy's
 * controller.
 */
#include "game/player/hits/EnemyDamageSourceVFXReactions.h"

#include "engine/core/Type.h"
#include "game/enemies/EnemyController.h"
#include "game/levels/EnemyBodyPart.h"
#include "game/player/shots/Bullet.h"

namespace KTV {

void describe(engine::Type<EnemyDamageSourceVFXReactions>& type) { type.base<DamageSourceVFXReactions>(); }
static engine::Registered<EnemyDamageSourceVFXReactions> registered;

void VFXOnActorEnemyController::Set(KTV::EnemyBodyPart& enemyBodyPart, const CurrentBodyPartHealth& bodyPartHealth) {
  // Only the addresses are kept, so both arguments have to live until Discard().
  enemyBodyPart_ = &enemyBodyPart;
  bodyPartHealth_ = &bodyPartHealth;
}

void VFXOnActorEnemyController::Apply(IVFXReactionActor&, DamageType damageType, engine::Vec2 particleVelocity) {
  // Outside a hit there is no part and nothing happens. Set() and Discard() change both pointers
  // together, so this one test covers the health as well.
  if (!enemyBodyPart_) return;
  enemyBodyPart_->EnemyController()->ApplyVFXOnHit(*enemyBodyPart_, *bodyPartHealth_, damageType, particleVelocity);
}

void VFXOnActorEnemyController::Discard() {
  // A later Apply() must not reach a part or a health record from a hit that is over.
  enemyBodyPart_ = nullptr;
  bodyPartHealth_ = nullptr;
}

void EnemyDamageSourceVFXReactions::OnBulletDamage(EnemyBodyPart& enemyBodyPart,
                                                   const CurrentBodyPartHealth& bodyPartHealth, Bullet& bullet,
                                                   Vec2 hitPosition, Vec2 hitDirection) {
  vfxOnEnemy_.Set(enemyBodyPart, bodyPartHealth);
  // The inherited overload knows nothing of health, which travels in vfxOnEnemy_ instead. The
  // bullet supplies its own damage type here, whereas the other three overloads get it from their
  // caller.
  OnBulletDamage(static_cast<IVFXReactionActor&>(enemyBodyPart), bullet, hitPosition, hitDirection,
                 bullet.GetDamageType());
  vfxOnEnemy_.Discard();
}

void EnemyDamageSourceVFXReactions::OnMeleeDamage(EnemyBodyPart& enemyBodyPart,
                                                  const CurrentBodyPartHealth& bodyPartHealth,
                                                  MeleeHitDetectorPerHit& detector, Vec2 hitPosition,
                                                  DamageType damageType) {
  vfxOnEnemy_.Set(enemyBodyPart, bodyPartHealth);
  OnMeleeDamage(static_cast<IVFXReactionActor&>(enemyBodyPart), detector, hitPosition, damageType);
  vfxOnEnemy_.Discard();
}

void EnemyDamageSourceVFXReactions::OnExplosion(EnemyBodyPart& enemyBodyPart,
                                                const CurrentBodyPartHealth& bodyPartHealth, Vec2 hitPosition,
                                                DamageType damageType) {
  vfxOnEnemy_.Set(enemyBodyPart, bodyPartHealth);
  OnExplosion(static_cast<IVFXReactionActor&>(enemyBodyPart), hitPosition, damageType);
  vfxOnEnemy_.Discard();
}

void EnemyDamageSourceVFXReactions::OnContinuousHitUpdate(EnemyBodyPart& enemyBodyPart,
                                                          const CurrentBodyPartHealth& bodyPartHealth,
                                                          MeleeHitDetectorPerSecond& detector, Vec2 hitPosition,
                                                          Quat hitRotation, DamageType damageType) {
  // A continuous hit comes through here at each update, so part and health are set anew every time
  // and may differ from one update to the next.
  vfxOnEnemy_.Set(enemyBodyPart, bodyPartHealth);
  OnContinuousHitUpdate(static_cast<IVFXReactionActor&>(enemyBodyPart), detector, hitPosition, hitRotation, damageType);
  vfxOnEnemy_.Discard();
}

}  // namespace KTV
