/*
 * Holds the five booster cards and the vehicles as described data, and two collections worked out
 * from them: the map by card id and the list of active cards. Initialize has to fill the map
 * before anything is asked for or activated by id. UpdateActiveBoosters starts the list anew, and
 * SetActiveBooster may add to it afterwards. Cards are held by plain pointer and nothing here
 * frees them.
 */
#pragma once

#include <map>

#include "GCore/core/Inventory.h"
#include "engine/core/Asset.h"
#include "game/framework/Types.h"

namespace kvlib {
class ICardDataInterface;
}

namespace KTV {

// Boosters that are active where no level binder gives them.
struct TutorialBoostersInfo {
  std::vector<BoosterBase*> boosters;
  const std::vector<BoosterBase*>& Boosters() const { return boosters; }
};

// Knows the booster and vehicle cards, and which of them are active in the level being played.
class BoosterController : public engine::Asset {
 public:
  using CardData = kvlib::ICardDataInterface;
  using Cards = kvlib::Inventory;
  // Callers ask for boosters by these ids and compare them with getId(), so each has to equal the
  // id of its card.
  static constexpr const char *VEST = Cards::BOOSTER_VEST, *SPEED = Cards::BOOSTER_SPEED, *DRONE = Cards::BOOSTER_DRONE,
                              *TURRET = Cards::BOOSTER_TURRET, *ROBOT = Cards::BOOSTER_ROBOT,
                              *MECH = Cards::VEHICLE_MECH, *TANK = Cards::VEHICLE_TANK;

  const std::vector<VehicleBase*>& Vehicles() const { return vehicles_; }
  BoosterBase* VestBooster() const { return vestBooster_; }
  BoosterBase* SpeedBooster() const { return speedBooster_; }
  BoosterBase* DroneBooster() const { return droneBooster_; }
  BoosterBase* TurretBooster() const { return turretBooster_; }
  BoosterBase* RobotBooster() const { return robotBooster_; }
  const std::map<std::string, CardData*>& AllBoostersByBoosterIds() const { return allBoostersByBoosterIds_; }
  const std::vector<CardData*>& ActiveBoosters() const { return activeBoosters_; }  // each once, in order of addition
  float VestBoosterValue() const;
  float SpeedBoosterMultiplierValue() const;

  void Initialize();
  void UpdateActiveBoosters();
  // This and the tutorial's counterpart only add; the clearing is done in UpdateActiveBoosters.
  void UpdateLevelActiveBoosterTypes(Level& level);
  void UpdateTutorialActiveBoosterTypes();
  // Takes effect at the next update of the active boosters, not at once.
  void UpdateTutorialBoostersInfo(std::shared_ptr<TutorialBoostersInfo> tutorialBoostersInfo);  // may be none

  // These fail for an id that isn't registered.
  bool IsBoosterActive(const std::string& boosterId) const;
  void SetActiveBooster(const std::string& boosterId);
  // Takes the card as it is, without looking whether it is registered.
  void SetActiveBooster(CardData& booster);

 private:
  friend void describe(engine::Type<BoosterController>& type);
  CardData& registered(const std::string& boosterId) const;

  BoosterBase* vestBooster_ = nullptr;
  BoosterBase* speedBooster_ = nullptr;
  BoosterBase* droneBooster_ = nullptr;
  BoosterBase* turretBooster_ = nullptr;
  BoosterBase* robotBooster_ = nullptr;
  std::vector<VehicleBase*> vehicles_;
  std::shared_ptr<TutorialBoostersInfo> tutorialBoostersInfo_;
  std::map<std::string, CardData*> allBoostersByBoosterIds_;
  std::vector<CardData*> activeBoosters_;
};

}  // namespace KTV
