#pragma once

#include "GCore/core/Types.h"

namespace kvlib {

// The level of the player's home base, raised with crystals.
class HomeBase {
 public:
  static constexpr const char *PREF_HOMEBASE = "homb", *PREF_LEVEL = "l", *PREF_PLAYS = "p";
  static constexpr int MAX_LEVEL = 4;

  HomeBase(GCore& core, Tallyforge& tallyforge, InventoryInternal& inventory)
      : core_(core), tallyforge_(tallyforge), inventory_(inventory) {}
  int getLevel();
  int getMaxLevel() const { return MAX_LEVEL; }
  bool isMaxLevel();
  int getPlays();
  void incrPlays();
  int getPriceInCrystalsForLevel(int level);
  int getNextUpgradePriceInCrystals();
  std::shared_ptr<QuickPurchase> purchaseUpgrade();
  bool offerAvailable();
  int offertGetPriceInCrystals();
  int offerDiscountPercent() const { return 40; }
  std::shared_ptr<QuickPurchase> offerPurchase();
  void merge(const Json& newData);
  Json getData();
  NativeComm::storage2::CloudLogStorage2& getStorage();

 private:
  GCore& core_;
  Tallyforge& tallyforge_;
  InventoryInternal& inventory_;
};

}  // namespace kvlib
