#include "game/enemies/weapons/EnemyWeaponType.h"

namespace KTV {

void describe(engine::Enum<EnemyWeaponBehaviour>& names) {
  names.value("Static", EnemyWeaponBehaviour::Static);
  names.value("Attached", EnemyWeaponBehaviour::Attached);
  names.value("Dynamic", EnemyWeaponBehaviour::Dynamic);
  names.value("AttachedToPlayer", EnemyWeaponBehaviour::AttachedToPlayer);
}

void describe(engine::Enum<EnemyWeaponType>& names) {
  names.value("Primary", EnemyWeaponType::Primary);
  names.value("Secondary", EnemyWeaponType::Secondary);
}

}  // namespace KTV
