#pragma once

#include "engine/core/Only.h"
#include "game/levels/spawners/DynamicObjectSpawnerBase.h"

namespace KTV {

class Drone;
class TurretCompanion;

// A drone for whoever has the drone's booster.
class DynamicDroneSpawner : public DynamicObjectSpawnerBase {
 private:
  friend void describe(engine::Type<DynamicDroneSpawner>& type);
  engine::Object* SpawnObject() override;
  engine::Only<BoosterController> boosterController_;
  Drone* dronePrefab_ = nullptr;
};

// A turret for whoever has the turret's booster, or for everybody.
class DynamicTurretSpawner : public DynamicObjectSpawnerBase {
 private:
  friend void describe(engine::Type<DynamicTurretSpawner>& type);
  engine::Object* SpawnObject() override;
  engine::Only<BoosterController> boosterController_;
  float spawnHeight_ = 0;
  bool isForEverybody_ = false;
  TurretCompanion* turretPrefab_ = nullptr;
};

}  // namespace KTV
