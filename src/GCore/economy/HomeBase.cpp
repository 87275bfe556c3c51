#include "GCore/economy/HomeBase.h"

#include <algorithm>
#include <cmath>
#include <stdexcept>

#include "GCore/core/GCore.h"
#include "GCore/core/InventoryInternal.h"
#include "GCore/core/Read.h"
#include "GCore/core/Tallyforge.h"
#include "GCore/economy/QuickPurchase.h"
#include "GCore/economy/StoreManager.h"
#include "NativeComm/storage2/CloudLogStorage2.h"

namespace kvlib {

NativeComm::storage2::CloudLogStorage2& HomeBase::getStorage() { return core_.getTransactionsLog(); }
Json HomeBase::getData() { return objectUnder(getStorage(), PREF_HOMEBASE); }

// There is no base of a level that a damaged save may name.
int HomeBase::getLevel() { return std::clamp(intIn(getData(), PREF_LEVEL, 1), 1, MAX_LEVEL); }
bool HomeBase::isMaxLevel() { return getLevel() >= MAX_LEVEL; }
int HomeBase::getPlays() { return intIn(getData(), PREF_PLAYS); }
void HomeBase::incrPlays() { getData().set(PREF_PLAYS, getPlays() + 1); }

int HomeBase::getPriceInCrystalsForLevel(int level) {
  switch (level) {
    case 2:
      return 300;
    case 3:
      return 600;
    case 4:
      return 1200;
    default:
      throw std::runtime_error("Unknown level: " + std::to_string(level));
  }
}

int HomeBase::getNextUpgradePriceInCrystals() {
  if (isMaxLevel()) throw std::runtime_error("HomeBase is already at maxLevel. Can not be upgraded any further.");
  return getPriceInCrystalsForLevel(getLevel() + 1);
}

std::shared_ptr<QuickPurchase> HomeBase::purchaseUpgrade() {
  const int price = getNextUpgradePriceInCrystals();
  const int next = getLevel() + 1;
  const std::string item = "hb_" + std::to_string(next);
  return QuickPurchase::create(&core_, price, PurchaseCurrency::Crystals, item, [this, price, next, item](auto&) {
    if (getLevel() >= next) return false;  // another purchase was faster
    const auto deal = inventory_.onlyOnce(item);
    return inventory_.spendCrystals(price, item, true, [this, next] {
      getData().set(PREF_LEVEL, next);
      tallyforge_.addEvent(ProgressEventType::UpgradeHomeBase, next, 0);
    });
  });
}

// --- all the levels at once ---

bool HomeBase::offerAvailable() { return getLevel() <= 2 && getPlays() % 5 == 0; }

int HomeBase::offertGetPriceInCrystals() {
  const int level = getLevel();
  if (!offerAvailable()) {
    throw std::runtime_error("Offer is not available, Level: " + std::to_string(level) +
                             ", plays: " + std::to_string(getPlays()));
  }
  int sum = 0;
  for (int next = level + 1; next <= MAX_LEVEL; ++next) sum += getPriceInCrystalsForLevel(next);
  return StoreManager::getRoundedCrystalsPrice(static_cast<int>(std::floor(static_cast<float>(sum) * 0.4f)));
}

std::shared_ptr<QuickPurchase> HomeBase::offerPurchase() {
  const int price = offertGetPriceInCrystals();
  const std::string item = "homebase_" + std::to_string(getLevel());
  return QuickPurchase::create(&core_, price, PurchaseCurrency::Crystals, item, [this, price, item](auto&) {
    if (isMaxLevel()) return false;
    const auto deal = inventory_.onlyOnce(item);
    return inventory_.spendCrystals(price, item, true, [this] { getData().set(PREF_LEVEL, MAX_LEVEL); });
  });
}

void HomeBase::merge(const Json& newData) {
  Json data = getData();
  for (const auto& [key, value, line] : newData.entries()) {
    if (!data.has(key)) {
      data.set(key, value);
    } else if (key == PREF_LEVEL || key == PREF_PLAYS) {
      NativeComm::storage2::CloudStorage2::mergeBiggerInt(data, key, value);
    }
  }
}

}  // namespace kvlib
