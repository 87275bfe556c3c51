#pragma once

#include <string>

#include "engine/core/Component.h"
#include "engine/core/Math.h"
#include "ui/framework/Types.h"

namespace KTV {

class BoosterController;
class GearBase;
class PlayerStats;
class UIDefenceData;
class VehicleSpeedConfigurator;
class WeaponBase;

// What the player goes in with, in numbers: hurt a second, health and speed. What a booster or vehicle raises has a
// colour of its own.
class EquipmentPanel : public engine::Component {
 public:
  void Initalize();
  static int GetCalculatedDPS(WeaponBase* weapon, GearBase* gear);  // either may be none
  static bool HasAvailableVehicle();
  static bool CheckLevelIsTank();
  static bool CheckLevelIsMech();
  static Level* FindCurrentLevel();  // the campaign's newest; may be none

 private:
  friend void describe(engine::Type<EquipmentPanel>& type);
  void CalculateBoosters();
  void Show(engine::Label& text, const std::string& value, bool isRaised) const;

  PlayerSkinControllerInfo* playerSkinControllerInfo_ = nullptr;
  CardTileInfo* cardTileInfo_ = nullptr;
  UIDefenceData* uiDefenceData_ = nullptr;
  BoosterController* boosterController_ = nullptr;
  VehicleSpeedConfigurator* vehicleSpeedConfigurator_ = nullptr;
  PlayerStats* playerStats_ = nullptr;
  engine::Label *dmgText_ = nullptr, *healthText_ = nullptr, *speedText_ = nullptr;
  engine::Image *trooperImage_ = nullptr, *weaponImage_ = nullptr, *gearImage_ = nullptr;
  // These may all be none.
  engine::Object *homeBaseObject_ = nullptr, *speedBoosterObj_ = nullptr, *vestBoosterObj_ = nullptr,
                 *droneBoosterObj_ = nullptr, *turretBoosterObj_ = nullptr, *mechBoosterObj_ = nullptr,
                 *tankBoosterObj_ = nullptr;
  engine::Color changeColor_;
  int totalDMG_ = 0;
};

}  // namespace KTV
