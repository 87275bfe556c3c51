/*
 * Names the parts of enemies, player and surroundings that a hit can land on.
 */
#pragma once

#include "engine/core/Content.h"

namespace KTV {

// What part of what a hit target is.
enum class InteractableType {
  // The values count up from 0, so one inserted in the middle shifts all after it.
  Ground = 0,
  EnemyCore,
  EnemyHead,
  EnemyHandFront,
  EnemyHandBack,
  EnemyLeg,
  PlayerUpperBody,
  PlayerLowerBody,
  EnemyAttack,
  PlayerHead,
  PhysicsLight,
  EnemyWeakSpotLeft,
  EnemyWeakSpotRight,
  EnemyWeakSpotBottom,
  EnemyWeakSpotLeg,
  EnemyWeakSpotFace,
  EnemyWeakSpotHead,
  EnemyWeakSpotBody,
  SupportEquipment,
  EnemyPrimaryWeapon,
  EnemySecondaryWeapon,
  None,
  EnemyAttackNoAimAssist,
  EnvironmentInteractable,
};
void describe(engine::Enum<InteractableType>& names);

}  // namespace KTV
