#include "game/player/Inventory.h"

#include <stdexcept>

#include "GCore/core/GCore.h"
#include "GCore/core/ICard.h"
#include "GCore/core/Inventory.h"
#include "base/Log.h"
#include "engine/core/Type.h"
#include "game/framework/AudioController.h"
#include "game/framework/LevelController.h"
#include "game/framework/PlayerSkinController.h"
#include "game/levels/Level.h"
#include "game/levels/LevelObjectiveBase.h"
#include "game/player/DodgeReaction.h"
#include "game/player/GearBase.h"
#include "game/player/WeaponBase.h"

namespace KTV {

void describe(engine::Type<Inventory>& type) {
  type.field("allWeapons", &Inventory::allWeapons_).required();
  type.field("allGear", &Inventory::allGear_).required();
  type.field("allUltimates", &Inventory::allUltimates_);
  type.field("audioController", &Inventory::audioController_).onlyAsset();
  type.field("changeWeaponSound", &Inventory::changeWeaponSound_);
  type.field("playerSkinControllerInfo", &Inventory::playerSkinControllerInfo_).onlyAsset();
  type.field("dodgeReaction", &Inventory::dodgeReaction_).onlyAsset();
}
static engine::Registered<Inventory> registered;

// --- cards ---

void Inventory::InitializeCache() {
  if (!weaponsByIds_.empty()) return;
  const auto add = [](auto& map, auto* card) {
    if (!map.emplace(card->getId(), card).second) {
      throw std::runtime_error("two cards have the id '" + card->getId() + "'");
    }
  };
  for (WeaponBase* weapon : allWeapons_) add(weaponsByIds_, weapon);
  for (GearBase* gear : allGear_) add(gearByIds_, gear);
  for (GearBase* ultimate : allUltimates_) add(gearByIds_, ultimate);
}

const std::map<std::string, WeaponBase*>& Inventory::WeaponsByIds() {
  InitializeCache();
  return weaponsByIds_;
}
const std::map<std::string, GearBase*>& Inventory::GearByIds() {
  InitializeCache();
  return gearByIds_;
}

namespace {

// The one that the player has equipped, or the first: a card whose gun isn't made yet must not end the game.
template <class T>
T* equipped(const kvlib::ICard* card, const std::map<std::string, T*>& byIds, const std::vector<T*>& all) {
  if (!card) return all.front();
  auto it = byIds.find(card->getId());
  if (it != byIds.end()) return it->second;
  base::Log::error("The loadout has no '" + card->getId() + "'");
  return all.front();
}

LevelObjectiveBase* objective() {
  const Level* level = LevelController::Instance()->CurrentLevel();
  return level ? level->LevelObjective() : nullptr;
}

}  // namespace

WeaponBase* Inventory::GetPreviousWeapon() {
  if (objective() && objective()->EquipWeapon()) return objective()->EquipWeapon();
  return equipped(kvlib::GCore::get().getInventory().getEquippedWeapon(), WeaponsByIds(), allWeapons_);
}

GearBase* Inventory::GetPreviousGear() {
  if (objective() && objective()->EquipGear()) return objective()->EquipGear();
  return equipped(kvlib::GCore::get().getInventory().getEquippedGear(), GearByIds(), allGear_);
}

// --- what the character carries ---

void Inventory::Initialize() {
  ChangeWeapon(currentWeapon_ ? *currentWeapon_ : *GetPreviousWeapon());
  ChangeGear(currentGear_ ? currentGear_ : GetPreviousGear());
  const PlayerSkin* skin = playerSkinControllerInfo_->PlayerSkinController()->CurrentPlayerSkinForUltimateCheck();
  ChangeUltimate(skin ? skin->Ultimate() : nullptr);
}

void Inventory::ChangeWeapon(WeaponBase& weapon) {
  if (currentWeapon_ == &weapon && weapon.IsEquipped()) return;
  if (currentWeapon_ && currentWeapon_->IsEquipped()) currentWeapon_->Unequip();
  currentWeapon_ = &weapon;
  weapon.Equip();
  weapon.UpdateWeapon();
  if (audioController_) audioController_->PlayPlayerSound(changeWeaponSound_);
}

void Inventory::change(GearBase*& current, GearBase* next) {
  if (next && current == next && next->IsEquipped()) return;
  if (current && current->IsEquipped()) current->Unequip();
  current = next;
  if (!next) return;
  next->Equip();
  next->UpdateGear();
}

void Inventory::ChangeGear(GearBase* gear) { change(currentGear_, gear); }
void Inventory::ChangeUltimate(GearBase* ultimate) { change(currentUltimate_, ultimate); }

void Inventory::UpdateCurrentWeapons() {
  if (currentWeapon_ && currentWeapon_->IsEquipped()) currentWeapon_->UpdateWeapon();
  if (currentGear_ && currentGear_->IsEquipped()) currentGear_->UpdateGear();
  if (currentUltimate_ && currentUltimate_->IsEquipped()) currentUltimate_->UpdateGear();
}

void Inventory::LateUpdateCurrentWeapons() {
  if (currentWeapon_ && currentWeapon_->IsEquipped()) currentWeapon_->LateUpdateWeapon();
}

void Inventory::Reset() {
  const auto drop = [](auto*& carried) {
    if (carried && carried->IsEquipped()) {
      carried->Unequip();
      carried->Reset();
    }
    carried = nullptr;
  };
  drop(currentWeapon_);
  drop(currentGear_);
  drop(currentUltimate_);
}

}  // namespace KTV
