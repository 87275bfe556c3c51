#pragma once

#include "GCore/core/ICardMeta.h"
#include "base/Event.h"
#include "engine/core/Asset.h"
#include "engine/core/Only.h"
#include "engine/core/Texts.h"
#include "game/framework/Types.h"

namespace KTV {

class GameplayKillStats;

// What a challenge asks for, with which weapon and gear, and what it gives.
class LevelObjectiveBase : public engine::Asset {
 public:
  using OnProgressChangedEvent = base::Event<int, int>;  // the amount so far, the amount to reach

  virtual std::string ObjectiveDescriptionText() const;
  virtual bool IsCompleteUpdate() = 0;  // each frame of the run
  std::vector<kvlib::ICardMeta> GetLevelObjectiveRewards() const;

  WeaponBase* Weapon() const { return equipWeapon_; }  // none: what the player carries
  GearBase* Gear() const { return equipGear_; }
  GearBase* InGameGear() const { return inGameGear_; }
  OnProgressChangedEvent& OnProgressChanged() { return onProgressChanged_; }
  int ObjectiveTargetAmount() const { return objectiveTargetAmount_; }
  int ObjectiveCurrentAmount() const { return objectiveCurrentAmount_; }

 protected:
  friend void describe(engine::Type<LevelObjectiveBase>& type);
  bool updateKills(int count);

  int objectiveTargetAmount_ = 20;  // kills or seconds
  WeaponBase* equipWeapon_ = nullptr;
  GearBase* equipGear_ = nullptr;
  GearBase* inGameGear_ = nullptr;  // shown with the challenge
  int rewardWeaponAmount_ = 1;
  WeaponBase* rewardWeapon_ = nullptr;
  int rewardGearAmount_ = 1;
  GearBase* rewardGear_ = nullptr;
  int rewardVehicleAmount_ = 1;
  VehicleBase* rewardVehicle_ = nullptr;
  int rewardBoosterAmount_ = 1;
  BoosterBase* rewardBooster_ = nullptr;
  engine::LocalText objectiveDescriptionTextString_;
  OnProgressChangedEvent onProgressChanged_;
  int objectiveCurrentAmount_ = 0;
};
void describe(engine::Type<LevelObjectiveBase>& type);

// So many enemies, whatever they die of.
class KillCountAnyWeaponLevelObjective : public LevelObjectiveBase {
 public:
  bool IsCompleteUpdate() override;

 private:
  friend void describe(engine::Type<KillCountAnyWeaponLevelObjective>& type);
  engine::Only<GameplayKillStats> gameplayKillStats_;
};

// So many enemies that die of one gear.
class KillCountByWeaponLevelObjective : public LevelObjectiveBase {
 public:
  std::string ObjectiveDescriptionText() const override;  // with the gear's icon in it
  bool IsCompleteUpdate() override;

 private:
  friend void describe(engine::Type<KillCountByWeaponLevelObjective>& type);
  GearBase* objectiveGear_ = nullptr;
  engine::LocalText killTypeString_;
  engine::Only<GameplayKillStats> gameplayKillStats_;
};

// Living that many seconds.
class SurviveLevelObjective : public LevelObjectiveBase {
 public:
  bool IsCompleteUpdate() override;
};

}  // namespace KTV
