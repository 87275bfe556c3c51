#pragma once

#include "GCore/economy/MetaProduct.h"

namespace kvlib {

// A pack that can be had once: initialised when it is first offered, finalised when it is bought.
class MetaProductOffer : public MetaProduct {
 public:
  MetaProductOffer(std::string id, int valueMultiplier, std::shared_ptr<StoreProduct> product,
                   NativeComm::storage2::Storage2* st, int offerTime, GetChest onGetChest, int chestCount, int crystals,
                   int gold, Func<bool> visibleTest);

  bool isVisible() override;
  bool isTimedOffer() override { return offerTime_ > 0; }
  int getTimedOfferTime() override { return offerTime_; }
  virtual void initialize();
  virtual void finalize();

  void removeFinalize();
  bool isInitialized();
  bool isFinalized();
  int getShowIndex();  // the session in which it was last shown
  void setShowIndex(int index);
  int getShowRate();
  void setShowRate(int rate);
  static int getDiscountedPrice(int basePrice, int discount);  // in percent

  std::string getInitKey() const { return getPrefKey() + "||in"; }
  std::string getFinalizedKey() const { return getPrefKey() + "||fn"; }
  std::string getShowKey() const { return getPrefKey() + "||sw"; }
  std::string getShowRateKey() const { return getPrefKey() + "||sr"; }

  bool canShowAsActiveOffer = true;

 protected:
  void setPriceInCrystals(int price);  // with the store record that shows it

 private:
  int offerTime_;
  Func<bool> visibleTest_;
};

}  // namespace kvlib
