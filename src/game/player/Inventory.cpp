/*
 * Decides which weapon, gear and ultimate the character carries, and puts them in and out of the
 * hands. Initialize fills the three current slots, the update methods drive what is equipped, and
 * Reset empties the slots again. The weapon and gear come from the vehicle, else from the level's
 * objective, else from the loadout, while the ultimate comes from the skin. Gear, ultimates and
 * dodges may put the weapon away when they start, and DeactivateGearOrUltimate brings it back.
 */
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
#include "game/levels/modes/LevelObjectiveBase.h"
#include "game/player/DodgeReaction.h"
#include "game/player/PlayerSkinType.h"
#include "game/player/companions/Drone.h"
#include "game/player/companions/HumanoidAutoAimCompanion.h"
#include "game/player/companions/TurretCompanion.h"
#include "game/player/gear/GearBase.h"
#include "game/player/weapons/WeaponBase.h"

namespace KTV {

void describe(engine::Type<VehicleArms>& type) {
  type.field("weapon", &VehicleArms::weapon).required();
  type.field("gear", &VehicleArms::gear);
}
void describe(engine::Type<Inventory>& type) {
  // Weapons and gear are required because their first entries are the fallback in equipped(), and
  // front() of an empty vector is undefined. Ultimates and vehicles have no such fallback and may
  // be missing.
  type.field("allWeapons", &Inventory::allWeapons_).required();
  type.field("allGear", &Inventory::allGear_).required();
  type.field("allUltimates", &Inventory::allUltimates_);
  type.field("vehicles", &Inventory::vehicles_);
  type.field("dronePrefab", &Inventory::dronePrefab_);
  type.field("turretPrefab", &Inventory::turretPrefab_);
  type.field("robotPrefab", &Inventory::robotPrefab_);
  type.field("changeWeaponSound", &Inventory::changeWeaponSound_);
  type.field("dodgeSound", &Inventory::dodgeSound_);
}
static engine::Registered<Inventory> registered;

// --- cards ---

void Inventory::InitializeCache() {
  // Both maps are filled in the same pass, so a filled weapon map stands for both.
  if (!weaponsByIds_.empty()) return;
  const auto add = [](auto& map, auto* card) {
    // emplace keeps the first entry when the id is taken and reports false. Gear and ultimates
    // share one map, so an ultimate can't have the id of a piece of gear either.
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
  // No card means that nothing is equipped, which is normal and not logged. A card with an unknown
  // id is logged, and the first entry is used as well.
  if (!card) return all.front();
  auto it = byIds.find(card->getId());
  if (it != byIds.end()) return it->second;
  base::Log::error("The loadout has no '" + card->getId() + "'");
  return all.front();
}

LevelObjectiveBase* objective() {
  const Level* level = LevelController::Instance()->CurrentLevel();
  // Null both when there is no level and when the level has no objective, so callers test just
  // once.
  return level ? level->LevelObjective() : nullptr;
}

}  // namespace

VehicleArms* Inventory::vehicle() {
  const PlayerSkin* skin = playerSkinControllerInfo_->PlayerSkinController()->CurrentPlayerSkin();
  // Without a skin the lookup uses Brann. A null result means that this skin has no vehicle arms,
  // and the search goes on with the objective and the loadout.
  const auto found = vehicles_.find(skin ? skin->PlayerSkinType() : PlayerSkinType::Brann);
  return found == vehicles_.end() ? nullptr : &found->second;
}

WeaponBase* Inventory::GetPreviousWeapon() {
  // A vehicle ends the search even if its weapon is null: its driver doesn't fall back to a gun
  // from the loadout. Initialize deals with that null.
  if (const VehicleArms* arms = vehicle()) return arms->weapon;
  if (objective() && objective()->Weapon()) return objective()->Weapon();
  return equipped(kvlib::GCore::get().getInventory().getEquippedWeapon(), WeaponsByIds(), allWeapons_);
}

GearBase* Inventory::GetPreviousGear() {
  if (const VehicleArms* arms = vehicle()) return arms->gear;
  if (objective() && objective()->Gear()) return objective()->Gear();
  // Unlike the weapon, gear may end up null, for a vehicle that has none, and ChangeGear accepts
  // that.
  return equipped(kvlib::GCore::get().getInventory().getEquippedGear(), GearByIds(), allGear_);
}

// --- what the character carries ---

void Inventory::Initialize() {
  // Comes first because the cards must be initialized before ChangeWeapon and ChangeGear equip
  // them.
  initializeWeaponsAndGear();
  // A weapon chosen earlier is kept. After Reset the slot is null, so the choice is made anew.
  if (!currentWeapon_) currentWeapon_ = GetPreviousWeapon();
  if (!currentWeapon_) {  // a vehicle whose gun isn't made yet
    base::Log::error("This vehicle has no weapon");
    currentWeapon_ = allWeapons_.front();
  }
  ChangeWeapon(*currentWeapon_);
  currentWeapon_->CreatePools();
  ChangeGear(currentGear_ ? currentGear_ : GetPreviousGear());
  if (currentGear_) currentGear_->CreatePools();
  const PlayerSkin* skin = playerSkinControllerInfo_->PlayerSkinController()->CurrentPlayerSkinForUltimateCheck();
  ChangeUltimate(skin ? skin->Ultimate() : nullptr);
  if (currentUltimate_) currentUltimate_->CreatePools();
}

void Inventory::initializeWeaponsAndGear() {
  const auto initialize = [](const auto& cards) {
    for (size_t i = 0; i < cards.size(); ++i) cards[i]->Initialize(static_cast<int>(i));
  };
  // exchange sets the flag and returns its old value, so the lists are initialized just once. Each
  // card gets its position in its list: the third weapon gets 2.
  if (!std::exchange(hasInitializedWeaponsAndGear_, true)) {
    initialize(allWeapons_);
    initialize(allGear_);
    initialize(allUltimates_);
  }
  VehicleArms* arms = vehicle();
  // Each vehicle has its own flag, because a later call may find another skin with another
  // vehicle. Its arms aren't taken from the lists and get -1 instead of a position.
  if (!arms || std::exchange(arms->isInitialized, true)) return;
  if (arms->weapon) arms->weapon->Initialize(-1);
  if (arms->gear) arms->gear->Initialize(-1);
}

void Inventory::ChangeWeapon(WeaponBase& weapon) {
  // Choosing the weapon that is already in the hands does nothing, so it gives no free reload and
  // no sound. The same weapon put away goes through the whole change.
  if (currentWeapon_ == &weapon && weapon.IsEquipped()) return;
  // Must run before the slot is overwritten, since it acts on currentWeapon_; otherwise the old
  // weapon would stay equipped.
  TryUnequipCurrentWeapon();
  currentWeapon_ = &weapon;
  weapon.ReloadClip();
  TryEquipCurrentWeapon();
  weapon.UpdateWeapon();
  play(changeWeaponSound_);
}

void Inventory::change(GearBase*& current, GearBase* next, void (GearBase::*update)()) {
  // A null next skips this return, so the old card is put away and the slot becomes empty.
  if (next && current == next && next->IsEquipped()) return;
  tryUnequip(current);
  current = next;
  if (!next) return;
  // The member pointer lets gear and ultimates share this method: right after equipping, it calls
  // UpdateGear for the one and UpdateUltimate for the other.
  next->Equip();
  (next->*update)();
}

void Inventory::ChangeGear(GearBase* gear) { change(currentGear_, gear, &GearBase::UpdateGear); }
void Inventory::ChangeUltimate(GearBase* ultimate) { change(currentUltimate_, ultimate, &GearBase::UpdateUltimate); }

template <class T>
bool Inventory::tryEquip(T* card) {
  // The card must not be null here, unlike in tryUnequip. The result tells whether anything
  // changed, which DeactivateGearOrUltimate uses.
  if (card->IsEquipped()) return false;
  card->Equip();
  return true;
}

template <class T>
bool Inventory::tryUnequip(T* card) {
  if (!card || !card->IsEquipped()) return false;
  card->Unequip();
  return true;
}

bool Inventory::TryEquipCurrentWeapon() { return tryEquip(currentWeapon_); }
bool Inventory::TryEquipCurrentGear() { return tryEquip(currentGear_); }
bool Inventory::TryEquipCurrentUltimate() { return tryEquip(currentUltimate_); }
bool Inventory::TryUnequipCurrentWeapon() { return tryUnequip(currentWeapon_); }
bool Inventory::TryUnequipCurrentGear() { return tryUnequip(currentGear_); }
bool Inventory::TryUnequipCurrentUltimate() { return tryUnequip(currentUltimate_); }

void Inventory::UpdateCurrentWeapons() {
  // A weapon that is put away during a throw keeps its slot but gets no updates until it is
  // equipped again.
  if (currentWeapon_ && currentWeapon_->IsEquipped()) currentWeapon_->UpdateWeapon();
  if (currentGear_ && currentGear_->IsEquipped()) currentGear_->UpdateGear();
  if (currentUltimate_ && currentUltimate_->IsEquipped()) currentUltimate_->UpdateUltimate();
  if (Dodge()) Dodge()->UpdateDodgeReaction();
}

void Inventory::LateUpdateCurrentWeapons() {
  if (currentWeapon_ && currentWeapon_->IsEquipped()) currentWeapon_->LateUpdateWeapon();
}

// --- gear and dodge ---

void Inventory::ActivateGear(bool unequipWeapon) {
  if (unequipWeapon) TryUnequipCurrentWeapon();
  // Gear must be in the slot, as the pointer isn't tested.
  currentGear_->StartAttacking();
}

void Inventory::ActivateUltimate(bool unequipWeapon) {
  // Gear in use blocks the ultimate. The check comes before the weapon is put away, so a refused
  // ultimate leaves the weapon in the hands.
  if (currentGear_ && currentGear_->IsAttacking()) return;
  if (unequipWeapon) TryUnequipCurrentWeapon();
  currentUltimate_->StartAttacking();
}

void Inventory::DeactivateGearOrUltimate(bool equipWeapon) {
  // The order matters: the slot is tested before TryEquipCurrentWeapon uses it, and the extra
  // update follows only if the weapon really had been away.
  if (equipWeapon && currentWeapon_ && TryEquipCurrentWeapon()) currentWeapon_->UpdateWeapon();
}

void Inventory::ActivateDodge(bool unequipWeapon) {
  if (unequipWeapon) TryUnequipCurrentWeapon();
  play(dodgeSound_);
  // There must be a dodge reaction at this point, whereas UpdateCurrentWeapons and Reset allow for
  // none.
  Dodge()->StartDodging();
}

void Inventory::play(const std::string& sound) const {
  if (audioController_) audioController_->PlayPlayerSound(sound);
}

void Inventory::Reset() {
  const auto reset = [](auto* card) {
    // Gear and ultimates are reset only if they were equipped; a null slot is skipped by the same
    // test.
    if (tryUnequip(card)) card->Reset();
  };
  // Gear that is put away in the middle of a throw finds no weapon to bring back into the hands, which may be dead.
  if (WeaponBase* weapon = std::exchange(currentWeapon_, nullptr)) {
    tryUnequip(weapon);
    // The weapon is reset even when tryUnequip had nothing to do, for it may have been put away
    // for a throw or a dodge.
    weapon->Reset();
  }
  reset(currentGear_);
  reset(currentUltimate_);
  // With all the slots empty, the next Initialize picks weapon and gear from the vehicle,
  // objective or loadout of that moment.
  currentGear_ = currentUltimate_ = nullptr;
  if (Dodge()) Dodge()->Reset();
}

}  // namespace KTV
