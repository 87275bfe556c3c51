#include "GCore/economy/MetaProduct.h"

#include <stdexcept>

#include "GCore/core/GCore.h"
#include "GCore/core/InventoryInternal.h"
#include "GCore/economy/Chest.h"
#include "GCore/economy/LocalStamp.h"
#include "GCore/economy/MetaProductOffer.h"
#include "GCore/economy/ProductPurchaseResult.h"
#include "GCore/economy/QuickPurchase.h"
#include "GCore/economy/StoreManager.h"
#include "NativeComm/storage2/Storage2.h"

namespace kvlib {

MetaProduct::MetaProduct(std::shared_ptr<StoreProduct> product, NativeComm::storage2::Storage2* st, bool readCrystals,
                         bool readGold)
    : id(product->productId), product(std::move(product)), st_(st) {
  if (readCrystals) crystals = getAmount();
  if (readGold) gold = getAmount();
}

MetaProduct::MetaProduct(std::string id, bool free, NativeComm::storage2::Storage2* st)
    : id(std::move(id)), st_(st), free_(free) {}

MetaProduct::MetaProduct(std::shared_ptr<StoreProduct> product, GetChest onGetChest)
    : id(product->productId), onGetChest(std::move(onGetChest)), product(std::move(product)) {}

MetaProduct::MetaProduct(std::string id, std::shared_ptr<StoreProduct> product, NativeComm::storage2::Storage2* st,
                         GetChest onGetChest, int chestCount, int crystals, int gold)
    : id(std::move(id)),
      chestCount(chestCount),
      onGetChest(std::move(onGetChest)),
      gold(gold),
      crystals(crystals),
      product(std::move(product)),
      st_(st) {}

MetaProduct::~MetaProduct() = default;

int MetaProduct::getAmount() const {
  return product && product->userData.isInteger() ? static_cast<int>(product->userData.asInt64()) : 0;
}

bool MetaProduct::canPurchaseProduct() { return !isTimedOffer() || getTimeLeft() <= 0; }

void MetaProduct::saveTime() { st_->setTimedValue(getPrefKey(), localStamp(base::Clock::unixSeconds())); }

Seconds MetaProduct::getTimeLeft() {
  if (!free_ && !isTimedOffer()) throw std::runtime_error("This is not a free/timedOffer product");
  if (const auto start = timeIn(st_->getData(), getPrefKey()); start && !isToCome(*start)) {
    const Seconds left = *start + getTimeForProduct() - base::Clock::unixSeconds();
    if (left > 0) return left;
  }
  onTimeHit0();
  return 0;
}

int MetaProduct::getTimeForProduct() {
  if (free_) return FREE_PRODUCT_SECONDS;
  if (isTimedOffer()) return getTimedOfferTime();
  throw std::runtime_error("Unknown offer");
}

std::string MetaProduct::getPeriodKey() {
  constexpr int64_t MONTH = 30 * 86400;  // then they come again: each stays in the save for good
  const auto start = static_cast<int64_t>(timeIn(st_->getData(), getPrefKey()).value_or(0));
  return id + "_" + std::to_string(start % MONTH / getTimeForProduct());
}

bool MetaProduct::isChestReadyForOpen() {
  const std::shared_ptr<Chest> waiting = chest();
  return waiting && waiting->isStoreChestReadyForOpen();
}

void MetaProduct::setConsumeWithoutPurchase(StoreManager& storeManager) { consumeWithoutPurchase_ = &storeManager; }

void MetaProduct::consumeWithoutPurchase(const std::string& location,
                                         Action<std::shared_ptr<ProductPurchaseResult>> cb) {
  if (!consumeWithoutPurchase_) throw std::runtime_error("Can't consume without purchase");
  auto self = shared_from_this();
  consumeWithoutPurchase_->purchase(self, location, [self, cb](std::shared_ptr<ProductPurchaseResult> result) {
    self->consumeWithoutPurchase_ = nullptr;
    result->setClaimed();
    cb(result);
  });
}

bool MetaProduct::canMakeQuickPurchase() {
  return offerPriceInCrystals > 0 && dynamic_cast<MetaProductOffer*>(this) != nullptr;
}

std::shared_ptr<QuickPurchase> MetaProduct::purchase(StoreManager& storeManager, GCore& core,
                                                     const std::string& location) {
  if (!canMakeQuickPurchase()) throw std::runtime_error("Can not make quick purchase for this product");
  auto buy = [self = shared_from_this(), &storeManager, &core, location](QuickPurchase& qp) {
    if (core.getInventoryInternal().getCrystals() < self->offerPriceInCrystals) return false;
    const auto keepResult = [qp = qp.shared_from_this()](std::shared_ptr<ProductPurchaseResult> result) {
      qp->setProductPurchaseResult(std::move(result));
    };
    storeManager.purchase(self, location, keepResult);  // answers at once
    return qp.getProductPurchaseResult() && qp.getProductPurchaseResult()->status;
  };
  return QuickPurchase::create(&core, offerPriceInCrystals, PurchaseCurrency::Crystals, "mo_" + id, std::move(buy));
}

}  // namespace kvlib
