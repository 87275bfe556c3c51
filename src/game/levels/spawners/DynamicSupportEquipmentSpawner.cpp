#include "game/levels/spawners/DynamicSupportEquipmentSpawner.h"

#include "engine/core/Type.h"
#include "game/framework/pools/PoolManager.h"
#include "game/player/support/SupportEquipmentSpawnHelper.h"

namespace KTV {

void describe(engine::Type<DynamicSupportEquipmentSpawner>& type) {
  using T = DynamicSupportEquipmentSpawner;
  type.base<DynamicObjectSpawnerBase>();
  type.field("fallPositionFromY", &T::fallPositionFromY_);
  type.field("fallPositionToY", &T::fallPositionToY_);
  type.field("fallDuration", &T::fallDuration_);
  type.field("fallMovementEasing", &T::fallMovementEasing_);
  type.field("riseMovementEasing", &T::riseMovementEasing_);
  type.field("supportSpawnHelperPrefab", &T::supportSpawnHelperPrefab_).required();
}
static engine::Registered<DynamicSupportEquipmentSpawner> registered;

engine::Object* DynamicSupportEquipmentSpawner::SpawnObject() {
  SupportEquipmentSpawnHelper& helper =
      PoolManager::Spawn(*supportSpawnHelperPrefab_, {object().worldPosition().x, fallPositionFromY_, 0});
  supportSpawnHelper_ = &helper;
  helper.Initialize(*this);
  moveTween_.kill();
  moveTween_ = engine::tweenY(helper.object(), fallPositionToY_, fallDuration_).ease(fallMovementEasing_);
  return &helper.object();
}

void DynamicSupportEquipmentSpawner::OnSupportEquipmentReleased() {
  SupportEquipmentSpawnHelper* helper = supportSpawnHelper_.get();
  if (autoRespawnTime_ == 0 || !isGameplay() || !helper) return;
  moveTween_.kill();
  moveTween_ = engine::tweenY(helper->object(), fallPositionFromY_, fallDuration_).ease(riseMovementEasing_);
  moveTween_.onComplete([this] {
    if (SupportEquipmentSpawnHelper* empty = supportSpawnHelper_.get()) PoolManager::Despawn(empty->object());
    TryAutoRespawn();
  });
}

void DynamicSupportEquipmentSpawner::OnObjectDespawnedExternally() {
  moveTween_.kill();
  DynamicObjectSpawnerBase::OnObjectDespawnedExternally();
}

}  // namespace KTV
