#include "GCore/economy/ChestOpenResult.h"

#include <stdexcept>
#include <utility>

#include "GCore/core/GCore.h"
#include "GCore/core/InventoryInternal.h"
#include "GCore/economy/QuickPurchase.h"

namespace kvlib {

ChestOpenResult::ChestOpenResult(int gold, int crystals, int medals, int xp)
    : isMedalsChest(true), gold(gold), crystals(crystals), xp(xp), medals(medals) {}

std::shared_ptr<QuickPurchase> ChestOpenResult::doubleCards(GCore& core) {
  if (!canDoubleCards()) throw std::runtime_error("");
  const auto runDoubler = [self = shared_from_this()] { std::exchange(self->cardDoubler, nullptr)(*self); };

  if (doublePriceCrystls <= 0) {
    return QuickPurchase::create(&core, 0, PurchaseCurrency::Ad, "", [self = shared_from_this(), runDoubler](auto&) {
      if (!self->canDoubleCards()) return false;  // another purchase was faster
      runDoubler();
      return true;
    });
  }
  const std::string item =
      "doub_cards_" + std::to_string(static_cast<int>(chestRarity)) + "_" + std::to_string(chestTier);
  return QuickPurchase::create(&core, doublePriceCrystls, PurchaseCurrency::Crystals, item,
                               [self = shared_from_this(), runDoubler, item, &core](QuickPurchase& purchase) {
                                 if (!self->canDoubleCards()) return false;
                                 const int price = purchase.getPrice();
                                 if (!core.getInventoryInternal().spendCrystals(price, item, false)) return false;
                                 runDoubler();
                                 return true;
                               });
}

}  // namespace kvlib
