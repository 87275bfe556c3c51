#include "game/player/weapons/MuzzleFlashAnimation.h"

#include "engine/core/Type.h"
#include "game/framework/effects/FadingLight.h"
#include "game/framework/pools/PoolManager.h"
#include "game/framework/pools/PoolableBurstParticleSystem.h"

namespace KTV {

void describe(engine::Type<MuzzleFlashAnimation>& type) {
  using T = MuzzleFlashAnimation;
  type.field("lifetime", &T::lifetime_);
  type.field("fireParticleSystemPrefab", &T::fireParticleSystemPrefab_).required();
  type.field("fadingLight", &T::fadingLight_).fromChildren().required();
}
static engine::Registered<MuzzleFlashAnimation> registered;

void MuzzleFlashAnimation::OnSpawn() {
  const engine::Quat rotation = object().worldRotation();
  // The template's own place lies before the muzzle.
  const engine::Vec3 offset = rotation * fireParticleSystemPrefab_->object().position();
  PoolManager::Spawn(*fireParticleSystemPrefab_, object().worldPosition() + offset, rotation);
  // At the end of its fade the light is whole again, for the next flash. This one is gone by then.
  fadingLight_->Fade(fadeLightInstantly_ ? 0 : 2 * lifetime_, false);
  PoolManager::Despawn(object(), lifetime_);
}

}  // namespace KTV
