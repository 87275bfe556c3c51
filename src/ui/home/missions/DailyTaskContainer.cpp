/*
 * Adds tiles to the mission container for the cards that the mission brings. The tiles are
 * borrowed from uICardSpawner_ and listed in cards_, and they go back before another mission is
 * filled in and when the screen exits.
 */
#include "ui/home/missions/DailyTaskContainer.h"

#include "GCore/core/ICard.h"
#include "GCore/core/MissionState.h"
#include "engine/core/Type.h"
#include "ui/chests_cards/cards/CardAccessTile.h"
#include "ui/chests_cards/cards/UICardSpawner.h"

namespace KTV {

void describe(engine::Type<DailyTaskContainer>& type) {
  using T = DailyTaskContainer;
  type.base<MissionTaskContainer>();
  type.field("equipmentPlaceholder", &T::equipmentPlaceholder_).required();
}
static engine::Registered<DailyTaskContainer> registered;

void DailyTaskContainer::InitWithMissionState(std::shared_ptr<kvlib::MissionState> missionState, bool hasPlayPrice,
                                              kvlib::PurchaseCurrency currency, int price) {
  // The parameter is empty after this move, so the cards below are read from the member that the
  // base class has set.
  MissionTaskContainer::InitWithMissionState(std::move(missionState), hasPlayPrice, currency, price);
  // A container may be filled again without an exit between, and the old tiles would otherwise
  // stay beside the new.
  DespawnCards();
  for (kvlib::ICard* card : {missionState_->weapon, missionState_->gear, missionState_->environmentGear}) {
    // Each of the three may be missing: a mission with weapon and gear alone gets two tiles.
    if (!card) continue;
    cards_.push_back(&uICardSpawner_->SpawnChallengeCard(card->getRarity(), *equipmentPlaceholder_, true));
    cards_.back()->InitalizeForChallenge(*card, true, true);
  }
}

void DailyTaskContainer::ReloadCards() {
  // Sets up the tiles anew with the cards they already hold; none is spawned or given back.
  for (CardAccessTile* tile : cards_) tile->InitalizeForChallenge(*tile->CardInfo, true, true);
}

void DailyTaskContainer::DespawnCards() {
  for (CardAccessTile* tile : cards_) uICardSpawner_->DespawnCard(tile);
  // The pointers mustn't be used once the tiles are returned, and an empty list makes a second
  // call do nothing.
  cards_.clear();
}

void DailyTaskContainer::OnScreenExit() {
  MissionTaskContainer::OnScreenExit();
  DespawnCards();
}

}  // namespace KTV
