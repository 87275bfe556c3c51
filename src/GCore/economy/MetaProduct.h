#pragma once

#include "GCore/core/ICardMeta.h"
#include "GCore/core/Types.h"
#include "NativeComm/components/StoreRecords.h"

namespace kvlib {

// One entry of the store: what it grants, its price, and for timed kinds the period that limits it. The kinds with
// rules of their own stand beside it: MetaProductFree, MetaProductCard, MetaProductOffer and its subclasses.
class MetaProduct : public std::enable_shared_from_this<MetaProduct> {
 public:
  static constexpr const char* PREF_META_TIME = "mpmt_";
  static constexpr int FREE_PRODUCT_SECONDS = 14400;
  using StoreProduct = NativeComm::components::StoreProduct;
  using GetChest = Func<std::shared_ptr<Chest>>;

  MetaProduct(std::shared_ptr<StoreProduct> product, NativeComm::storage2::Storage2* st, bool readCrystals,
              bool readGold);
  MetaProduct(std::string id, bool free, NativeComm::storage2::Storage2* st);
  MetaProduct(std::shared_ptr<StoreProduct> product, GetChest onGetChest);
  MetaProduct(std::string id, std::shared_ptr<StoreProduct> product, NativeComm::storage2::Storage2* st,
              GetChest onGetChest, int chestCount, int crystals, int gold);
  virtual ~MetaProduct();

  virtual bool isVisible() { return true; }
  virtual void onTimeHit0() {}
  virtual bool isTimedOffer() { return false; }
  virtual int getTimedOfferTime() { return 0; }
  virtual TimelineGoodie* getAvailabilityGoodie() { return nullptr; }
  virtual int getCountLeft() { return 0; }
  virtual bool canPurchaseProduct();
  virtual bool freeProductIsCurrentlyPurchasableByWatchingAVeryNiceAndVeryEducationalAd() { return false; }
  virtual void tryPurchaseFreeProduct(Action<bool> cb) { cb(true); }
  virtual void onPurchasedFreeProduct() {}

  std::string getPrefKey() const { return PREF_META_TIME + id; }
  void saveTime();
  Seconds getTimeLeft();  // renews a product whose period is over
  int getTimeForProduct();
  std::string getPeriodKey();  // the same on all of the player's devices
  bool isFree() const { return free_; }
  int getAmount() const;  // of the currency that the store record stands for
  bool isChestReadyForOpen();
  void setConsumeWithoutPurchase(StoreManager& storeManager);
  bool canConsumeWithoutPurchase() const { return consumeWithoutPurchase_ != nullptr; }
  void consumeWithoutPurchase(const std::string& location, Action<std::shared_ptr<ProductPurchaseResult>> cb);
  bool canMakeQuickPurchase();
  std::shared_ptr<QuickPurchase> purchase(StoreManager& storeManager, GCore& core, const std::string& location);
  std::shared_ptr<Chest> chest() const { return onGetChest ? onGetChest() : nullptr; }

  std::string id;
  int chestCount = 0;
  GetChest onGetChest;
  int gold = 0, crystals = 0;
  int offerPriceInCrystals = 0, offerValueMultiplier = 0, offerDiscount = 0;
  std::optional<ICardMeta> cardMeta;
  std::vector<ICardMeta> cardsMeta;
  Rarity offerRarity = Rarity::Common;
  std::shared_ptr<StoreProduct> product;

 protected:
  NativeComm::storage2::Storage2* st_ = nullptr;

 private:
  bool free_ = false;
  StoreManager* consumeWithoutPurchase_ = nullptr;
};

}  // namespace kvlib
