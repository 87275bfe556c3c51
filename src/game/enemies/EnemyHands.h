#pragma once

#include <map>

#include "engine/core/Object.h"
#include "game/framework/Types.h"

namespace KTV {

// What an enemy holds, a weapon in each hand, until it throws, drops or loses it.
class EnemyHands {
 public:
  EnemyWeaponController* GetWeapon(EnemyWeaponType type) const;  // may be none
  void SetWeapon(EnemyWeaponType type, EnemyWeaponController* weapon);
  void FireWeapon(EnemyWeaponType type, EnemyWeaponDynamicBehaviour* dynamicBehaviour);
  void DropWeapon(EnemyWeaponType type);
  void DespawnWeapon(EnemyWeaponType type);
  void OnWeaponDropComplete(EnemyWeaponType type, EnemyWeaponController& droppedWeapon);

 protected:
  std::map<EnemyWeaponType, engine::LifeRef<EnemyWeaponController>> weaponByType_;
};

}  // namespace KTV
