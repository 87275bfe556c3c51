// What hits do to an enemy.
#include "base/Random.h"
#include "engine/physics/Collider.h"
#include "game/enemies/EnemyAsset.h"
#include "game/enemies/EnemyController.h"
#include "game/enemies/health/EnemyDamageControl.h"
#include "game/enemies/looks/EnemyAttachmentSettings.h"
#include "game/enemies/looks/EnemyGroupSoundActivation.h"
#include "game/enemies/looks/EnemyVfxController.h"
#include "game/enemies/looks/EnemyVisualComponent.h"
#include "game/enemies/looks/WeakSpot.h"
#include "game/framework/EventsController.h"
#include "game/framework/TimeController.h"
#include "game/framework/pools/PoolManager.h"
#include "game/levels/EnemyBodyPart.h"
#include "game/levels/GameplayStats.h"
#include "game/player/PlayerStats.h"
#include "game/player/hits/EnemyDamageSourceVFXReactions.h"
#include "game/player/hits/MeleeHitDetectorPerHit.h"
#include "game/player/hits/MeleeHitDetectorPerSecond.h"
#include "game/player/shots/Bullet.h"
#include "game/player/shots/ExplosionBase.h"
#include "ui/level/EnemyHealthBar.h"

namespace KTV {

// Returns whether the enemy was alive before this bullet, so the killing bullet still returns true
// and later ones into the body return false.
bool EnemyController::OnBulletHit(EnemyBodyPart& enemyBodyPart, Bullet& bullet, Vec2 hitPosition, Vec2 hitDirection) {
  const bool wasAlive = IsAlive();
  // Must run before the damage below, so that the noted direction is that of the last hit the
  // enemy took while alive.
  if (wasAlive) noteShot(enemyBodyPart, bullet, hitDirection);
  lastHitBodyPart_ = enemyBodyPart.InteractableType();
  const CurrentBodyPartHealth& health = damageControl_->OnHit(enemyBodyPart, bullet);
  damageVFXReactions_->OnBulletDamage(enemyBodyPart, health, bullet, hitPosition, hitDirection);
  visualComponent_->ApplyKnockbackOverTime(bullet, bullet.Knockback(), bullet.KnockbackTimeScale(), hitDirection);
  OnHasHit(enemyBodyPart, health, false, true);
  if (enemyBodyPart.IsArmored()) TransferHitToWeakSpot(bullet, false);
  // Checked after the transfer to the weak spot, so a death caused by the transferred damage is
  // credited to this bullet's weapon too. Comparing with wasAlive counts the kill once, however
  // many hits follow.
  if (wasAlive && !IsAlive()) noteKill(bullet.WeaponId(), bullet.GetDamageType());
  return wasAlive;
}

void EnemyController::OnExplosion(EnemyBodyPart& enemyBodyPart, ExplosionBase& explosion, Vec2 hitPosition,
                                  Vec2 hitDirection, DamageType damageType) {
  const bool wasAlive = IsAlive();
  if (wasAlive) noteShot(enemyBodyPart, explosion, hitDirection);
  lastHitBodyPart_ = enemyBodyPart.InteractableType();
  const CurrentBodyPartHealth& health = damageControl_->OnHit(enemyBodyPart, explosion);
  damageVFXReactions_->OnExplosion(enemyBodyPart, health, hitPosition, damageType);
  visualComponent_->ApplyKnockbackOverTime(explosion, explosion.Knockback(), explosion.KnockbackTimeScale(),
                                           hitDirection);
  OnHasHit(enemyBodyPart, health, false, true);
  if (enemyBodyPart.IsArmored()) TransferHitToWeakSpot(explosion, false);
  // Only the explosion that kills goes further: a body that was already dead is not thrown up
  // again. A blast with no sideways direction counts as x >= 0.
  if (!wasAlive || IsAlive()) return;
  noteKill(explosion.WeaponId(), damageType);
  visualComponent_->ThrowUp(explosion.Knockback(), hitDirection.x >= 0);
}

// Gives a point at the enemy's height, moved EXPLOSION_OFFSET from its attack position to the side
// away from the player. With the enemy at 5 and the player at 2 it lies at 5 + EXPLOSION_OFFSET;
// with the two swapped, at 2 - EXPLOSION_OFFSET.
engine::Vec2 EnemyController::GetExplodeDirectionReferencePoint() const {
  const float x = AttackPositionX();
  const bool isRight = x > PlayerStats::Instance()->PlayerTransform()->worldPosition().x;
  return {x + (isRight ? EXPLOSION_OFFSET : -EXPLOSION_OFFSET), visualComponent_->WorldCenter().y};
}

void EnemyController::OnMeleeHit(EnemyBodyPart& enemyBodyPart, MeleeHitDetectorPerHit& meleeHitDetector,
                                 Vec2 hitPosition) {
  const bool wasAlive = IsAlive();
  const DamageType damageType = meleeHitDetector.GetDamageType();
  if (wasAlive) lastHitAliveDirection_ = awayFromPlayer(true);
  lastHitBodyPart_ = enemyBodyPart.InteractableType();
  const CurrentBodyPartHealth& health = damageControl_->OnHit(enemyBodyPart, meleeHitDetector);
  damageVFXReactions_->OnMeleeDamage(enemyBodyPart, health, meleeHitDetector, hitPosition, damageType);
  OnHasHit(enemyBodyPart, health, false, true);
  if (enemyBodyPart.IsArmored()) TransferHitToWeakSpot(meleeHitDetector, false);
  if (!wasAlive || IsAlive()) return;
  noteKill(meleeHitDetector.WeaponId(), damageType);
  // A killing blow also takes the head off, unless it landed on the head, where damageControl_ has
  // already decided what happens to that part.
  if (enemyBodyPart.InteractableType() != InteractableType::EnemyHead) {
    ForceDetachOnBodyPart(InteractableType::EnemyHead, false);
  }
}

// Starts only sound and effects. The damage comes with the calls to OnChainHitUpdated, and the
// group sound is optional.
void EnemyController::OnChainHitStarted(EnemyBodyPart& enemyBodyPart, MeleeHitDetectorPerSecond& meleeHitDetector,
                                        Vec2 hitPosition, DamageType playerDamageType) {
  if (enemyChainHitGroupSound_) enemyChainHitGroupSound_->RegisterDamagedEnemy(*this, playerDamageType);
  damageVFXReactions_->OnContinuousHitStart(enemyBodyPart, meleeHitDetector, hitPosition, playerDamageType);
}

void EnemyController::OnChainHitUpdated(EnemyBodyPart& enemyBodyPart, MeleeHitDetectorPerSecond& meleeHitDetector,
                                        Vec2 hitPosition, engine::Quat hitRotation, DamageType playerDamageType) {
  const bool wasAlive = IsAlive();
  // Fire picks either direction at random; other continuous damage notes the one away from the
  // player.
  if (wasAlive) lastHitAliveDirection_ = awayFromPlayer(playerDamageType == DamageType::Fire);
  lastHitBodyPart_ = InteractableType::None;
  const CurrentBodyPartHealth& health = damageControl_->OnHit(enemyBodyPart, meleeHitDetector);
  damageVFXReactions_->OnContinuousHitUpdate(enemyBodyPart, health, meleeHitDetector, hitPosition, hitRotation,
                                             playerDamageType);
  // A ramming vehicle pushes over time, towards positive x, and only while the enemy lives. Other
  // continuous damage pushes at once on each update, dead bodies included.
  if (playerDamageType != DamageType::VehicleRam) {
    visualComponent_->ApplyKnockbackInstant(meleeHitDetector.GetKnockbackInstant(AttackPositionX()),
                                            meleeHitDetector.KnockbackTimeScale());
  } else if (wasAlive) {
    visualComponent_->ApplyKnockbackOverTime(meleeHitDetector, meleeHitDetector.KnockbackOverTime(),
                                             meleeHitDetector.KnockbackTimeScale(), {1, 0});
  }
  const double now = TimeController::GameTime();
  // Damage is dealt on every update, but the hit animation is asked for only after more than
  // CHAIN_HIT_ANIMATION_INTERVAL has passed. A negative time means none has been asked for yet.
  // The time is noted even if OnHitLogic then plays nothing.
  const bool playHitAnimation =
      lastChainHitAnimationTime_ < 0 || now > lastChainHitAnimationTime_ + CHAIN_HIT_ANIMATION_INTERVAL;
  if (playHitAnimation) lastChainHitAnimationTime_ = now;
  OnHasHit(enemyBodyPart, health, true, playHitAnimation);
  if (enemyBodyPart.IsArmored()) TransferHitToWeakSpot(meleeHitDetector, true);
  if (wasAlive && !IsAlive()) noteKill(meleeHitDetector.WeaponId(), playerDamageType);
}

void EnemyController::OnChainHitEnded(EnemyBodyPart& enemyBodyPart, MeleeHitDetectorPerSecond& meleeHitDetector,
                                      DamageType playerDamageType) {
  damageVFXReactions_->OnContinuousHitStop(enemyBodyPart, meleeHitDetector, playerDamageType);
}

// The direction is noted for armoured parts as well, but a shot that lands on armour does not
// count as a hit in the weapon statistics.
void EnemyController::noteShot(const EnemyBodyPart& enemyBodyPart, const BulletBase& source, Vec2 hitDirection) {
  lastHitAliveDirection_ = hitDirection;
  if (!enemyBodyPart.IsArmored()) gameplayWeaponStats_->AddNewHit(source.WeaponId(), source.ShotTime());
}

// Callers must make sure that this hit ended the enemy's life, since each call adds a kill.
void EnemyController::noteKill(const std::string& weaponId, DamageType damageType) {
  lastHitAliveDamageType_ = damageType;
  gameplayKillStats_->AddNewKill(weaponId);
}

// With the player at 2 and the enemy at 5 this gives {1, 0}. If mayTurnAround is set, about half
// the calls give {-1, 0} instead. Equal positions count as the enemy standing to the left.
engine::Vec2 EnemyController::awayFromPlayer(bool mayTurnAround) const {
  const float playerX = PlayerStats::Instance()->PlayerTransform()->worldPosition().x;
  const Vec2 away{playerX < AttackPositionX() ? 1.0f : -1.0f, 0};
  return mayTurnAround && base::sharedRandom().range(0.0f, 1.0f) < 0.5f ? away * -1 : away;
}

// Shared aftermath of every damaging hit. It reads the result of the last hit, so damageControl_
// must have handled the damage first.
void EnemyController::OnHasHit(EnemyBodyPart& enemyBodyPart, const CurrentBodyPartHealth& health,
                               bool isDamagePerSecond, bool playHitAnimation) {
  // Taken before the steps below, which may ask damageControl_ to detach another part, so that the
  // bar and the event go by this hit.
  const bool costsHealth = health.GlobalHealthCostOnLastHit() > 0;
  OnHitLogic(enemyBodyPart, health, playHitAnimation);
  if (enemyBodyPart.WeakSpot()) enemyBodyPart.WeakSpot()->Hit(isDamagePerSecond);
  // The other hand goes through ForceDetachOnBodyPart, which does not come back here, so the two
  // hands cannot keep detaching each other.
  if (health.DetachedOnLastHit()) {  // hands come off together
    const InteractableType type = enemyBodyPart.InteractableType();
    if (type == InteractableType::EnemyHandFront) {
      ForceDetachOnBodyPart(InteractableType::EnemyHandBack, isDamagePerSecond);
    } else if (type == InteractableType::EnemyHandBack) {
      ForceDetachOnBodyPart(InteractableType::EnemyHandFront, isDamagePerSecond);
    }
  }
  if (condition_ != EnemyCondition::Inactive) {
    if (!IsAlive()) {
      // Set before the listeners run, so a further hit caused by one of them does not announce the
      // death again. It also makes UpdateHealthBar below show 0.
      condition_ = EnemyCondition::Inactive;
      NorifyOnKilledListeners();
    }
    if (costsHealth) UpdateHealthBar();
  }
  // Outside the condition check, so listeners still hear of health lost after the enemy became
  // inactive, while the bar is left alone.
  if (costsHealth) EventsController::TriggerOnEnemyHealthChanged(*this);
}

void EnemyController::OnHitLogic(EnemyBodyPart& enemyBodyPart, const CurrentBodyPartHealth& health,
                                 bool playHitAnimation) {
  // PlayHitAnimation comes last in the test, so it is tried only when the hit cost health and
  // animations are allowed. The permission is used up only if an animation really started.
  if (playHitAnimation && allowHitAnimation_ && health.GlobalHealthCostOnLastHit() > 0 &&
      visualComponent_->PlayHitAnimation(enemyBodyPart)) {
    allowHitAnimation_ = false;
  }
  if (!health.TornOnLastHit() && !health.DetachedOnLastHit()) return;
  const InteractableType type = enemyBodyPart.InteractableType();
  const bool hasEmptied =
      attachmentSettings_ && attachmentSettings_->ApplyBodyPartAttachment(*skeletonAnimation_, type, health);
  // A part that is merely torn keeps its colliders. They go off only when it detached and the
  // attachment settings report it emptied, and then for all parts of that type, not just the one
  // hit.
  if (!hasEmptied || !health.DetachedOnLastHit()) return;
  for (EnemyBodyPart* part : *GetEnemyBodyPartsByType(type)) part->CollidersActivation(false);
}

EnemyBodyPart* EnemyController::GetBodyPartWithActiveWeakSpot() const {
  for (const auto& parts : enemyBodyPartsByIndex_) {
    for (EnemyBodyPart* part : parts) {
      if (part->WeakSpot() && part->WeakSpot()->IsActive()) return part;
    }
  }
  return nullptr;
}

// Deals a share of an armoured hit to the first active weak spot found; without one, nothing more
// happens. It calls damageControl_ directly rather than a hit handler, so the damage is not passed
// on a second time, and it asks for no hit animation.
void EnemyController::TransferHitToWeakSpot(const IPlayerDamageSource& damageSource, bool isDamagePerSecond) {
  EnemyBodyPart* part = GetBodyPartWithActiveWeakSpot();
  if (!part) return;
  const float damage = damageSource.GetWeakSpotDamage(&part->OwnerObject()) * WEAK_SPOT_DAMAGE_TRANSFER_MULTIPLIER;
  OnHasHit(*part, damageControl_->OnHit(*part, damage, damageSource.GetDamageType()), isDamagePerSecond, false);
}

// Detaches the first part of the type without passing through OnHasHit, so neither the health bar
// nor the death listeners are touched here. A type this enemy lacks is ignored.
void EnemyController::ForceDetachOnBodyPart(InteractableType type, bool isDamagePerSecond) {
  const std::vector<EnemyBodyPart*>* parts = GetEnemyBodyPartsByType(type);
  if (!parts || parts->empty()) return;
  EnemyBodyPart& part = *parts->front();
  const CurrentBodyPartHealth& health = damageControl_->OnForceDetach(part);
  OnHitLogic(part, health, false);
  enemyVfxController_->OnBodyPartAttachmentChangedVfx(part, health, {});
  if (part.WeakSpot()) part.WeakSpot()->Hit(isDamagePerSecond);
}

void EnemyController::ApplyVFXOnHit(EnemyBodyPart& enemyBodyPart, const CurrentBodyPartHealth& bodyPartHealth,
                                    DamageType damageType, Vec2 particleVelocity) {
  enemyVfxController_->TweenVertexColors(damageType);
  enemyVfxController_->OnBodyPartAttachmentChangedVfx(enemyBodyPart, bodyPartHealth, particleVelocity);
}

// No hit follows to report the changed health, so the bar and the listeners are told here.
void EnemyController::PrepareForOneShotKill() {
  damageControl_->PrepareForOneShotKill();
  UpdateHealthBar();
  EventsController::TriggerOnEnemyHealthChanged(*this);
}

void EnemyController::SetReducedDamageMode(float reducedDamageCoef) {
  damageControl_->SetReducedDamageModePercent(reducedDamageCoef);
}

// Removes the enemy without the damage path: no kill is noted and no listener is told here.
// Despawning comes last because the effect and the tracks still need the object.
void EnemyController::BlowUpTemp(float blowArcDegrees) {
  enemyVfxController_->OnBlowBodyVfx(blowArcDegrees);
  visualComponent_->CancelAllTracks();
  PoolManager::Despawn(object());
}

void EnemyController::InitializeHealthBar(EnemyHealthBar& healthBar) {
  enemyAsset_->InitializeHealthBar(healthBar, damageConfig_->TotalHealth());
}

// The bar is optional. An inactive enemy shows 0, whatever health damageControl_ still holds.
void EnemyController::UpdateHealthBar() {
  if (!enemyAsset_->HealthBar()) return;
  const bool isActive = condition_ != EnemyCondition::Inactive;
  enemyAsset_->HealthBar()->UpdateHealth(isActive ? damageControl_->CurrentGlobalHealth() : 0);
}

}  // namespace KTV
