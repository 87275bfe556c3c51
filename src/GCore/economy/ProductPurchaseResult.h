#pragma once

#include "GCore/core/ICardMeta.h"
#include "GCore/core/Types.h"

namespace kvlib {

// What a purchase came to, as the game layer hears of it. Each factory sets what belongs to its kind of product.
class ProductPurchaseResult {
 public:
  enum class Kind { Crystals, Gold, Tokens };
  static std::shared_ptr<ProductPurchaseResult> ofCurrency(bool status, std::string id, bool restored, int count,
                                                           std::optional<Kind> kind);
  static std::shared_ptr<ProductPurchaseResult> ofChest(bool status, std::string id, bool restored,
                                                        std::shared_ptr<Chest> chest);
  static std::shared_ptr<ProductPurchaseResult> ofOffer(std::string id, int crystalsCount, int goldCount,
                                                        std::vector<std::shared_ptr<ChestOpenResult>> chestOpenResult,
                                                        std::vector<ICardMeta> cardsMeta);
  static std::shared_ptr<ProductPurchaseResult> ofCard(bool status, std::string id, ICard* card, int count);
  static std::shared_ptr<ProductPurchaseResult> plain(bool status, std::string id, bool restored);

  bool wasClaimed() const { return claimed; }
  void setClaimed() { claimed = true; }

  bool status = false;
  bool isToCome = false;  // its payment takes long; there will be another result
  std::string id;
  bool restored = false;
  bool isCrystalsProduct = false, isGoldProduct = false, isOfferProduct = false, isTokensProduct = false;
  int count = 0;
  std::shared_ptr<Chest> chest;
  ICard* card = nullptr;
  std::vector<ICardMeta> cardsMeta;
  std::vector<std::shared_ptr<ChestOpenResult>> chestOpenResult;
  int crystalsCount = 0, goldCount = 0;
  bool claimed = false;
};

}  // namespace kvlib
