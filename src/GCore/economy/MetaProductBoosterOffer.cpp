#include "GCore/economy/MetaProductBoosterOffer.h"

#include "GCore/core/GCore.h"
#include "GCore/core/InventoryInternal.h"
#include "GCore/core/Read.h"
#include "GCore/economy/StoreManager.h"
#include "NativeComm/storage2/Storage2.h"

namespace kvlib {

MetaProductBoosterOffer::MetaProductBoosterOffer(GCore& core, std::string id, NativeComm::storage2::Storage2* st,
                                                 Func<int, MetaProduct&> calcPriceCrystals)
    : MetaProductOffer(std::move(id), 0, nullptr, st, OFFER_SECONDS, nullptr, 0, 0, 0, nullptr),
      core_(core),
      calcPriceCrystals_(std::move(calcPriceCrystals)) {
  canShowAsActiveOffer = false;
  if (const auto card = getCard(ACTIVATIONS)) cardsMeta = {*card};
  initPrice();
}

std::optional<ICardMeta> MetaProductBoosterOffer::getCard(int count) {
  ICard* card = core_.getInventory().getCardById(textIn(st_->getData(), getCardKey()));
  if (!card) return {};
  return ICardMeta(*card).setBoosterCount(count);
}

void MetaProductBoosterOffer::initPrice() {
  if (cardsMeta.empty()) return;
  offerDiscount = DISCOUNT;
  setPriceInCrystals(StoreManager::getRoundedCrystalsPrice(getDiscountedPrice(calcPriceCrystals_(*this), DISCOUNT)));
}

bool MetaProductBoosterOffer::isAvailable() { return StoreManager::isLevelUnlocked(core_, GCore::WORLD_4_ID, 1); }

bool MetaProductBoosterOffer::isVisible() {
  return isAvailable() && isInitialized() && !isFinalized() && !cardsMeta.empty() && getTimeLeft() > 0;
}

}  // namespace kvlib
