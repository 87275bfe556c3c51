#pragma once

#include <string>

#include "engine/core/Component.h"
#include "engine/core/Math.h"
#include "engine/core/Only.h"
#include "game/levels/CoreEnums.h"
#include "game/player/PlayerSkinType.h"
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
  // The level to come, from the next Initalize on; without one it's the campaign's newest.
  void SetLevel(LevelType type, const Level* level) { levelType_ = type, level_ = level; }
  static int GetCalculatedDPS(WeaponBase* weapon, GearBase* gear);  // either may be none
  bool HasAvailableVehicle() const;
  bool CheckLevelIsTank() const { return PlaysAs(PlayerSkinType::Tank); }
  bool CheckLevelIsMech() const { return PlaysAs(PlayerSkinType::Mech); }
  static Level* FindCurrentLevel();  // the campaign's newest; may be none

 private:
  friend void describe(engine::Type<EquipmentPanel>& type);
  void CalculateBoosters();
  bool ComesAlong(const char* card) const;
  bool PlaysAs(PlayerSkinType skin) const;
  void Show(engine::Label& text, const std::string& value, bool isRaised) const;

  engine::Only<PlayerSkinControllerInfo> playerSkinControllerInfo_;
  engine::Only<CardTileInfo> cardTileInfo_;
  engine::Only<UIDefenceData> uiDefenceData_;
  engine::Only<BoosterController> boosterController_;
  engine::Only<VehicleSpeedConfigurator> vehicleSpeedConfigurator_;
  engine::Only<PlayerStats> playerStats_;
  engine::Label *dmgText_ = nullptr, *healthText_ = nullptr, *speedText_ = nullptr;
  engine::Image *trooperImage_ = nullptr, *weaponImage_ = nullptr, *gearImage_ = nullptr;
  engine::Object *weaponBlock_ = nullptr, *gearBlock_ = nullptr;  // stay behind when he rides
  // These may all be none.
  engine::Object *homeBaseObject_ = nullptr, *speedBoosterObj_ = nullptr, *vestBoosterObj_ = nullptr,
                 *droneBoosterObj_ = nullptr, *turretBoosterObj_ = nullptr, *mechBoosterObj_ = nullptr,
                 *tankBoosterObj_ = nullptr;
  engine::Color changeColor_;
  LevelType levelType_ = LevelType::Normal;
  const Level* level_ = nullptr;
  int totalDMG_ = 0;
};

}  // namespace KTV
