/*
 * Builds the results of purchases, one function for each kind of product. Each starts from plain,
 * which sets the status, the id and the restored flag, and then adds the fields of its kind.
 * Whatever a function doesn't set keeps the default of a new result.
 */
#include "GCore/economy/ProductPurchaseResult.h"

namespace kvlib {

std::shared_ptr<ProductPurchaseResult> ProductPurchaseResult::plain(bool status, std::string id, bool restored) {
  auto result = std::make_shared<ProductPurchaseResult>();
  result->status = status;
  result->id = std::move(id);
  result->restored = restored;
  return result;
}

std::shared_ptr<ProductPurchaseResult> ProductPurchaseResult::ofCurrency(bool status, std::string id, bool restored,
                                                                         int count, std::optional<Kind> kind) {
  auto result = plain(status, std::move(id), restored);
  result->count = count;
  // An empty kind equals none of the three, so all the flags are false; otherwise exactly one can
  // be true.
  result->isCrystalsProduct = kind == Kind::Crystals;
  result->isGoldProduct = kind == Kind::Gold;
  result->isTokensProduct = kind == Kind::Tokens;
  return result;
}

std::shared_ptr<ProductPurchaseResult> ProductPurchaseResult::ofChest(bool status, std::string id, bool restored,
                                                                      std::shared_ptr<Chest> chest) {
  auto result = plain(status, std::move(id), restored);
  // A chest result stands for a single chest.
  result->count = 1;
  result->chest = std::move(chest);
  return result;
}

// Takes no status: a result for an offer is made only for a purchase that succeeded, and it is
// never marked as restored.
std::shared_ptr<ProductPurchaseResult> ProductPurchaseResult::ofOffer(
    std::string id, int crystalsCount, int goldCount, std::vector<std::shared_ptr<ChestOpenResult>> chestOpenResult,
    std::vector<ICardMeta> cardsMeta) {
  auto result = plain(true, std::move(id), false);
  result->isOfferProduct = true;
  result->crystalsCount = crystalsCount;
  result->goldCount = goldCount;
  result->chestOpenResult = std::move(chestOpenResult);
  result->cardsMeta = std::move(cardsMeta);
  return result;
}

std::shared_ptr<ProductPurchaseResult> ProductPurchaseResult::ofCard(bool status, std::string id, ICard* card,
                                                                     int count) {
  auto result = plain(status, std::move(id), false);
  // Kept as a bare pointer, so the result doesn't own the card.
  result->card = card;
  result->count = count;
  return result;
}

}  // namespace kvlib
