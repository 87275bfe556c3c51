#pragma once

#include "GCore/economy/OfferInfo.h"

namespace kvlib {

// Raises one card, for whose next level the player lacks copies, by as many levels as are still a fair bundle.
class LevelUpOffer : public BaseOffer {
 public:
  using BaseOffer::BaseOffer;
  static constexpr const char *PREF_CARD = "c", *PREF_LEVELS = "l", *PREF_TOTAL_COUNT = "cc";
  static constexpr int SECONDS_BETWEEN_LEVEL_UPS = 86400;

  std::shared_ptr<QuickPurchase> purchase() override;
  bool initialize(const OfferInfo& oi, BaseOffer* checkOldOfferAtSlot, BaseOffer* prevOfferOfType,
                  OfferSlot slot) override;
  std::string getOfferId() override;
  bool updateExistingOffer() override;
  bool isOfferValid() override;

  ICard* getCard();
  int getUpgradeLevels();
  int getTotalCardsCount();
  int getUpgradeToLevel();
  int getXPForUpgrades();
  void setCard(ICard& card, int levels);
  int getMaxLevelsUp(ICard& card);
  int getMaxCardsInUpgrade(ICard& card);
  ICard* findCardForUpgrade(std::vector<ICard*> cards, int& levels, int& requiredCards);  // none when none fits
  int getPriceInCrystalsForUpgrades(ICard& card, int count);

 private:
  bool countLevels(ICard& card, int& levels, int& requiredCards);
  bool isUnchanged();  // the card stands as it did when the offer was computed
  bool isValid_ = true;
};

}  // namespace kvlib
