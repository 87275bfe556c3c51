#include "GCore/economy/TimelineGoodie.h"

#include <stdexcept>

#include "GCore/core/GCore.h"
#include "GCore/core/ICard.h"
#include "GCore/economy/Chest.h"
#include "GCore/economy/ChestOpenResult.h"
#include "GCore/economy/SlotsMasterInternal.h"
#include "GCore/economy/Timeline.h"
#include "GCore/economy/Troopers.h"

namespace kvlib {

using Type = TimelineGoodie::GoodieType;

std::unique_ptr<TimelineGoodie> TimelineGoodie::unlocking(Timeline& timeline, int progress, ICard& card) {
  std::unique_ptr<TimelineGoodie> goodie(new TimelineGoodie(timeline, Type::CardUnlock, progress));
  goodie->cardUnlock_ = &card;
  card.setUnlockGoodie(goodie.get());
  return goodie;
}

std::unique_ptr<TimelineGoodie> TimelineGoodie::chest(Timeline& timeline, int progress, ChestSlot slot) {
  std::unique_ptr<TimelineGoodie> goodie(new TimelineGoodie(timeline, Type::Chest, progress));
  goodie->chestSlot_ = slot;
  return goodie;
}

std::unique_ptr<TimelineGoodie> TimelineGoodie::withGold(Timeline& timeline, int progress, int gold) {
  std::unique_ptr<TimelineGoodie> goodie(new TimelineGoodie(timeline, Type::Gold, progress));
  goodie->gold_ = gold;
  return goodie;
}

std::unique_ptr<TimelineGoodie> TimelineGoodie::ofTrooper(Timeline& timeline, int progress, std::string trooper) {
  std::unique_ptr<TimelineGoodie> goodie(new TimelineGoodie(timeline, Type::Trooper, progress));
  timeline.getCore().getTroopers().setUnlockGoodie(trooper, *goodie);
  goodie->trooper_ = std::move(trooper);
  return goodie;
}

std::unique_ptr<TimelineGoodie> TimelineGoodie::upgrading(Timeline& timeline, int progress, ICard& card, int level) {
  std::unique_ptr<TimelineGoodie> goodie(new TimelineGoodie(timeline, Type::CardUpgrade, progress));
  goodie->cardUpgrade_ = &card;
  goodie->cardUpgradeLevel_ = level;
  return goodie;
}

std::unique_ptr<TimelineGoodie> TimelineGoodie::withRank(Timeline& timeline, int progress, int rank) {
  std::unique_ptr<TimelineGoodie> goodie(new TimelineGoodie(timeline, Type::Rank, progress));
  goodie->rank_ = rank;
  return goodie;
}

std::shared_ptr<Chest> TimelineGoodie::getChest() {
  return timeline_.getCore().getSlotsMasterInternal().getChestAtSlot(chestSlot_);
}

bool TimelineGoodie::isGoodieConsumed() {
  if (type_ == Type::Trooper && !timeline_.getCore().getTroopers().isLocked(trooper_)) return true;
  if (type_ == Type::CardUnlock && cardUnlock_->isAvailable()) return true;
  return timeline_.getProgress() >= timelineProgress_;
}

const char* TimelineGoodie::nameOf(GoodieType type) {
  constexpr const char* NAMES[] = {"CardUnlock", "Chest", "Gold", "Trooper", "CardUpgrade", "Rank"};
  return NAMES[static_cast<int>(type) - 1];
}

// --- opened ---

void TimelineGoodieOpenResult::demand(TimelineGoodie::GoodieType type) {
  if (getGoodieType() == type) return;
  throw std::runtime_error(std::string("Goodie is not of ") + TimelineGoodie::nameOf(type) +
                           " type: " + TimelineGoodie::nameOf(getGoodieType()));
}

ICard& TimelineGoodieOpenResult::getUnlockedCard() {
  demand(Type::CardUnlock);
  return *goodie_.getUnlockCard();
}

ICard& TimelineGoodieOpenResult::getUpgradedCard(int& level) {
  demand(Type::CardUpgrade);
  level = goodie_.getCardUpgradeLevel();
  return *goodie_.getUpgradeCard();
}

std::shared_ptr<ChestOpenResult> TimelineGoodieOpenResult::getChestOpenResult() {
  demand(Type::Chest);
  if (cor_) return cor_;
  // A chest of a timeline opens on this device alone, before the call returns.
  auto opened = std::make_shared<std::shared_ptr<ChestOpenResult>>();
  if (const auto chest = goodie_.getChest()) {
    chest->openChest([opened](bool status, std::shared_ptr<ChestOpenResult> result) {
      if (status) *opened = std::move(result);
    });
  }
  if (!*opened) {
    throw std::runtime_error(std::string("Impossible error! Could not open chest: ") +
                             kvlib::nameOf(goodie_.getChestSlot()));
  }
  return cor_ = *opened;
}

int TimelineGoodieOpenResult::getGold() {
  demand(Type::Gold);
  return goodie_.getGold();
}

std::string TimelineGoodieOpenResult::getUnlockedTrooperId() {
  demand(Type::Trooper);
  return goodie_.getTrooper();
}

int TimelineGoodieOpenResult::getRank() {
  demand(Type::Rank);
  return goodie_.getRank();
}

}  // namespace kvlib
