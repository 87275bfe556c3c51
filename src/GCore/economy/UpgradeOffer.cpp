#include "GCore/economy/UpgradeOffer.h"

#include "GCore/core/GCore.h"
#include "GCore/core/ICard.h"
#include "GCore/core/InventoryInternal.h"
#include "GCore/core/Read.h"
#include "GCore/economy/Cifri.h"
#include "GCore/economy/StoreManager.h"

namespace kvlib {

ICard* UpgradeOffer::getCard() { return getCore().getInventory().getCardById(textIn(offerData_, PREF_CARD)); }

int UpgradeOffer::getXPForUpgrades() {
  ICard& card = *getCard();
  int xp = 0;
  for (int level = card.getLevel() + 1; level <= getUpgradeToLevel(); ++level) {
    xp += Cifri::cardGetXPForLevel(level, card);
  }
  return xp;
}

std::string UpgradeOffer::getOfferId() {
  ICard* card = getCard();
  if (!card) return genOfferId(getKindCode());
  return genOfferId(getKindCode()) + card->getId() + "_" + std::to_string(card->getLevel()) + "_" +
         std::to_string(getUpgradeToLevel());
}

int UpgradeOffer::getPriceInCrystalsForCards(ICard& card, int count) {
  return static_cast<int>(std::ceil(getCore().getStoreManager().getCardValueInCrystals(card.getRarity()) * count));
}

std::shared_ptr<QuickPurchase> UpgradeOffer::purchase() {
  auto self = std::static_pointer_cast<UpgradeOffer>(shared_from_this());
  const ICard* card = getCard();
  const std::string level = card ? card->getId() + "_" + std::to_string(getUpgradeToLevel()) : "";
  return sell(
      level, [self] { return self->stillHolds(); }, [self] { self->grant(); });
}

void UpgradeOffer::grant() {
  setPurchased();
  const int xp = getXPForUpgrades(), target = getUpgradeToLevel();  // both follow the card's level
  for (ICard* card = getCard(); card->getLevel() < target;) card->upgradeToNextLevel();
  getCore().getInventoryInternal().addXP(xp, false);
}

}  // namespace kvlib
