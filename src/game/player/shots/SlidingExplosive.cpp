/*
 * Puts an area effect in place of the object, once per spawn. Explode starts a coroutine that
 * waits a frame, notes the position, hands the object back to its pool and releases the effect
 * there. OnSpawn clears the flag that lets only the first Explode through.
 */
#include "game/player/shots/SlidingExplosive.h"

#include "engine/core/Type.h"
#include "game/framework/pools/PoolManager.h"
#include "game/player/shots/AreaEffectBase.h"

namespace KTV {

void describe(engine::Type<SlidingExplosive>& type) {
  type.base<SlidingBulletBase>();
  type.field("areaEffectPrefab", &SlidingExplosive::areaEffectPrefab_).required();
}

const BulletBase* SlidingExplosive::DamageTemplate() const { return areaEffectPrefab_; }

void SlidingExplosive::OnSpawn() {
  SlidingBulletBase::OnSpawn();
  hasExploded_ = false;
}

void SlidingExplosive::OnDespawn() {
  SlidingBulletBase::OnDespawn();
  stop(explodeCoroutine_);
}

void SlidingExplosive::Explode() {
  // exchange returns the old value, so a second call finds true and starts nothing.
  if (!std::exchange(hasExploded_, true)) explodeCoroutine_ = start(ExplodeCoroutine());
}

engine::Routine SlidingExplosive::ExplodeCoroutine() {
  co_await engine::nextFrame();
  const engine::Vec3 position = object().worldPosition();
  PoolManager::Despawn(object());
  areaEffectPrefab_->Release(position, ShotTime());
}

}  // namespace KTV
