#pragma once

#include <map>

#include "engine/core/Asset.h"
#include "engine/core/Only.h"
#include "game/framework/Types.h"

namespace KTV {

class Drone;
class HumanoidAutoAimCompanion;
class TurretCompanion;

// What a vehicle brings along instead of the player's own.
struct VehicleArms {
  WeaponBase* weapon = nullptr;
  GearBase* gear = nullptr;  // may be none
  bool isInitialized = false;
};
void describe(engine::Type<VehicleArms>& type);

// What the character can carry into a level, and what it carries. Not the game core's record of the player's cards.
class Inventory : public engine::Asset {
 public:
  const std::vector<WeaponBase*>& AllWeapons() const { return allWeapons_; }
  const std::vector<GearBase*>& AllGear() const { return allGear_; }
  const std::vector<GearBase*>& AllUltimates() const { return allUltimates_; }
  const VehicleArms& ArmsOf(PlayerSkinType vehicle) const { return vehicles_.at(vehicle); }
  Drone* DronePrefab() const { return dronePrefab_; }  // what the boosters bring
  TurretCompanion* TurretPrefab() const { return turretPrefab_; }
  HumanoidAutoAimCompanion* RobotPrefab() const { return robotPrefab_; }
  const std::map<std::string, WeaponBase*>& WeaponsByIds();
  const std::map<std::string, GearBase*>& GearByIds();          // ultimates as well
  WeaponBase* CurrentWeapon() const { return currentWeapon_; }  // may be none, like the next two
  GearBase* CurrentGear() const { return currentGear_; }
  GearBase* CurrentUltimate() const { return currentUltimate_; }
  engine::Only<DodgeReaction> Dodge() const { return {}; }

  void Initialize();  // at each level's set-up
  void ChangeWeapon(WeaponBase& weapon);
  void ChangeGear(GearBase* gear);
  void ChangeUltimate(GearBase* ultimate);
  void UpdateCurrentWeapons();      // each frame
  void LateUpdateCurrentWeapons();  // late in each frame
  void Reset();                     // at each level's end

  // By gear and dodge: the weapon is lowered while the hands are busy.
  void ActivateGear(bool unequipWeapon);
  void ActivateUltimate(bool unequipWeapon);  // not while the gear is in use
  void DeactivateGearOrUltimate(bool equipWeapon);
  void ActivateDodge(bool unequipWeapon);

  // Whether they did. The first three need something to equip.
  bool TryEquipCurrentWeapon();
  bool TryEquipCurrentGear();
  bool TryEquipCurrentUltimate();
  bool TryUnequipCurrentWeapon();
  bool TryUnequipCurrentGear();
  bool TryUnequipCurrentUltimate();

  WeaponBase* GetPreviousWeapon();  // what a level begins with
  GearBase* GetPreviousGear();

 private:
  friend void describe(engine::Type<Inventory>& type);
  void InitializeCache();
  void initializeWeaponsAndGear();
  VehicleArms* vehicle();  // none on foot
  template <class T>
  static bool tryEquip(T* card);
  template <class T>
  static bool tryUnequip(T* card);
  static void change(GearBase*& current, GearBase* next, void (GearBase::*update)());
  void play(const std::string& sound) const;

  std::vector<WeaponBase*> allWeapons_;
  std::vector<GearBase*> allGear_, allUltimates_;
  std::map<PlayerSkinType, VehicleArms> vehicles_;
  Drone* dronePrefab_ = nullptr;
  TurretCompanion* turretPrefab_ = nullptr;
  HumanoidAutoAimCompanion* robotPrefab_ = nullptr;
  engine::Only<AudioController> audioController_;
  std::string changeWeaponSound_, dodgeSound_;
  engine::Only<PlayerSkinControllerInfo> playerSkinControllerInfo_;

  WeaponBase* currentWeapon_ = nullptr;
  GearBase *currentGear_ = nullptr, *currentUltimate_ = nullptr;
  bool hasInitializedWeaponsAndGear_ = false;  // once in the process; a vehicle's own when it is first played
  std::map<std::string, WeaponBase*> weaponsByIds_;
  std::map<std::string, GearBase*> gearByIds_;
};

}  // namespace KTV
