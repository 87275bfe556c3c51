#include "game/levels/spawners/DynamicCompanionSpawners.h"

#include "engine/core/Type.h"
#include "game/framework/BoosterController.h"
#include "game/framework/pools/PoolManager.h"
#include "game/player/companions/Drone.h"
#include "game/player/companions/TurretCompanion.h"

namespace KTV {

void describe(engine::Type<DynamicDroneSpawner>& type) {
  type.base<DynamicObjectSpawnerBase>();
  type.field("dronePrefab", &DynamicDroneSpawner::dronePrefab_).required();
}
void describe(engine::Type<DynamicTurretSpawner>& type) {
  type.base<DynamicObjectSpawnerBase>();
  type.field("isForEverybody", &DynamicTurretSpawner::isForEverybody_);
  type.field("spawnHeight", &DynamicTurretSpawner::spawnHeight_);
  type.field("turretPrefab", &DynamicTurretSpawner::turretPrefab_).required();
}
static engine::Registered<DynamicDroneSpawner> registered;
static engine::Registered<DynamicTurretSpawner> registeredTurret;

engine::Object* DynamicDroneSpawner::SpawnObject() {
  if (!boosterController_->IsBoosterActive(BoosterController::DRONE)) return nullptr;
  return &PoolManager::Spawn(*dronePrefab_, object().worldPosition(), {}, [](Drone& drone) {
            drone.Initialize(0, 1);
          }).object();
}

engine::Object* DynamicTurretSpawner::SpawnObject() {
  if (!isForEverybody_ && !boosterController_->IsBoosterActive(BoosterController::TURRET)) return nullptr;
  const engine::Vec3 place = object().worldPosition();
  TurretCompanion& turret = PoolManager::Spawn(*turretPrefab_, {place.x, spawnHeight_, place.z}, {},
                                               [](TurretCompanion& spawned) { spawned.Initialize(0, 1); });
  turret.OnSlideComplete();
  return &turret.object();
}

}  // namespace KTV
