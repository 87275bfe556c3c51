/*
 * Makes an enemy weapon something the player's attacks can hurt. Between OnSpawn and OnDespawn its
 * collider is listed in the interactables info. Each kind of hit first gets its reaction from
 * ReactingTarget and then goes through OnHitByPlayer, which takes the damage off the current
 * health and plays the sound. Once the health is used up, OnWeaponDestroyed ends the weapon. Apart
 * from that, a ray search picks random points on it, which also serve as reaction points.
 */
#include "game/enemies/weapons/HittableByPlayerWeaponController.h"

#include <algorithm>

#include "base/Random.h"
#include "engine/core/Type.h"
#include "engine/physics/Collider.h"
#include "game/enemies/EnemyAsset.h"
#include "game/enemies/EnemyController.h"
#include "game/framework/AudioController.h"
#include "game/framework/LevelController.h"
#include "game/framework/helpers/RandomUtils.h"
#include "game/framework/helpers/Utils.h"
#include "game/levels/InteractablesInfo.h"
#include "game/player/hits/DamageSourceVFXReactions.h"
#include "game/player/hits/MeleeHitDetectorPerHit.h"
#include "game/player/hits/MeleeHitDetectorPerSecond.h"
#include "game/player/shots/Bullet.h"
#include "game/player/shots/ExplosionBase.h"
#include "ui/framework/UIInstancePermanent.h"
#include "ui/level/EnemyHealthBar.h"
#include "ui/level/UIGameplayScreen.h"

namespace KTV {

void describe(engine::Type<HittableByPlayerWeaponController>& type) {
  using Weapon = HittableByPlayerWeaponController;
  type.base<EnemyWeaponController>();
  type.field("damageVFXReactions", &Weapon::damageVFXReactions_).fromChildren();
  type.field("isImmortal", &Weapon::isImmortal_);
  type.field("health", &Weapon::health_);
  type.field("isPenetrable", &Weapon::isPenetrable_);
  type.field("hitByWeaponSound", &Weapon::hitByWeaponSound_);
  type.field("bodyPartLayers", &Weapon::bodyPartLayers_);
}
static engine::Registered<HittableByPlayerWeaponController> registered;

constexpr float RAY_START_DISTANCE = 4;  // from the centre, at most

engine::Object& HittableByPlayerWeaponController::OwnerObject() const { return Owner() ? Owner()->object() : object(); }

void HittableByPlayerWeaponController::OnSpawn() {
  EnemyWeaponController::OnSpawn();
  if (weaponCollider_) interactablesInfo_->add(*weaponCollider_, *this);
  // A pooled weapon comes back with whatever health its last use left, so each spawn fills it up
  // again.
  currentHealth_ = health_;
  if (!isImmortal_ && health_ > EnemyAsset::ENABLE_HEALTH_BAR_THRESHOLD) showHealthBar();
}

// Undoes OnSpawn before the base class does its part. The collider is removed under the same
// condition as it was added.
void HittableByPlayerWeaponController::OnDespawn() {
  disposeEffects();
  if (weaponCollider_) interactablesInfo_->remove(*weaponCollider_);
  EnemyWeaponController::OnDespawn();
}

void HittableByPlayerWeaponController::showHealthBar() {
  // Without a screen manager the level is not even asked. The gameplay screen itself may be
  // missing too, and then the weapon simply has no bar.
  if (!uiInstancePermanent_->Manager() || LevelController::Instance()->IsPlayingTutorialLevel()) return;
  UIGameplayScreen* hud = uiInstancePermanent_->Screens().Get<UIGameplayScreen>();
  if (hud) enemyAsset_->InitializeHealthBar(*hud->GetEnemyHealthBar(false), health_);
}

// The reaction comes before the damage, because the damage may discard the weapon. The result is
// true even when an immortal weapon lost nothing.
bool HittableByPlayerWeaponController::OnBulletHit(Bullet& bullet, Vec2 hitPosition, Vec2 hitDirection) {
  ReactingTarget::OnBulletHit(bullet, hitPosition, hitDirection);
  OnHitByPlayer(bullet, false);
  return true;
}

void HittableByPlayerWeaponController::OnMeleeHit(MeleeHitDetectorPerHit& detector, Vec2 hitPosition) {
  ReactingTarget::OnMeleeHit(detector, hitPosition);
  OnHitByPlayer(detector, false);
}

void HittableByPlayerWeaponController::OnExplosion(ExplosionBase& explosion, Vec2 hitPosition, Vec2 hitDirection,
                                                   DamageType damageType) {
  ReactingTarget::OnExplosion(explosion, hitPosition, hitDirection, damageType);
  OnHitByPlayer(explosion, false);
}

void HittableByPlayerWeaponController::OnChainHitUpdate(MeleeHitDetectorPerSecond& detector, Vec2 hitPosition,
                                                        engine::Quat hitRotation, DamageType damageType) {
  ReactingTarget::OnChainHitUpdate(detector, hitPosition, hitRotation, damageType);
  OnHitByPlayer(detector, true);
}

// The sound plays for immortal weapons too, since only updateHealth looks at that.
void HittableByPlayerWeaponController::OnHitByPlayer(IPlayerDamageSource& damageSource, bool) {
  updateHealth(damageSource);
  audioController_->PlaySoundGroupAndForget(hitByWeaponSound_, &object(), false);
}

void HittableByPlayerWeaponController::updateHealth(const IPlayerDamageSource& damageSource) {
  // The second test keeps OnWeaponDestroyed to one call per life. With health 50 and hits of 30,
  // the health goes to 20 and then to -10, which destroys the weapon; a third hit ends here. The
  // bar is shown 0 instead of -10.
  if (isImmortal_ || currentHealth_ <= 0) return;
  currentHealth_ -= damageSource.GetDamage(&object());
  if (EnemyHealthBar* bar = enemyAsset_->HealthBar()) bar->UpdateHealth(std::max(currentHealth_, 0.0f));
  if (currentHealth_ <= 0) OnWeaponDestroyed();
}

std::optional<engine::RayHit> HittableByPlayerWeaponController::GetRaycastHitOnRandomBodyPart() const {
  if (!weaponCollider_) return {};
  const Vec2 centre = weaponCollider_->bounds().centre();
  base::MersenneTwister& random = base::sharedRandom();
  // The ray runs from a random point around the centre back towards it, so the weapon is met from
  // a different side each time. Its length of 4.4 exceeds the largest start distance of 4, so that
  // it also gets past the centre from the rim.
  const Vec2 start = centre + RandomUtils::GetRandomPointInsideCircle(RAY_START_DISTANCE);
  const std::span<engine::RayHit> hits = Utils::GetRaycastTempBuffer(TempBufferSize::Large);
  const int count = engine::Physics::castRay(start, centre - start, RAY_START_DISTANCE * 1.1f, bodyPartLayers_, hits);
  std::optional<engine::RayHit> best;
  for (int i = 0; i < count; ++i) {
    const engine::RayHit& hit = hits[static_cast<size_t>(i)];
    const IByPlayerShootable* target = interactablesInfo_->GetPlayerShootable(*hit.collider);
    const bool isOwn = target && &target->OwnerObject() == &object();
    // The first hit is kept as a fallback; the first one whose target names this object as its
    // owner object replaces it and ends the search.
    if (!best || isOwn) best = hit;
    if (isOwn) break;
  }
  // The buffer is shared and must be given back on every path after it was taken; best is a copy
  // and outlives it.
  Utils::ReleaseRaycastTempBuffer(hits);
  if (best && best->collider != weaponCollider_) {
    // On another collider the point moves inwards by 10 to 90 percent of the way to its centre:
    // from x 0 with the centre at x 2, a draw of 0.25 gives 0.5.
    best->point = engine::lerp(best->point, best->collider->bounds().centre(), random.range(0.1f, 0.9f));
  }
  return best;
}

void HittableByPlayerWeaponController::ExtractRandomPoint(VFXReactionPoint& reactionPoint) const {
  // Without a hit the reaction point keeps what it held before.
  if (const std::optional<engine::RayHit> hit = GetRaycastHitOnRandomBodyPart()) {
    reactionPoint.Set(hit->point, &hit->collider->object());
  }
}

}  // namespace KTV
