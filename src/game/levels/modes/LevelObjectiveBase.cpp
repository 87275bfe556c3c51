/*
 * Checks the goals of challenges and lists what they pay. Each kind of goal implements
 * IsCompleteUpdate, which stores the present amount, reports it through onProgressChanged_ and
 * returns whether the target is reached. The two kill goals share updateKills and differ in the
 * count they ask for; survival reads the level's duration instead.
 */
#include "game/levels/modes/LevelObjectiveBase.h"

#include "GCore/core/GCore.h"
#include "GCore/core/Inventory.h"
#include "base/Log.h"
#include "engine/core/Type.h"
#include "game/framework/LevelController.h"
#include "game/levels/GameplayStats.h"
#include "game/levels/Level.h"
#include "game/player/BoosterBase.h"
#include "game/player/gear/GearBase.h"
#include "game/player/weapons/WeaponBase.h"

namespace KTV {

void describe(engine::Type<LevelObjectiveBase>& type) {
  using T = LevelObjectiveBase;
  type.field("objectiveTargetAmount", &T::objectiveTargetAmount_);
  type.field("equipWeapon", &T::equipWeapon_);
  type.field("equipGear", &T::equipGear_);
  type.field("inGameGear", &T::inGameGear_);
  type.field("rewardWeaponAmount", &T::rewardWeaponAmount_);
  type.field("rewardWeapon", &T::rewardWeapon_);
  type.field("rewardGearAmount", &T::rewardGearAmount_);
  type.field("rewardGear", &T::rewardGear_);
  type.field("rewardVehicleAmount", &T::rewardVehicleAmount_);
  type.field("rewardVehicle", &T::rewardVehicle_);
  type.field("rewardBoosterAmount", &T::rewardBoosterAmount_);
  type.field("rewardBooster", &T::rewardBooster_);
  type.field("objectiveDescriptionTextString", &T::objectiveDescriptionTextString_);
}
void describe(engine::Type<KillCountAnyWeaponLevelObjective>& type) { type.base<LevelObjectiveBase>(); }
void describe(engine::Type<KillCountByWeaponLevelObjective>& type) {
  using T = KillCountByWeaponLevelObjective;
  type.base<LevelObjectiveBase>();
  type.field("objectiveGear", &T::objectiveGear_).required();
  type.field("killTypeString", &T::killTypeString_);
}
void describe(engine::Type<SurviveLevelObjective>& type) { type.base<LevelObjectiveBase>(); }
static engine::Registered<KillCountAnyWeaponLevelObjective> registeredAny;
static engine::Registered<KillCountByWeaponLevelObjective> registeredByWeapon;
static engine::Registered<SurviveLevelObjective> registeredSurvive;

std::string LevelObjectiveBase::ObjectiveDescriptionText() const {
  return objectiveDescriptionTextString_.format(objectiveTargetAmount_);
}

std::vector<kvlib::ICardMeta> LevelObjectiveBase::GetLevelObjectiveRewards() const {
  std::vector<kvlib::ICardMeta> rewards;
  // An empty slot or an amount below 1 gives no reward, which matters since the amounts default to
  // 1 even where no item is set. An item without a card is logged and left out, and the others are
  // still added.
  const auto add = [&](kvlib::ICardDataInterface* item, int amount) {
    if (!item || amount <= 0) return;
    kvlib::ICard* card = kvlib::GCore::get().getInventory().getCardById(item->getId());
    if (!card)
      return base::Log::error("The task " + name() + " rewards " + item->getId() + ", which no card describes");
    rewards.emplace_back(*card, amount);
  };
  add(rewardWeapon_, rewardWeaponAmount_);
  add(rewardGear_, rewardGearAmount_);
  add(rewardVehicle_, rewardVehicleAmount_);
  add(rewardBooster_, rewardBoosterAmount_);
  return rewards;
}

// Raises the event only when the count differs, in either direction, so a fall back to 0 is
// reported too. With a target of 20, going from 19 to 20 raises (20, 20) and returns true; a
// further call with 20 returns true in silence.
bool LevelObjectiveBase::updateKills(int count) {
  if (count != objectiveCurrentAmount_) {
    objectiveCurrentAmount_ = count;
    onProgressChanged_.raise(objectiveCurrentAmount_, objectiveTargetAmount_);
  }
  return objectiveCurrentAmount_ >= objectiveTargetAmount_;
}

bool KillCountAnyWeaponLevelObjective::IsCompleteUpdate() {
  return updateKills(gameplayKillStats_->GetAllKillsCount());
}

std::string KillCountByWeaponLevelObjective::ObjectiveDescriptionText() const {
  // Here {0} is the kill type, {1} the target and {2} a sprite tag with the gear's icon, unlike
  // the base text, where {0} is the target.
  return objectiveDescriptionTextString_.format(killTypeString_.get(), objectiveTargetAmount_,
                                                engine::format("<sprite={0}>", objectiveGear_->IconAtlasIx()));
}

bool KillCountByWeaponLevelObjective::IsCompleteUpdate() {
  return updateKills(gameplayKillStats_->GetKillCount(objectiveGear_->getId()));
}

bool SurviveLevelObjective::IsCompleteUpdate() {
  // The fraction is cut off: 19.9 counts as 19, so a target of 20 needs the full 20 seconds. The
  // event is raised on every call, even within the same second.
  objectiveCurrentAmount_ = static_cast<int>(LevelController::Instance()->CurrentLevel()->CurrentDuration());
  onProgressChanged_.raise(objectiveCurrentAmount_, objectiveTargetAmount_);
  return objectiveCurrentAmount_ >= objectiveTargetAmount_;
}

}  // namespace KTV
