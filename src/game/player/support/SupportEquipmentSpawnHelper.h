#pragma once

#include "engine/core/Component.h"
#include "game/framework/Types.h"
#include "game/framework/pools/ISpawnable.h"

namespace KTV {

class DynamicSupportEquipmentSpawner;
class SupportEquipmentBase;
class SwingingOscillator;

// Holds one piece of support equipment, such as the end of a swinging rope, and tells its spawner when that is gone.
class SupportEquipmentSpawnHelper : public engine::Component, public ISpawnable {
 public:
  void Initialize(DynamicSupportEquipmentSpawner& spawner) { ownerDynamicSupportEquipmentSpawner_ = &spawner; }
  void OnSpawn() override;
  void OnDespawn() override;
  void ReleaseSpawnedObject();

 private:
  friend void describe(engine::Type<SupportEquipmentSpawnHelper>& type);
  SwingingOscillator* swinging_ = nullptr;
  SupportEquipmentBase* supportEquipmentPrefab_ = nullptr;
  engine::Object* supportEquipmentParent_ = nullptr;
  base::Ref<DynamicSupportEquipmentSpawner> ownerDynamicSupportEquipmentSpawner_;
  engine::LifeRef<SupportEquipmentBase> spawnedObject_;
};

}  // namespace KTV
