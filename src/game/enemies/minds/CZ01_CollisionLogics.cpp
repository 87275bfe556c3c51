/*
 * Turns contacts of an enemy's attacking colliders into damage, as single blows or as a lasting
 * bite, depending on isDamagePerSecond_. What an attack knows of its enemy lies in a
 * CZ01_AttackData, added in OnStateEnter and reset when the colliders are switched on or off.
 * Blows are dealt on Enter only. A bite goes through ApplyRampDamagePerSecond on Enter and Stay,
 * and ends on Exit or deactivation. The two derived classes change just which colliders are
 * switched.
 */
#include "game/enemies/minds/CZ01_CollisionLogics.h"

#include <algorithm>

#include "engine/core/Type.h"
#include "engine/physics/Collider.h"
#include "game/enemies/EnemyController.h"
#include "game/enemies/minds/EnemyRandomRegister.h"
#include "game/enemies/weapons/EnemyWeaponController.h"
#include "game/framework/TimeController.h"
#include "game/levels/EnemyBodyPart.h"
#include "game/levels/IInteractable.h"

namespace KTV {

void describe(engine::Type<CZ01_AttackHandsCollisionLogic>& type) {
  using T = CZ01_AttackHandsCollisionLogic;
  type.base<EnemyCollisionLogic>();
  type.field("isDamagePerSecond", &T::isDamagePerSecond_);
  type.field("damagePerSecond", &T::damagePerSecond_);
  type.field("damagePerSecondRampUpTime", &T::damagePerSecondRampUpTime_);
  type.field("damagePerHit", &T::damagePerHit_);
  type.field("hitsPerAttack", &T::hitsPerAttack_);
}
void describe(engine::Type<CollidersChangeStateCollisionLogic>& type) { type.base<CZ01_AttackHandsCollisionLogic>(); }
void describe(engine::Type<CZ01_AttackPitchforkCollisionLogic>& type) {
  type.base<CZ01_AttackHandsCollisionLogic>();
  type.field("weaponType", &CZ01_AttackPitchforkCollisionLogic::weaponType_);
}
static engine::Registered<CZ01_AttackHandsCollisionLogic> registeredHands;
static engine::Registered<CollidersChangeStateCollisionLogic> registeredColliders;
static engine::Registered<CZ01_AttackPitchforkCollisionLogic> registeredWeapon;

static engine::Vec2 placeOf(const engine::Component& component) { return component.object().worldPosition().xy(); }

void CZ01_AttackHandsCollisionLogic::OnStateEnter(EnemyController& enemy) { AddEnemyData(enemy, {}); }

void CZ01_AttackHandsCollisionLogic::OnCollidersActivation(EnemyController& enemy) {
  HittableObjectsActivation(enemy, true);
  CZ01_AttackData* data = GetEnemyData(enemy);
  if (!data) return;
  // Clears the hit counts of the last attack, so its targets can be hit again. It has to come
  // before rampUpTime is restored, which it would wipe.
  data->Reset();
  data->isBiting = true;
  const EnemyRandomRegister* known = enemy.EnemyRandomRegister();
  if (!known) return;
  // A negative registered value counts as 0, a bite from the start.
  data->rampUpTime = std::max(0.0f, known->GetRegisteredFloat(enemy, RandomRegisterKeys::AttackCollisionRampUp));
}

void CZ01_AttackHandsCollisionLogic::OnCollidersDeactivation(EnemyController& enemy) {
  HittableObjectsActivation(enemy, false);
  CZ01_AttackData* data = GetEnemyData(enemy);
  if (!data) return;
  if (isDamagePerSecond_) {
    enemy.Bite().End();
    // A bite that is taken up again hurts as much as when it was broken off.
    EnemyRandomRegister* known = enemy.EnemyRandomRegister();
    if (known) known->RegisterFloat(enemy, RandomRegisterKeys::AttackCollisionRampUp, data->rampUpTime);
  }
  // Only after the ramp time has been registered, as this sets it back to 0.
  data->Reset();
}

void CZ01_AttackHandsCollisionLogic::OnStateTriggerEnter2DInternal(EnemyController& enemy,
                                                                   engine::Collider& colliderOnEnemy,
                                                                   engine::Collider& collision,
                                                                   EnemyWeaponController* weapon) {
  if (isDamagePerSecond_) return ApplyRampDamagePerSecond(enemy, colliderOnEnemy, collision);
  CZ01_AttackData* data = GetEnemyData(enemy);
  IByZombieHittable* part = collision.get<IByZombieHittable>();
  if (!data || !part) return;
  const engine::Object& owner = part->OwnerObject();
  // Counted by owner and not by part, so touching several parts of one owner doesn't multiply the
  // hits. With hitsPerAttack_ 1 the first contact finds 0 and strikes, the next finds 1 and is
  // dropped; with 0 no blow lands.
  if (data->GetHitsOnFriendly(owner) >= hitsPerAttack_) return;
  data->AddHitOnFriendly(owner);
  const engine::Vec2 own = placeOf(enemy), touched = placeOf(collision), touching = placeOf(colliderOnEnemy);
  // The striking collider may already be beyond the target, which would turn the direction round.
  // With the enemy at x 0, the target at 2 and the striking collider at 3, 3 - 2 gives 1; with the
  // striking collider at 1, 2 - 1 gives 1 as well.
  const bool hasPassed = std::abs(touching.x - own.x) > std::abs(touched.x - own.x);
  const engine::Vec2 way = hasPassed ? touching - touched : touched - touching;  // away from the enemy
  part->OnHit(*enemy.EnemyAsset(), enemy.OnHitPlayerTrackId(), GetDamage(enemy, weapon),
              collision.closestPoint(colliderOnEnemy), own, DamageType::Physical,
              way.length() > 1e-5f ? way.normalized() : engine::Vec2{});
}

void CZ01_AttackHandsCollisionLogic::OnStateTriggerStay2DInternal(EnemyController& enemy,
                                                                  engine::Collider& colliderOnEnemy,
                                                                  engine::Collider& collision, EnemyWeaponController*) {
  if (isDamagePerSecond_) ApplyRampDamagePerSecond(enemy, colliderOnEnemy, collision);
}

void CZ01_AttackHandsCollisionLogic::OnStateTriggerExit2DInternal(EnemyController& enemy, engine::Collider&,
                                                                  engine::Collider& collision, EnemyWeaponController*) {
  CZ01_AttackData* data = GetEnemyData(enemy);
  // Only the collider that is held ends the bite; others may come and go. The reset also drops the
  // ramp time, so the next bite starts weak again.
  if (!isDamagePerSecond_ || !data || !(data->attackOnCollider == &collision)) return;
  enemy.Bite().End();
  data->Reset();
}

void CZ01_AttackHandsCollisionLogic::ApplyRampDamagePerSecond(EnemyController& enemy, engine::Collider& colliderOnEnemy,
                                                              engine::Collider& collision) {
  CZ01_AttackData* data = GetEnemyData(enemy);
  // The first collider touched is held until Exit or a reset, and contacts with others do no
  // damage meanwhile. Without this, two colliders touched at once would both hurt and both speed
  // up the ramp.
  if (!data || (data->attackOnCollider && !(data->attackOnCollider == &collision))) return;
  data->attackOnCollider = &collision;
  const engine::Vec2 contact = collision.closestPoint(colliderOnEnemy);
  enemy.Bite().Start(InteractableType::PlayerUpperBody, contact);
  const float deltaTime = TimeController::DeltaTime();
  float share = 1;
  // With a ramp of 1 second, 0.25 seconds of biting give a share of 0.25: at 20 damage per second
  // and a deltaTime of 0.05 that is 0.25 damage. A ramp of 0 skips the branch, which avoids a
  // division by 0 and hurts fully at once.
  if (data->rampUpTime < damagePerSecondRampUpTime_) {
    data->rampUpTime += deltaTime;
    share = std::clamp(data->rampUpTime / damagePerSecondRampUpTime_, 0.0f, 1.0f);
  }
  enemy.Bite().Update(share * damagePerSecond_ * deltaTime, contact);
}

void CollidersChangeStateCollisionLogic::HittableObjectsActivation(EnemyController& enemy, bool activate) {
  for (EnemyBodyPart* part : attackingParts(enemy)) part->CollidersActivation(activate);
}

void CZ01_AttackPitchforkCollisionLogic::HittableObjectsActivation(EnemyController& enemy, bool activate) {
  // An enemy without a weapon of this type switches nothing.
  if (EnemyWeaponController* weapon = enemy.GetWeapon(weaponType_)) weapon->ActivateCollider(activate);
}

}  // namespace KTV
