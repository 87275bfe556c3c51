#include "GCore/economy/WeaponUpOffer.h"

#include <stdexcept>

#include "GCore/core/GCore.h"
#include "GCore/core/ICard.h"
#include "GCore/core/InventoryInternal.h"
#include "GCore/core/Read.h"
#include "GCore/economy/Cifri.h"
#include "GCore/economy/StoreManager.h"

namespace kvlib {

bool WeaponUpOffer::initialize(const OfferInfo& oi, BaseOffer*, BaseOffer*, OfferSlot slot) {
  setBaseOfferInfo(slot, oi, getPriceInCrystalsForUpgrades(*oi.wUpCard));
  setWUPCard(*oi.wUpCard);
  return isWUPOfferValid();
}

ICard* WeaponUpOffer::getWUPCard() { return getCore().getInventory().getCardById(textIn(offerData_, PREF_CARD)); }
void WeaponUpOffer::setWUPCard(ICard& card) { offerData_.set(PREF_CARD, card.getId()); }

int WeaponUpOffer::getUpgradeToLevelForCard(ICard& card) {
  const Rarity rarity = card.getRarity();
  if (rarity != Rarity::Rare && rarity != Rarity::Epic && rarity != Rarity::Legendary) {
    throw std::runtime_error(std::string("Unknown rarity: ") + nameOf(rarity));
  }
  return 6 - static_cast<int>(rarity);
}

int WeaponUpOffer::getUpgradeToLevel() { return getUpgradeToLevelForCard(*getWUPCard()); }

int WeaponUpOffer::getCardsCountForUpgrades(ICard& card) {
  return Cifri::cardGetTotalCountForLevel(getUpgradeToLevelForCard(card)) - Cifri::cardGetTotalCountForLevel(1);
}

int WeaponUpOffer::getPriceInCrystalsForUpgrades(ICard& card) {
  const float value = getCore().getStoreManager().getCardValueInCrystals(card.getRarity());
  return static_cast<int>(std::ceil(value * getCardsCountForUpgrades(card)));
}

int WeaponUpOffer::getXPForUpgrades() {
  ICard& card = *getWUPCard();
  int xp = 0;
  for (int level = card.getLevel() + 1; level <= getUpgradeToLevel(); ++level) {
    xp += Cifri::cardGetXPForLevel(level, card);
  }
  return xp;
}

std::string WeaponUpOffer::getOfferId() {
  ICard* card = getWUPCard();
  if (!card) return genOfferId("wup");
  return genOfferId("wup") + card->getId() + "_" + std::to_string(card->getLevel()) + "_" +
         std::to_string(getUpgradeToLevel());
}

bool WeaponUpOffer::isWUPOfferValid() {
  ICard* card = getWUPCard();
  return card && card->getLevel() == 1;
}

bool WeaponUpOffer::isOfferValid() { return BaseOffer::isOfferValid() && isWUPOfferValid(); }

std::shared_ptr<QuickPurchase> WeaponUpOffer::purchase() {
  auto self = std::static_pointer_cast<WeaponUpOffer>(shared_from_this());
  return sell([self] { return self->isWUPOfferValid(); },
              [self] {
                self->setPurchased();
                const int xp = self->getXPForUpgrades();
                const int target = self->getUpgradeToLevel();
                for (ICard* card = self->getWUPCard(); card->getLevel() < target;) card->upgradeToNextLevel();
                self->getCore().getInventoryInternal().addXP(xp, false);
              });
}

}  // namespace kvlib
