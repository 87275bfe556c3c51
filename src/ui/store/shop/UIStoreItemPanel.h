#pragma once

#include "GCore/economy/MetaProduct.h"
#include "engine/core/Component.h"
#include "engine/core/Only.h"
#include "engine/core/Texts.h"
#include "game/framework/pools/ISpawnable.h"
#include "ui/framework/Types.h"

namespace KTV {

class StoreVisualData;
class UserInfo;

// Something for sale: its name, its price, and the way from a tap to the purchase.
class UIStoreItemPanel : public engine::Component {
 public:
  using Product = std::shared_ptr<kvlib::MetaProduct>;
  // `onBuyClickCB`: a purchase really starts; `onCancelBuyCB`: it was given up.
  virtual void Initalize(Product metaProduct, Action onBuyClickCB, Action onCancelBuyCB);
  virtual void ReloadData(bool afterAdExperience);
  virtual void StopPreloader();
  virtual void UpdateChestAlphaWithDuration(float alpha, float duration) {}
  void OnBuyButtonClick();
  void SetInputEnabled(bool enabled);
  const Product& MetaProduct() const { return storeProduct_; }

 protected:
  friend void describe(engine::Type<UIStoreItemPanel>& type);
  virtual void OnPurchaseStarts();
  void Show(engine::Object* object, bool visible) const;

  engine::Only<UIInstanceMain> uiInstanceMain_;
  engine::Only<StoreVisualData> storeVisualData_;
  TweenButton* buyButton_ = nullptr;
  LoadingPanel* preloader_ = nullptr;
  engine::Only<UIInstancePlayerStatus> uIInstancePlayerStatus_;
  engine::Only<UserInfo> userInfo_;
  engine::Label *itemTitleText_ = nullptr, *itemValueText_ = nullptr, *buyButtonText_ = nullptr;
  Action onPreBuyCB_, onCancelBuyCB_;
  bool inputEnabled_ = true;  // off while something is bought

 private:
  std::string PriceText() const;
  int PriceInCrystals() const;  // 0 when its price is no number
  void OnPurchaseConfirmedClick(bool confirmed);
  void QuickPurchaseProduct();
  void OnSpendCrystalsConfirmed(bool confirmed);
  void OnFinalPurchaseSuccess(bool success);

  Product storeProduct_;
  std::shared_ptr<kvlib::QuickPurchase> storedQuickPurchase_;
};
void describe(engine::Type<UIStoreItemPanel>& type);

// An amount of a currency.
class UIStoreProductItemPanel : public UIStoreItemPanel {
 public:
  void Initalize(Product metaProduct, Action onBuyClickCB, Action onCancelBuyCB) override;

 private:
  friend void describe(engine::Type<UIStoreProductItemPanel>& type);
  engine::Image* productImage_ = nullptr;
};

// One that an advert pays for, and that needs time until the next.
class UIStoreFreePanel : public UIStoreItemPanel {
 public:
  void Initalize(Product metaProduct, Action onBuyClickCB, Action onCancelBuyCB) override;
  void ReloadData(bool afterAdExperience) override;
  void StopPreloader() override;

 protected:
  void OnPurchaseStarts() override;

 private:
  friend void describe(engine::Type<UIStoreFreePanel>& type);
  void ReloadButtonState();
  void ShowTimeLeft();
  engine::Routine CountDown();
  engine::Label* countdownLabel_ = nullptr;
  engine::Object *countdown_ = nullptr, *adButton_ = nullptr, *glow_ = nullptr;
  engine::Image* productImage_ = nullptr;
  engine::RoutineHandle timer_;
};

// A chest, which is bought first and opened then.
class UIStoreChestPanel : public UIStoreItemPanel, public ISpawnable {
 public:
  void Initalize(Product metaProduct, Action onBuyClickCB, Action onCancelBuyCB) override;
  void StopPreloader() override;
  void UpdateChestAlphaWithDuration(float alpha, float duration) override;
  void OnOpenChest();
  void OnSpawn() override {}
  void OnDespawn() override;

 private:
  friend void describe(engine::Type<UIStoreChestPanel>& type);
  void ShowChest();
  void OnOpenChestDetails();
  engine::Only<OpenChestHelper> openChestHelper_;
  engine::UiRect* chestPlaceholder_ = nullptr;
  engine::Only<UIChestSpawner> uiChestSpawner_;
  engine::Object* openButton_ = nullptr;
  engine::Only<OpenChestScreenBroker> openChestScreenBroker_;
  engine::LocalText tierString_;
  engine::LifeRef<UIChestObject> uiChestObject_;
};

}  // namespace KTV
