#include "game/levels/InteractableType.h"

namespace KTV {

void describe(engine::Enum<InteractableType>& names) {
  using T = InteractableType;
  names.value("Ground", T::Ground);
  names.value("EnemyCore", T::EnemyCore);
  names.value("EnemyHead", T::EnemyHead);
  names.value("EnemyHandFront", T::EnemyHandFront);
  names.value("EnemyHandBack", T::EnemyHandBack);
  names.value("EnemyLeg", T::EnemyLeg);
  names.value("PlayerUpperBody", T::PlayerUpperBody);
  names.value("PlayerLowerBody", T::PlayerLowerBody);
  names.value("EnemyAttack", T::EnemyAttack);
  names.value("PlayerHead", T::PlayerHead);
  names.value("PhysicsLight", T::PhysicsLight);
  names.value("EnemyWeakSpotLeft", T::EnemyWeakSpotLeft);
  names.value("EnemyWeakSpotRight", T::EnemyWeakSpotRight);
  names.value("EnemyWeakSpotBottom", T::EnemyWeakSpotBottom);
  names.value("EnemyWeakSpotLeg", T::EnemyWeakSpotLeg);
  names.value("EnemyWeakSpotFace", T::EnemyWeakSpotFace);
  names.value("EnemyWeakSpotHead", T::EnemyWeakSpotHead);
  names.value("EnemyWeakSpotBody", T::EnemyWeakSpotBody);
  names.value("SupportEquipment", T::SupportEquipment);
  names.value("EnemyPrimaryWeapon", T::EnemyPrimaryWeapon);
  names.value("EnemySecondaryWeapon", T::EnemySecondaryWeapon);
  names.value("None", T::None);
  names.value("EnemyAttackNoAimAssist", T::EnemyAttackNoAimAssist);
  names.value("EnvironmentInteractable", T::EnvironmentInteractable);
}

}  // namespace KTV
