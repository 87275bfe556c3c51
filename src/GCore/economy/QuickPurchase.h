#pragma once

#include "GCore/core/Types.h"

namespace kvlib {

// One pending purchase of anything that the game sells. Who sells it gives a function that pays and grants; the screen
// first asks hasSuccess(), which does both when the player has enough, and else loads and buys what is missing.
class QuickPurchase : public std::enable_shared_from_this<QuickPurchase> {
 public:
  using Currency = PurchaseCurrency;
  enum class Layout { qp_default = 0, qp_v1 = 1, qp_v1_anim = 2, qp_v2 = 3, qp_v2_anim = 4 };
  // Pays and grants; false, with nothing changed, when the player can't pay.
  using SuccessFunction = Func<bool, QuickPurchase&>;
  // status; the product to buy; a purchase in crystals that converts instead
  using LoadCallback = Action<bool, std::shared_ptr<MetaProduct>, std::shared_ptr<QuickPurchase>>;

  // `core` may be none for a placeholder that costs nothing.
  static std::shared_ptr<QuickPurchase> create(GCore* core, int price, Currency currency, std::string baseProductId,
                                               SuccessFunction onPurchaseSuccess);
  static std::shared_ptr<QuickPurchase> forMoney(GCore* core, std::string productId, std::string baseProductId,
                                                 SuccessFunction onPurchaseSuccess);

  bool hasSuccess();
  int getMissingCurrencyForPurchase();
  int getMissingCurrencyInCrystals();
  void loadQuickProduct(LoadCallback cb);
  void purchaseQuickProduct(const std::string& location, Action<bool> cb);
  bool purchaseWillPlayAd() const { return currency_ == Currency::Ad; }
  bool isToCome() const { return isToCome_; }  // its payment takes long: what it buys is credited later

  int getPrice() const { return price_; }
  Currency getCurrency() const { return currency_; }
  const std::string& getBaseProductId() const { return baseProductId_; }
  Layout getCurrentLayout() const { return currentLayout_; }  // how the game may present it
  std::shared_ptr<MetaProduct> getMetaProduct() const { return product_; }
  std::shared_ptr<ProductPurchaseResult> getProductPurchaseResult() const { return ppr_; }
  void setProductPurchaseResult(std::shared_ptr<ProductPurchaseResult> ppr) { ppr_ = std::move(ppr); }
  std::shared_ptr<BaseOffer> getBaseOffer() const { return baseOffer_; }
  void setBaseOffer(std::shared_ptr<BaseOffer> baseOffer) { baseOffer_ = std::move(baseOffer); }
  static std::string layoutToString(Layout layout);
  static Layout stringToLayout(const Text& name);

 private:
  QuickPurchase() = default;
  void askLayout(LoadCallback cb);
  std::shared_ptr<QuickPurchase> convert();
  bool succeed();  // runs the seller's function and remembers its answer
  void sendConversionReward();

  int price_ = 0;
  Currency currency_ = Currency::Gold;
  GCore* core_ = nullptr;
  std::shared_ptr<MetaProduct> product_;
  bool startedLoading_ = false;
  SuccessFunction onPurchaseSuccess_;
  bool startedPurchase_ = false;
  bool isToCome_ = false;
  std::shared_ptr<ProductPurchaseResult> ppr_;
  std::shared_ptr<BaseOffer> baseOffer_;
  std::string baseProductId_;
  Layout currentLayout_ = Layout::qp_default;
  bool mustSendOptReward_ = false;
  std::string productId_;
  bool hasSucc_ = false;
  bool checkedSucc_ = false;
  bool rootQPSuccess_ = false;
};

}  // namespace kvlib
