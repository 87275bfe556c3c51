/*
 * Turns card ids into booster and vehicle cards and keeps the list of those active in the level.
 * Initialize fills the id map from the described fields and has to run before any lookup by id,
 * because registered() throws for an id that it doesn't find. UpdateActiveBoosters then builds the
 * list anew from one of two sources, the level's binder or the tutorial's info. Both paths end in
 * SetActiveBooster, which keeps a card from being listed twice.
 */
#include "game/framework/BoosterController.h"

#include <algorithm>
#include <stdexcept>

#include "engine/core/Type.h"
#include "game/framework/LevelController.h"
#include "game/levels/Level.h"
#include "game/player/BoosterBase.h"
#include "game/player/CardUpgradeInfoBase.h"

namespace KTV {

void describe(engine::Type<BoosterController>& type) {
  type.field("vestBooster", &BoosterController::vestBooster_).required();
  type.field("speedBooster", &BoosterController::speedBooster_).required();
  type.field("droneBooster", &BoosterController::droneBooster_).required();
  type.field("turretBooster", &BoosterController::turretBooster_).required();
  type.field("robotBooster", &BoosterController::robotBooster_).required();
  type.field("vehicles", &BoosterController::vehicles_).required();
}
static engine::Registered<BoosterController> registeredClass;

float BoosterController::VestBoosterValue() const {
  return vestBooster_->CardUpgradeInfo()->GetProperty(CardPropertyType::VestPoints).Value();
}

float BoosterController::SpeedBoosterMultiplierValue() const {
  return speedBooster_->CardUpgradeInfo()->GetProperty(CardPropertyType::MovementSpeedMultiplier).Value();
}

// Meant to run once: the map isn't cleared here, so a second call would throw at the first card as
// a duplicate.
void BoosterController::Initialize() {
  std::vector<CardData*> cards{vestBooster_, speedBooster_, droneBooster_, turretBooster_, robotBooster_};
  cards.insert(cards.end(), vehicles_.begin(), vehicles_.end());
  for (CardData* card : cards) {
    if (!allBoostersByBoosterIds_.emplace(card->getId(), card).second) {
      throw std::runtime_error("two boosters or vehicles have the card id '" + card->getId() + "'");
    }
  }
}

void BoosterController::UpdateActiveBoosters() {
  activeBoosters_.clear();
  Level* level = LevelController::Instance()->CurrentLevel();
  // No level, or a level without a binder, counts as the tutorial.
  if (level && level->HasLevelBinderInterface()) {
    UpdateLevelActiveBoosterTypes(*level);
  } else {
    UpdateTutorialActiveBoosterTypes();
  }
}

void BoosterController::UpdateLevelActiveBoosterTypes(Level& level) {
  for (kvlib::ICard* card : level.ActiveBoosters()) SetActiveBooster(card->getId());
  // The try levels get the vest on top of what the binder gives; if it gave the vest already, the
  // second entry is dropped.
  if (level.LevelType() == LevelType::TryWeapon || level.LevelType() == LevelType::TryTrooper) SetActiveBooster(VEST);
}

void BoosterController::UpdateTutorialActiveBoosterTypes() {
  // Without info the list stays as it is, which is empty when the call comes from
  // UpdateActiveBoosters.
  if (!tutorialBoostersInfo_) return;
  for (BoosterBase* booster : tutorialBoostersInfo_->Boosters()) SetActiveBooster(*booster);
}

void BoosterController::UpdateTutorialBoostersInfo(std::shared_ptr<TutorialBoostersInfo> tutorialBoostersInfo) {
  tutorialBoostersInfo_ = std::move(tutorialBoostersInfo);
}

BoosterController::CardData& BoosterController::registered(const std::string& boosterId) const {
  auto it = allBoostersByBoosterIds_.find(boosterId);
  if (it == allBoostersByBoosterIds_.end()) throw std::runtime_error("no booster has the card id '" + boosterId + "'");
  return *it->second;
}

bool BoosterController::IsBoosterActive(const std::string& boosterId) const {
  // Cards are compared by address, which works because the map and the list point to the same
  // objects.
  return std::find(activeBoosters_.begin(), activeBoosters_.end(), &registered(boosterId)) != activeBoosters_.end();
}

void BoosterController::SetActiveBooster(const std::string& boosterId) { SetActiveBooster(registered(boosterId)); }

void BoosterController::SetActiveBooster(CardData& booster) {
  if (std::find(activeBoosters_.begin(), activeBoosters_.end(), &booster) == activeBoosters_.end()) {
    activeBoosters_.push_back(&booster);
  }
}

}  // namespace KTV
