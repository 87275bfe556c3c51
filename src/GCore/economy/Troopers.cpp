#include "GCore/economy/Troopers.h"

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

using NativeComm::storage2::CloudStorage2;

namespace {

const std::map<std::string, int> PRICES = {{Troopers::TROOPER_BRANN, 0},  {Troopers::TROOPER_RIVU, 100},
                                           {Troopers::TROOPER_BIFF, 600}, {Troopers::TROOPER_BERTA, 1400},
                                           {Troopers::TROOPER_RAM, 1400}, {Troopers::TROOPER_VASKA, 1400},
                                           {Troopers::TROOPER_K47, 3200}};

}  // namespace

Json Troopers::getData() { return objectUnder(core_.getTransactionsLog(), PREF_TROOPER); }
void Troopers::commit() { core_.getTransactionsLog().commit(); }

bool Troopers::isTrooper(const std::string& id) { return PRICES.contains(id); }

std::string Troopers::getCurrentTrooper() {
  const Text id = textIn(getData(), PREF_CURRENT);
  return id && isTrooper(*id) ? *id : TROOPER_BRANN;  // nobody could play with one that the game doesn't know
}

void Troopers::setCurrentTrooper(const std::string& trooperId) {
  if (isLocked(trooperId)) throw std::runtime_error("Trooper " + trooperId + " is locked!");
  tallyforge_.addEvent(ProgressEventType::SetTrooper, 0, 0, trooperId, getCurrentTrooper());
  Json data = getData();
  CloudStorage2::setTimedValue(data, PREF_CURRENT, trooperId);
  commit();
}

bool Troopers::isLocked(const std::string& trooperId) {
  const Json flag = getData().get(getTrooperLockKey(trooperId));
  return flag.isBool() ? flag.asBool() : getTrooperPriceInCrystals(trooperId) > 0;
}

void Troopers::unlock(const std::vector<std::string>& trooperIds) {
  for (const std::string& id : trooperIds) getData().set(getTrooperLockKey(id), false);
}

int Troopers::getTrooperPriceInCrystals(const Text& id) {
  const auto found = PRICES.find(id.value_or(""));
  if (found == PRICES.end()) throw std::runtime_error("Unknown trooper: " + id.value_or(""));
  return found->second;
}

TimelineGoodie* Troopers::getUnlockGoodie(const std::string& trooperId) {
  const auto found = unlockGoodies_.find(trooperId);
  return found == unlockGoodies_.end() ? nullptr : found->second;
}

void Troopers::merge(const Json& newData) {
  Json data = getData();
  for (const auto& [key, value, line] : newData.entries()) {
    if (!data.has(key)) {
      data.set(key, value);
    } else if (key.starts_with(PREF_LOCKED)) {
      CloudStorage2::mergeBool(data, key, value, false);
    } else if (key == PREF_CURRENT || key == PREF_OFFER_CHECK) {
      CloudStorage2::mergeTimedValue(data, key, newData);
    }
  }
}

TroopersOffer::TroopersOffer(GCore& core, Troopers& tr, std::vector<std::string> troopers, int discountPer,
                             std::string offerName)
    : core_(core),
      tr_(tr),
      troopers_(std::move(troopers)),
      discountPer_(discountPer),
      offerName_(std::move(offerName)) {}

int TroopersOffer::getPriceInCrystals() {
  int sum = 0;
  for (const std::string& id : troopers_) sum += tr_.getTrooperPriceInCrystals(id);
  const float price = static_cast<float>(sum) * (static_cast<float>(discountPer_) / 100.0f);
  return StoreManager::getRoundedCrystalsPrice(static_cast<int>(std::floor(price)));
}

std::shared_ptr<QuickPurchase> TroopersOffer::purchase() {
  // The purchase may outlive the offer that made it.
  return QuickPurchase::create(
      &core_, getPriceInCrystals(), PurchaseCurrency::Crystals, offerName_,
      [&core = core_, &tr = tr_, troopers = troopers_, item = offerName_](QuickPurchase& purchase) {
        const bool isLeft = std::ranges::any_of(troopers, [&](const std::string& id) { return tr.isLocked(id); });
        if (!isLeft) return false;  // another purchase was faster
        return core.getInventoryInternal().spendCrystals(purchase.getPrice(), item, true, [&] { tr.unlock(troopers); });
      });
}

}  // namespace kvlib
