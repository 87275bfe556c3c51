#include "ui/home/entry/EquipmentPanel.h"

#include "GCore/core/GCore.h"
#include "GCore/core/ICard.h"
#include "GCore/core/Inventory.h"
#include "GCore/core/InventoryInternal.h"
#include "GCore/core/LevelBinder.h"
#include "GCore/economy/HomeBase.h"
#include "GCore/economy/Troopers.h"
#include "base/Rounding.h"
#include "engine/core/Type.h"
#include "engine/ui/Image.h"
#include "engine/ui/Label.h"
#include "game/framework/BoosterController.h"
#include "game/framework/LevelController.h"
#include "game/framework/PlayerSkinController.h"
#include "game/levels/Level.h"
#include "game/player/BoosterBase.h"
#include "game/player/CardUpgradeInfoBase.h"
#include "game/player/Inventory.h"
#include "game/player/PlayerSkin.h"
#include "game/player/PlayerStats.h"
#include "game/player/VehicleSpeedConfigurator.h"
#include "game/player/companions/Drone.h"
#include "game/player/companions/TurretCompanion.h"
#include "game/player/gear/GearBase.h"
#include "game/player/weapons/WeaponBase.h"
#include "ui/chests_cards/cards/CardTileInfo.h"
#include "ui/home/UIDefenceData.h"

namespace KTV {

using B = BoosterController;
constexpr auto CURRENT_LEVEL = CardUpgradePropertyValueType::CurrentLevel;
constexpr int NORMAL_SPEED = 100;  // percent

void describe(engine::Type<EquipmentPanel>& type) {
  using T = EquipmentPanel;
  type.field("dmgText", &T::dmgText_).required();
  type.field("healthText", &T::healthText_).required();
  type.field("speedText", &T::speedText_).required();
  type.field("trooperImage", &T::trooperImage_).required();
  type.field("weaponImage", &T::weaponImage_).required();
  type.field("gearImage", &T::gearImage_).required();
  type.field("weaponBlock", &T::weaponBlock_).required();
  type.field("gearBlock", &T::gearBlock_).required();
  type.field("homeBaseObject", &T::homeBaseObject_);
  type.field("speedBoosterObj", &T::speedBoosterObj_);
  type.field("vestBoosterObj", &T::vestBoosterObj_);
  type.field("droneBoosterObj", &T::droneBoosterObj_);
  type.field("turretBoosterObj", &T::turretBoosterObj_);
  type.field("mechBoosterObj", &T::mechBoosterObj_);
  type.field("tankBoosterObj", &T::tankBoosterObj_);
  type.field("changeColor", &T::changeColor_);
}
static engine::Registered<EquipmentPanel> registered;

static void Set(engine::Object* object, bool active) {
  if (object) object->setActive(active);
}

int EquipmentPanel::GetCalculatedDPS(WeaponBase* weapon, GearBase* gear) {
  int sum = 0;
  if (weapon) sum += base::roundEven(weapon->GetDamagePerSecond(CURRENT_LEVEL) * weapon->UIDamageMultiplier());
  if (gear) sum += base::roundEven(gear->GetDamagePerSecond(CURRENT_LEVEL) * gear->UIDamageMultiplier());
  return sum;
}

Level* EquipmentPanel::FindCurrentLevel() {
  kvlib::LevelBinder* newest = kvlib::GCore::get().getNewestLevelForType(kvlib::LevelType::Normal);
  if (!newest) return nullptr;
  for (World* world : LevelController::Instance()->Worlds()) {
    if (world->getId() != newest->getWorldId()) continue;
    for (Level* level : world->Levels()) {
      if (level->LevelTotalIndex() == newest->getTotalIndex()) return level;
    }
    return nullptr;
  }
  return nullptr;
}

// What was chosen for a siege stays chosen, but goes into no level of the campaign.
bool EquipmentPanel::ComesAlong(const char* id) const {
  kvlib::GCore& core = kvlib::GCore::get();
  kvlib::ICard& card = *core.getInventory().getCardById(id);
  return card.boosterIsActive() && core.getInventoryInternal().boosterIsAvailableForLevel(levelType_, card);
}

bool EquipmentPanel::PlaysAs(PlayerSkinType skin) const {
  if (levelType_ != LevelType::Normal) return false;
  const Level* level = level_ ? level_ : FindCurrentLevel();
  return level && level->PlayerSkin() == skin;
}

bool EquipmentPanel::HasAvailableVehicle() const {
  return ComesAlong(B::TANK) || ComesAlong(B::MECH) || CheckLevelIsTank() || CheckLevelIsMech();
}

void EquipmentPanel::Initalize() {
  kvlib::GCore& core = kvlib::GCore::get();
  const bool defends = levelType_ == LevelType::Defense;
  Set(homeBaseObject_, defends);
  totalDMG_ = defends ? uiDefenceData_->GetCurrentDefenceDMG(core.getHomeBase().getLevel()) : 0;

  const PlayerSkin& skin = *playerSkinControllerInfo_->PlayerSkinController()->PlayerSkinByTrooperId().at(
      core.getTroopers().getCurrentTrooper());
  trooperImage_->setPicture(skin.UIPlayerSkinHead());
  if (skin.HasUltimate()) totalDMG_ += skin.Ultimate()->UiUltimateDmg();

  Inventory& loadout = *playerStats_->Inventory();
  const kvlib::ICard* weapon = core.getInventory().getEquippedWeapon();
  const std::string weaponId = weapon ? weapon->getId() : kvlib::Inventory::WEAPON_PISTOL;
  weaponImage_->setPicture(cardTileInfo_->GetCardSpriteById(weaponId));
  const kvlib::ICard* gear = core.getInventory().getEquippedGear();
  if (gear) gearImage_->setPicture(cardTileInfo_->GetCardSpriteById(gear->getId()));
  const bool hasVehicle = HasAvailableVehicle();
  if (!hasVehicle) {
    totalDMG_ += GetCalculatedDPS(loadout.WeaponsByIds().at(weaponId), nullptr);
    if (gear) totalDMG_ += GetCalculatedDPS(nullptr, loadout.GearByIds().at(gear->getId()));
  }
  weaponBlock_->setActive(!hasVehicle);
  gearBlock_->setActive(!hasVehicle);
  gearImage_->object().setActive(gear);
  CalculateBoosters();
}

void EquipmentPanel::Show(engine::Label& text, const std::string& value, bool isRaised) const {
  text.setText(value);
  text.setColor(isRaised ? changeColor_ : engine::Color{1, 1, 1, 1});
}

void EquipmentPanel::CalculateBoosters() {
  const bool isTank = ComesAlong(B::TANK) || CheckLevelIsTank(), isMech = ComesAlong(B::MECH) || CheckLevelIsMech();
  int speed = NORMAL_SPEED;
  if (HasAvailableVehicle()) {
    if (isTank) speed += vehicleSpeedConfigurator_->TankSpeed();
    if (isMech) speed += vehicleSpeedConfigurator_->MechSpeed();
  }
  const bool isFast = ComesAlong(B::SPEED);
  Set(speedBoosterObj_, isFast);
  if (isFast) {
    speed = base::roundEven(speed * boosterController_->SpeedBooster()
                                        ->CardUpgradeInfo()
                                        ->GetProperty(CardPropertyType::MovementSpeedMultiplier)
                                        .GetValue(CURRENT_LEVEL));
  }
  Show(*speedText_, std::to_string(speed), isFast || speed > NORMAL_SPEED);

  const bool hasVest = ComesAlong(B::VEST);
  Set(vestBoosterObj_, hasVest);
  const int vest = hasVest ? base::roundEven(boosterController_->VestBoosterValue()) : 0;
  Show(*healthText_, std::to_string(PlayerStats::DEFAULT_HEALTH_INT + vest), hasVest);

  bool isStronger = false;
  const auto add = [&](bool isActive, engine::Object* icon, const auto& damage) {
    const bool counts = isActive && levelType_ != LevelType::Endless;
    Set(icon, counts);
    if (!counts) return;
    totalDMG_ += damage();
    isStronger = true;
  };
  Inventory& loadout = *playerStats_->Inventory();
  const auto companion = [](AutoAimCompanion& companion, const BoosterBase& booster) {
    return base::roundEven(companion.GetDamagePerSecond(CURRENT_LEVEL) * booster.UIDamageMultiplier());
  };
  add(ComesAlong(B::DRONE), droneBoosterObj_,
      [&] { return companion(*loadout.DronePrefab(), *boosterController_->DroneBooster()); });
  add(ComesAlong(B::TURRET), turretBoosterObj_,
      [&] { return companion(*loadout.TurretPrefab(), *boosterController_->TurretBooster()); });
  const auto vehicle = [&](PlayerSkinType type) {
    return GetCalculatedDPS(loadout.ArmsOf(type).weapon, loadout.ArmsOf(type).gear);
  };
  add(isMech, mechBoosterObj_, [&] { return vehicle(PlayerSkinType::Mech); });
  add(isTank, tankBoosterObj_, [&] { return vehicle(PlayerSkinType::Tank); });
  Show(*dmgText_, engine::format("{0:N0}", totalDMG_), isStronger);
}

}  // namespace KTV
