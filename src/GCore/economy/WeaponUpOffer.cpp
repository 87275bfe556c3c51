#include "GCore/economy/WeaponUpOffer.h"

#include <stdexcept>

#include "GCore/core/ICard.h"
#include "GCore/economy/Cifri.h"

namespace kvlib {

bool WeaponUpOffer::initialize(const OfferInfo& oi, BaseOffer*, BaseOffer*, OfferSlot slot) {
  setBaseOfferInfo(slot, oi, getPriceInCrystalsForUpgrades(*oi.wUpCard));
  setWUPCard(*oi.wUpCard);
  return isWUPOfferValid();
}

void WeaponUpOffer::setWUPCard(ICard& card) { offerData_.set(PREF_CARD, card.getId()); }

int WeaponUpOffer::getUpgradeToLevelForCard(ICard& card) {
  const Rarity rarity = card.getRarity();
  if (rarity != Rarity::Rare && rarity != Rarity::Epic && rarity != Rarity::Legendary) {
    throw std::runtime_error(std::string("Unknown rarity: ") + nameOf(rarity));
  }
  return 6 - static_cast<int>(rarity);
}

int WeaponUpOffer::getUpgradeToLevel() { return getUpgradeToLevelForCard(*getCard()); }

int WeaponUpOffer::getCardsCountForUpgrades(ICard& card) {
  return Cifri::cardGetTotalCountForLevel(getUpgradeToLevelForCard(card)) - Cifri::cardGetTotalCountForLevel(1);
}

int WeaponUpOffer::getPriceInCrystalsForUpgrades(ICard& card) {
  return getPriceInCrystalsForCards(card, getCardsCountForUpgrades(card));
}

bool WeaponUpOffer::isWUPOfferValid() {
  ICard* card = getCard();
  return card && card->getLevel() == 1;
}

bool WeaponUpOffer::isOfferValid() { return BaseOffer::isOfferValid() && isWUPOfferValid(); }

}  // namespace kvlib
