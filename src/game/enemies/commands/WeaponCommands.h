#pragma once

#include "engine/core/Content.h"
#include "engine/core/Math.h"
#include "engine/core/Only.h"
#include "game/enemies/EnemyAssetType.h"
#include "game/enemies/minds/ByEnemy.h"
#include "game/enemies/minds/EnemyCommand.h"
#include "game/enemies/weapons/EnemyWeaponType.h"

namespace KTV {

class EnemyWeaponDynamicBehaviour;

enum class WeaponActivationType { Equip = 0, EquipAndFire = 1, Fire = 2, Drop = 3, Despawn = 4 };
void describe(engine::Enum<WeaponActivationType>& names);

// Gives an enemy a weapon, or makes it let go of the one it has.
class WeaponAttachControlCommand : public EnemyCommand {
 public:
  void ExecuteInternal(EnemyController* enemy) override;

 private:
  friend void describe(engine::Type<WeaponAttachControlCommand>& type);
  void equip(EnemyController& enemy) const;

  WeaponActivationType type_ = WeaponActivationType::Equip;
  EnemyWeaponType weaponType_ = EnemyWeaponType::Primary;
  EnemyAssetType weaponAssetType_ = EnemyAssetType::NONE;
  std::vector<EnemyAssetType> randomWeaponAssetType_;  // one of these, unless the kind is given
  std::string attachForBoneName_;
  EnemyWeaponDynamicBehaviour* fireDynamicWeaponBehaviour_ = nullptr;
  bool attachToMaster_ = false;  // another enemy as a weapon: it dies with this one
  bool registerAsSpawnedMinion_ = false;
};

// Lets weapons rain around the player: one volley each time another command calls on it.
class AttackWeaponFromCeilingCommand : public EnemyCommand {
 public:
  void ExecuteInternal(EnemyController* enemy) override;
  void OnExplicitUpdate(EnemyController* enemy) override;
  void Dispose(EnemyController* enemy) override;

 private:
  friend void describe(engine::Type<AttackWeaponFromCeilingCommand>& type);
  float nextCentre(EnemyController& enemy);

  engine::Only<EnemyAssetLoader> assetLoader_;
  engine::Only<PoolExpander> poolExpander_;
  engine::Only<SceneEnvironmentInfo> sceneEnvironmentInfo_;
  EnemyAssetType weaponAssetType_ = EnemyAssetType::NONE;
  int weaponPoolExpansionCount_ = 0;
  EnemyWeaponDynamicBehaviour* dynamicWeaponBehaviour_ = nullptr;
  int weaponsInAttack_ = 0;
  engine::Vec2 weaponsOffsetFrom_, weaponsOffsetTo_;  // from one weapon to the next
  ByEnemy<float> attackOffsetByEnemy_;                // x of the last volley
};

}  // namespace KTV
