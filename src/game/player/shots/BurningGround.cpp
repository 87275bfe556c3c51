/*
 * Drops a fire to height 0 and lets it burn until the duration of its card is over. The damage
 * detector and the flames are separate pooled objects that must be kept in step with this one and
 * given back with it. Both ways to the end, the timer and a despawn from elsewhere, go through
 * putOut.
 */
#include "game/player/shots/BurningGround.h"

#include "engine/core/Type.h"
#include "game/framework/pools/PoolManager.h"
#include "game/framework/pools/PoolableLoopedParticleSystem.h"
#include "game/player/CardUpgradeInfoBase.h"
#include "game/player/hits/MeleeHitDetectorPerSecond.h"

namespace KTV {

void describe(engine::Type<BurningGround>& type) {
  type.base<AreaEffectBase>();
  type.field("fireHitDetectorPrefab", &BurningGround::fireHitDetectorPrefab_).required();
  type.field("fireParticleSystemPrefab", &BurningGround::fireParticleSystemPrefab_);
}
static engine::Registered<BurningGround> registered;

float BurningGround::Duration() const { return CardUpgradeInfo()->GetProperty(CardPropertyType::Duration).Value(); }

void BurningGround::ApplyAreaEffect() {
  const engine::Vec3 position = object().worldPosition();
  const engine::Quat rotation = object().worldRotation();
  fireHitDetector_ = &PoolManager::Spawn(*fireHitDetectorPrefab_, position, rotation);
  // The detector is moved along by hand on each update, while the flames below get a tween of
  // their own at the same speed. From a height of 8 the fall takes 8 / 40 = 0.2 seconds.
  fallTween_ = engine::tweenY(object(), 0, FALL_SPEED).speedBased().onUpdate([this] {
    if (fireHitDetector_) {
      fireHitDetector_->UpdateTransform(object().worldPosition(), object().worldRotation(), {1, 1, 1});
    }
  });
  if (fireParticleSystemPrefab_) {
    fireParticleSystem_ = &PoolManager::Spawn(*fireParticleSystemPrefab_, position, rotation);
    flamesFallTween_ = engine::tweenY(fireParticleSystem_->object(), 0, FALL_SPEED).speedBased();
  }
  // Counts from the spawn, so the fall is part of the duration.
  delayedDespawnTween_ = engine::callAfter(Duration(), [this] { StopAndDespawn(); }).owner(*this);
}

// putOut runs first, and the seconds it returns delay the despawn until the flames have died down.
void BurningGround::StopAndDespawn() { PoolManager::Despawn(object(), putOut()); }

void BurningGround::OnDespawn() {
  AreaEffectBase::OnDespawn();
  fallTween_.kill();
  putOut();  // unless it has burnt out
}

float BurningGround::putOut() {
  // After an early despawn the timer must not fire on an object that is back in the pool. The
  // references cleared below make a second call harmless, and it returns 0.
  delayedDespawnTween_.kill();
  if (fireHitDetector_) fireHitDetector_->StopAndDespawn();
  fireHitDetector_ = {};
  if (!fireParticleSystem_) return 0;
  flamesFallTween_.kill();
  const float seconds = fireParticleSystem_->StopAndDespawn(false);
  fireParticleSystem_ = {};
  return seconds;
}

}  // namespace KTV
