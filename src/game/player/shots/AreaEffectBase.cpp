/*
 * Applies the area effect as part of the spawn itself and then asks for the sound. A subclass
 * supplies ApplyAreaEffect, which may already have handed the object back to the pool when the
 * sound is requested.
 */
#include "game/player/shots/AreaEffectBase.h"

#include "engine/core/Type.h"
#include "game/framework/AudioController.h"
#include "game/framework/pools/PoolManager.h"

namespace KTV {

void describe(engine::Type<AreaEffectBase>& type) {
  type.base<BulletBase>();
  type.field("explosionSound", &AreaEffectBase::explosionSound_);
}

void AreaEffectBase::OnSpawn() {
  BulletBase::OnSpawn();
  ApplyAreaEffect();
  PlayExplosionSound();
}

void AreaEffectBase::PlayExplosionSound() {
  if (audioController_) audioController_->PlaySoundGroupAndForget(explosionSound_, &object());
}

void AreaEffectBase::Release(engine::Vec3 position, double shotTime) const {
  // The copy gets just the shot time; its force multiplier stays 1.
  PoolManager::Spawn(*this, position, {}, [shotTime](AreaEffectBase& effect) { effect.Initialize(shotTime); });
}

}  // namespace KTV
