#include "game/levels/spawners/DynamicFallingBulletSpawner.h"

#include "engine/core/Type.h"
#include "game/framework/AudioController.h"
#include "game/framework/EventsController.h"
#include "game/framework/pools/PoolManager.h"
#include "game/player/support/GasTankSupportEquipment.h"

namespace KTV {

void describe(engine::Type<DynamicFallingBulletSpawner>& type) {
  using T = DynamicFallingBulletSpawner;
  type.base<DynamicObjectSpawnerBase>();
  type.field("fallPositionFromY", &T::fallPositionFromY_);
  type.field("fallPositionToY", &T::fallPositionToY_);
  type.field("fallDuration", &T::fallDuration_);
  type.field("shakeAngle", &T::shakeAngle_);
  type.field("shakeVibrato", &T::shakeVibrato_);
  type.field("shakeRandomness", &T::shakeRandomness_);
  type.field("shakeFadeOut", &T::shakeFadeOut_);
  type.field("shakeDuration", &T::shakeDuration_);
  type.field("gasTankPrefab", &T::gasTankPrefab_).required();
  type.field("fallSoundName", &T::fallSoundName_);
}
void describe(engine::Type<SpawnableDynamicFallingBulletSpawner>& type) { type.base<DynamicFallingBulletSpawner>(); }
static engine::Registered<DynamicFallingBulletSpawner> registered;
static engine::Registered<SpawnableDynamicFallingBulletSpawner> registeredSpawnable;

engine::Object* DynamicFallingBulletSpawner::SpawnObject() {
  GasTankSupportEquipment& tank = PoolManager::Spawn(
      *gasTankPrefab_, {object().worldPosition().x, fallPositionFromY_, 0}, {},
      [this](GasTankSupportEquipment& spawned) {
        spawned.Initialize(0, 0, base::method<&DynamicFallingBulletSpawner::OnObjectDespawnedExternally>(this));
      });
  const engine::Shake shake{shakeVibrato_, shakeRandomness_, shakeFadeOut_};
  fallSequence_ =
      engine::sequence()
          .append(engine::tweenY(tank.object(), fallPositionToY_, fallDuration_).ease(engine::Ease::InQuad))
          .call([&tank] { tank.OnFallComplete(); })
          .call([this] { audioController_->PlaySoundGroupAndForget(fallSoundName_, &object()); })
          .append(engine::shakeAngle(tank.object(), shakeAngle_, shakeDuration_, shake).ease(engine::Ease::OutCubic));
  fallSequence_.owner(tank);
  return &tank.object();
}

void DynamicFallingBulletSpawner::OnObjectDespawnedExternally() {
  fallSequence_.kill();
  DynamicObjectSpawnerBase::OnObjectDespawnedExternally();
}

void SpawnableDynamicFallingBulletSpawner::OnObjectDespawnedExternally() {
  DynamicFallingBulletSpawner::OnObjectDespawnedExternally();
  PoolManager::Despawn(object());
}

void SpawnableDynamicFallingBulletSpawner::OnSpawn() {
  EventsController::OnCherenDespawn.add(
      base::method<&SpawnableDynamicFallingBulletSpawner::OnObjectDespawnedExternally>(this));
  setUp();
}

void SpawnableDynamicFallingBulletSpawner::OnDespawn() {
  EventsController::OnCherenDespawn.remove(
      base::method<&SpawnableDynamicFallingBulletSpawner::OnObjectDespawnedExternally>(this));
  cleanUp();
}

}  // namespace KTV
