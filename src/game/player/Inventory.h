#pragma once

#include <map>

#include "engine/core/Asset.h"
#include "game/framework/Types.h"

namespace KTV {

// What the character can carry into a level, and what it carries. Not the game core's record of the player's cards.
class Inventory : public engine::Asset {
 public:
  const std::vector<WeaponBase*>& AllWeapons() const { return allWeapons_; }
  const std::vector<GearBase*>& AllGear() const { return allGear_; }
  const std::vector<GearBase*>& AllUltimates() const { return allUltimates_; }
  const std::map<std::string, WeaponBase*>& WeaponsByIds();
  const std::map<std::string, GearBase*>& GearByIds();          // ultimates as well
  WeaponBase* CurrentWeapon() const { return currentWeapon_; }  // may be none, like the next two
  GearBase* CurrentGear() const { return currentGear_; }
  GearBase* CurrentUltimate() const { return currentUltimate_; }
  DodgeReaction* Dodge() const { return dodgeReaction_; }

  void Initialize();  // at each level's set-up
  void ChangeWeapon(WeaponBase& weapon);
  void ChangeGear(GearBase* gear);
  void ChangeUltimate(GearBase* ultimate);
  void UpdateCurrentWeapons();      // each frame
  void LateUpdateCurrentWeapons();  // late in each frame
  void Reset();                     // at each level's end

 private:
  friend void describe(engine::Type<Inventory>& type);
  void InitializeCache();
  WeaponBase* GetPreviousWeapon();
  GearBase* GetPreviousGear();
  static void change(GearBase*& current, GearBase* next);
  std::vector<WeaponBase*> allWeapons_;
  std::vector<GearBase*> allGear_, allUltimates_;
  AudioController* audioController_ = nullptr;
  std::string changeWeaponSound_;
  PlayerSkinControllerInfo* playerSkinControllerInfo_ = nullptr;
  DodgeReaction* dodgeReaction_ = nullptr;
  WeaponBase* currentWeapon_ = nullptr;
  GearBase *currentGear_ = nullptr, *currentUltimate_ = nullptr;
  std::map<std::string, WeaponBase*> weaponsByIds_;
  std::map<std::string, GearBase*> gearByIds_;
};

}  // namespace KTV
