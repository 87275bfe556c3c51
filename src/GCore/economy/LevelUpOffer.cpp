#include "GCore/economy/LevelUpOffer.h"

#include <stdexcept>

#include "GCore/core/GCore.h"
#include "GCore/core/ICard.h"
#include "GCore/core/InventoryInternal.h"
#include "GCore/core/Read.h"
#include "GCore/economy/Cifri.h"

namespace kvlib {

namespace {

template <size_t N>
int ofRarity(const int (&values)[N], ICard& card) {
  const size_t rarity = static_cast<size_t>(card.getRarity());
  if (rarity >= N) throw std::runtime_error(std::string("Unknown rarity: ") + nameOf(card.getRarity()));
  return values[rarity];
}

}  // namespace

bool LevelUpOffer::initialize(const OfferInfo& oi, BaseOffer* checkOldOfferAtSlot, BaseOffer* prevOfferOfType,
                              OfferSlot slot) {
  if (endedWithin(checkOldOfferAtSlot, MIN_TIME_BETWEEN_OFFERS_IN_SEC)) return false;
  if (endedWithin(prevOfferOfType, SECONDS_BETWEEN_LEVEL_UPS)) return false;
  auto* previous = dynamic_cast<LevelUpOffer*>(prevOfferOfType);
  ICard* previousCard = previous ? previous->getCard() : nullptr;
  std::vector<ICard*> cards;
  for (const auto& card : getCore().getInventory().getAllCards()) {
    if (card->canEquip() && card->isIncludedInBuild() && card->isAvailable() && !card->isMaxLevel() &&
        !card->canUpgrade() && card.get() != previousCard) {
      cards.push_back(card.get());
    }
  }
  int levels = 0, requiredCards = 0;
  ICard* card = findCardForUpgrade(std::move(cards), levels, requiredCards);
  if (!card) return false;
  setCard(*card, levels);
  setBaseOfferInfo(slot, oi, getPriceInCrystalsForUpgrades(*card, requiredCards));
  return true;
}

ICard* LevelUpOffer::findCardForUpgrade(std::vector<ICard*> cards, int& levels, int& requiredCards) {
  while (!cards.empty()) {
    const int index = cards.size() == 1 ? 0 : getCore().getRand().range(0, static_cast<int>(cards.size()));
    ICard* card = cards[index];
    cards.erase(cards.begin() + index);
    if (countLevels(*card, levels, requiredCards)) return card;
  }
  return nullptr;
}

// As many levels as the card's rarity allows and as fit into the largest bundle; false when not even one does.
bool LevelUpOffer::countLevels(ICard& card, int& levels, int& requiredCards) {
  const int level = card.getLevel();
  const int most = std::min(getMaxLevelsUp(card), card.getMaxLevel() - level);
  levels = requiredCards = 0;
  while (levels < most) {
    const int cards = Cifri::cardGetTotalCountForLevel(level + levels + 1) - Cifri::cardGetTotalCountForLevel(level) -
                      card.getCount();
    if (cards > getMaxCardsInUpgrade(card)) break;
    ++levels;
    requiredCards = cards;
  }
  return levels > 0;
}

bool LevelUpOffer::updateExistingOffer() {
  ICard* card = getCard();
  if (card && isUnchanged()) return false;
  int levels = 0, requiredCards = 0;
  if (!card || card->canUpgrade() || !findCardForUpgrade({card}, levels, requiredCards)) {
    isValid_ = false;
    return true;
  }
  setCard(*card, levels);
  setPriceInCrystals(getPriceInCrystalsForUpgrades(*card, requiredCards), true);
  return true;
}

bool LevelUpOffer::isUnchanged() {
  ICard* card = getCard();
  return card && !card->canUpgrade() && card->getTotalCount() == getTotalCardsCount();
}

bool LevelUpOffer::isOfferValid() { return BaseOffer::isOfferValid() && isValid_; }

int LevelUpOffer::getUpgradeLevels() { return intIn(offerData_, PREF_LEVELS); }
int LevelUpOffer::getTotalCardsCount() { return intIn(offerData_, PREF_TOTAL_COUNT); }
int LevelUpOffer::getUpgradeToLevel() { return getCard()->getLevel() + getUpgradeLevels(); }

void LevelUpOffer::setCard(ICard& card, int levels) {
  offerData_.set(PREF_CARD, card.getId());
  offerData_.set(PREF_LEVELS, levels);
  offerData_.set(PREF_TOTAL_COUNT, card.getTotalCount());
}

int LevelUpOffer::getMaxLevelsUp(ICard& card) { return ofRarity({4, 3, 2, 1}, card); }
int LevelUpOffer::getMaxCardsInUpgrade(ICard& card) { return ofRarity({800, 300, 80, 20}, card); }

}  // namespace kvlib
