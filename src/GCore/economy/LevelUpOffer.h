#pragma once

#include "GCore/economy/UpgradeOffer.h"

namespace kvlib {

// Raises one card, for whose next level the player lacks copies, by as many levels as are still a fair bundle.
class LevelUpOffer : public UpgradeOffer {
 public:
  using UpgradeOffer::UpgradeOffer;
  static constexpr const char *PREF_LEVELS = "l", *PREF_TOTAL_COUNT = "cc";
  static constexpr int SECONDS_BETWEEN_LEVEL_UPS = 86400;

  bool initialize(const OfferInfo& oi, BaseOffer* checkOldOfferAtSlot, BaseOffer* prevOfferOfType,
                  OfferSlot slot) override;
  bool updateExistingOffer() override;
  bool isOfferValid() override;

  int getUpgradeLevels();
  int getTotalCardsCount();
  int getUpgradeToLevel() override;
  void setCard(ICard& card, int levels);
  int getMaxLevelsUp(ICard& card);
  int getMaxCardsInUpgrade(ICard& card);
  ICard* findCardForUpgrade(std::vector<ICard*> cards, int& levels, int& requiredCards);  // none when none fits
  int getPriceInCrystalsForUpgrades(ICard& card, int count) { return getPriceInCrystalsForCards(card, count); }

 protected:
  const char* getKindCode() const override { return "lup"; }
  bool stillHolds() override { return isUnchanged(); }

 private:
  bool countLevels(ICard& card, int& levels, int& requiredCards);
  bool isUnchanged();  // the card stands as it did when the offer was computed
  bool isValid_ = true;
};

}  // namespace kvlib
