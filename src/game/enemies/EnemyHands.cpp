/*
 * Tracks at most one weapon per type, from being set to being fired, dropped or despawned. Firing
 * releases the entry at once, while dropping keeps it until OnWeaponDropComplete reports the end
 * of the drop.
 */
#include "game/enemies/EnemyHands.h"

#include "game/enemies/weapons/EnemyWeaponController.h"

namespace KTV {

EnemyWeaponController* EnemyHands::GetWeapon(EnemyWeaponType type) const {
  auto it = weaponByType_.find(type);
  return it == weaponByType_.end() ? nullptr : it->second.get();
}

void EnemyHands::SetWeapon(EnemyWeaponType type, EnemyWeaponController* weapon) {
  // Discards the previous weapon first, so passing null just empties the slot.
  DespawnWeapon(type);
  if (weapon) weaponByType_[type] = weapon;
}

void EnemyHands::FireWeapon(EnemyWeaponType type, EnemyWeaponDynamicBehaviour* dynamicBehaviour) {
  EnemyWeaponController* weapon = GetWeapon(type);
  if (!weapon) return;
  weapon->ToDynamic(dynamicBehaviour);
  weapon->ActivateCollider(true);
  weaponByType_.erase(type);
}

void EnemyHands::DropWeapon(EnemyWeaponType type) {
  if (EnemyWeaponController* weapon = GetWeapon(type)) weapon->Drop(type);
}

void EnemyHands::DespawnWeapon(EnemyWeaponType type) {
  if (EnemyWeaponController* weapon = GetWeapon(type)) weapon->Discard();
  weaponByType_.erase(type);
}

void EnemyHands::OnWeaponDropComplete(EnemyWeaponType type, EnemyWeaponController& droppedWeapon) {
  // A replacement set during the drop stays, because only the dropped weapon itself clears the
  // entry.
  if (GetWeapon(type) == &droppedWeapon) weaponByType_.erase(type);
}

}  // namespace KTV
