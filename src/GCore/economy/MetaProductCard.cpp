#include "GCore/economy/MetaProductCard.h"

#include <stdexcept>

#include "GCore/core/GCore.h"
#include "GCore/core/ICard.h"
#include "GCore/core/InventoryInternal.h"
#include "GCore/core/Read.h"
#include "GCore/economy/StoreManager.h"
#include "GCore/economy/Timeline.h"
#include "NativeComm/storage2/Storage2.h"
#include "base/Rounding.h"

namespace kvlib {

namespace {
constexpr int MOST_CARDS_IN_STACK = 5;
constexpr float PRICE_GROWTH = 1.1f;
}  // namespace

MetaProductCard::MetaProductCard(GCore& core, std::string id, Rarity rarity, NativeComm::storage2::Storage2* st)
    : MetaProduct(std::move(id), false, st), core_(core), rarity_(rarity) {
  avGoodie_ = core_.getXPTimeline().findEarliestCardUnlockByRarity(rarity);
  if (!avGoodie_) avGoodie_ = core_.getMedalsTimeline().findEarliestCardUnlockByRarity(rarity);
  init();
}

void MetaProductCard::init() {
  getTimeLeft();  // a new card when the day is over
  if (cardMeta || !isAvailable()) return;
  if (ICard* card = getCard()) initStoreProduct(*card);
}

std::vector<ICard*> MetaProductCard::getCandidates() {
  std::vector<ICard*> cards = core_.getInventory().getAvailableCardsByRarity(rarity_);
  std::erase_if(cards, [](ICard* card) { return card->isMaxLevel(); });
  return cards;
}

bool MetaProductCard::isAvailable() { return !getCandidates().empty(); }

bool MetaProductCard::isComplete() {
  return !cardMeta && !isAvailable() && !core_.getInventory().getAvailableCardsByRarity(rarity_).empty();
}

void MetaProductCard::onTimeHit0() {
  if (isAvailable()) reinit();
}

void MetaProductCard::reinit() {
  ICard& card = getCardByRarity();
  setCard(card, card.getCountForNextLevel());
  setIteration(0);
  saveTime();
  initStoreProduct(card);
  st_->commit();
}

ICard& MetaProductCard::getCardByRarity() {
  const std::vector<ICard*> cards = getCandidates();
  if (cards.empty()) throw std::runtime_error("Oops! Impossible exception! No cards available");
  return *cards[cards.size() == 1 ? 0 : core_.getRand().range(0, static_cast<int>(cards.size()))];
}

ICard* MetaProductCard::getCard() { return core_.getInventory().getCardById(textIn(st_->getData(), getCardKey())); }

void MetaProductCard::setCard(ICard& card, int count) {
  st_->setTimedValue(getCardKey(), card.getId());
  st_->setTimedValue(getCardCountKey(), count);
}

int MetaProductCard::getIteration() { return intIn(st_->getData(), getIterationKey()); }
void MetaProductCard::setIteration(int iteration) { st_->setTimedValue(getIterationKey(), iteration); }
int MetaProductCard::getCardCount() { return intIn(st_->getData(), getCardCountKey()); }

int MetaProductCard::getAvailableStacksCount() {
  const int count = std::max(getCardCount(), 0);
  if (rarity_ != Rarity::Common && rarity_ != Rarity::Rare) return count;
  return (count + MOST_CARDS_IN_STACK - 1) / MOST_CARDS_IN_STACK;
}

int MetaProductCard::getCardsCountInStack() {
  const int stacks = getAvailableStacksCount();
  return stacks > 0 ? getCardCount() / stacks : 0;
}

void MetaProductCard::initStoreProduct(ICard& card) {
  cardMeta.emplace(card, getCardsCountInStack());
  if (getIteration() >= getAvailableStacksCount()) return;
  product = std::make_shared<StoreProduct>(id, std::to_string(getPriceInGold()),
                                           NativeComm::components::StoreProductRequestInfo::TYPE_CONSUMABLE);
}

void MetaProductCard::finalize() {
  setIteration(getIteration() + 1);
  if (getIteration() < getAvailableStacksCount()) {
    initStoreProduct(cardMeta->card());
  } else {
    product = nullptr;  // sold out for today
  }
}

int MetaProductCard::getPriceInGold() { return getPriceForCardInGold(cardMeta->card().getRarity(), getIteration()); }

int MetaProductCard::getPriceForCardInGold(Rarity rarity, int iteration) {
  const float base = getBasePriceForCardInGold(rarity);
  if (iteration == 0) return static_cast<int>(std::ceil(base));
  return base::roundEven(base * std::pow(static_cast<double>(PRICE_GROWTH), iteration));
}

float MetaProductCard::getBasePriceForCardInGold(Rarity rarity) {
  StoreManager& store = core_.getStoreManager();
  return store.getGoldFromCrystalsViaExchangeRate(store.getCardValueInCrystals(rarity) * getCardsCountInStack());
}

}  // namespace kvlib
