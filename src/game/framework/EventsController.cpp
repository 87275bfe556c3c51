/*
 * Lets changes of a weapon's stats be heard only while that weapon is equipped; others are
 * dropped, not kept for later.
 */
#include "game/framework/EventsController.h"

#include "game/player/weapons/WeaponBase.h"

namespace KTV {

void EventsController::TriggerOnWeaponStatsChanged(WeaponBase& weapon) {
  if (weapon.IsEquipped()) OnWeaponStatsChanged.raise(weapon);
}

}  // namespace KTV
