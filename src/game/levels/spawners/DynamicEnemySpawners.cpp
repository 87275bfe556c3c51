#include "game/levels/spawners/DynamicEnemySpawners.h"

#include "engine/core/Type.h"
#include "game/enemies/EnemyController.h"
#include "game/enemies/EnemyVisualConfiguration.h"
#include "game/enemies/weapons/EnemyWeaponController.h"
#include "game/levels/SpawnDatabase.h"

namespace KTV {

void describe(engine::Type<DynamicEnemyControllerSpawner>& type) {
  using T = DynamicEnemyControllerSpawner;
  type.base<DynamicObjectSpawnerBase>();
  type.field("enemyAssetType", &T::enemyAssetType_).required();
  type.field("setParent", &T::setParent_);
}
void describe(engine::Type<DynamicEnemyWeaponControllerSpawner>& type) {
  type.base<DynamicObjectSpawnerBase>();
  type.field("enemyAssetType", &DynamicEnemyWeaponControllerSpawner::enemyAssetType_).required();
}
static engine::Registered<DynamicEnemyControllerSpawner> registered;
static engine::Registered<DynamicEnemyWeaponControllerSpawner> registeredWeapon;

engine::Object* DynamicEnemyControllerSpawner::SpawnObject() {
  EnemyController* enemy = SpawnDatabase::Instance()->SpawnEnemy(enemyAssetType_, object().worldPosition());
  if (!enemy) return nullptr;
  if (setParent_) enemy->object().setParent(object().parent());
  enemy->Initialize(this, EnemySpawnSource::EnvironmentObject, visualDatabase_, WeakSpotPosition::Default);
  return &enemy->object();
}

engine::Object* DynamicEnemyWeaponControllerSpawner::SpawnObject() {
  EnemyWeaponController* weapon =
      SpawnDatabase::Instance()->SpawnEnemyWeapon(enemyAssetType_, object().worldPosition());
  if (!weapon) return nullptr;
  weapon->Initialize(nullptr, nullptr, EnemyWeaponBehaviour::Static, "", this);
  weapon->ActivateCollider(true);
  return &weapon->object();
}

}  // namespace KTV
