#pragma once

#include "engine/tween/Ease.h"
#include "game/levels/spawners/DynamicObjectSpawnerBase.h"

namespace KTV {

class SupportEquipmentSpawnHelper;

// Lets down a swing with something to shoot at, and pulls it up again when that is used up.
class DynamicSupportEquipmentSpawner : public DynamicObjectSpawnerBase {
 public:
  void OnSupportEquipmentReleased();  // the swing is empty
  void OnObjectDespawnedExternally() override;

 private:
  friend void describe(engine::Type<DynamicSupportEquipmentSpawner>& type);
  engine::Object* SpawnObject() override;
  float fallPositionFromY_ = 15, fallPositionToY_ = 8, fallDuration_ = 1;
  engine::Ease fallMovementEasing_ = engine::Ease::OutBounce, riseMovementEasing_ = engine::Ease::InCubic;
  SupportEquipmentSpawnHelper* supportSpawnHelperPrefab_ = nullptr;
  engine::Tween moveTween_;
  engine::LifeRef<SupportEquipmentSpawnHelper> supportSpawnHelper_;
};

}  // namespace KTV
