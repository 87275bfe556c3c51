#pragma once

#include "GCore/economy/MetaProduct.h"
#include "engine/core/Only.h"
#include "engine/core/Texts.h"
#include "ui/framework/ScreenData.h"
#include "ui/framework/UIBaseMainScreen.h"

namespace KTV {

class AudioController;
class StoreVisualData;
class UICurrencyUpdaterData;
class UINewPurchaseSuccessContainer;

// Helps out when a currency doesn't suffice: with the one pack that covers what is missing, or with crystals for gold
// or tokens. Opened with a UIConvertScreenData.
class UIConvertScreen : public UIBaseMainScreen {
 public:
  void OnCloseScreenButtonPress();
  void OnRetryButtonClick();
  void OnPurchaseButton();            // with crystals or money, whatever the pack costs
  void OnSecondQPButtonClick();       // what is missing, for crystals
  void OnPurchaseSuccessAnimation();  // the pack is credited: it flies to its counter

  void OnEnter(const std::any& data) override;
  void OnExit() override;
  void PerformBack() override;

 protected:
  void OnExitAnimationCompleted() override;

 private:
  friend void describe(engine::Type<UIConvertScreen>& type);
  using Product = std::shared_ptr<kvlib::MetaProduct>;
  using Quick = std::shared_ptr<kvlib::QuickPurchase>;
  const Quick& ActiveQuickPurchase() const { return crystalsPurchase_ ? crystalsPurchase_ : data_->quickPurchase; }
  void Load(const Quick& purchase, int tries);
  void ShowError();
  void ShowProduct(Product product);
  void ShowConversion();
  void ResetLayoutState();
  void OnPurchased(bool success);
  void OnPurchaseFailed();
  void EndOncePaidAndLanded();
  void Report(bool success);
  void EndWithSuccess();

  engine::Only<StoreVisualData> storeVisualData_;
  engine::Only<UICurrencyUpdaterData> currencyUpdaterData_;
  engine::Only<AudioController> sounds_;
  UINewPurchaseSuccessContainer* purchaseSuccessContainer_ = nullptr;
  LoadingPanel *globalLoadingPanel_ = nullptr, *buyLoadingPanel_ = nullptr;
  engine::Label *generalErrorText_ = nullptr, *titleText_ = nullptr, *productNameText_ = nullptr,
                *productValueText_ = nullptr, *priceText_ = nullptr, *convertText_ = nullptr,
                *convertButtonText_ = nullptr;
  engine::CanvasGroup *productLayout_ = nullptr, *qpCrystalsConvertLayout_ = nullptr;
  engine::Object* buyButton_ = nullptr;
  engine::Image* productImage_ = nullptr;
  std::string receiveGoldSound_, receiveCrystalsSound_;
  engine::LocalText purchaseFailedText_, loadFailedTitle_, notEnoughCrystalsTitle_, notEnoughGoldTitle_,
      notEnoughTokensTitle_, qpCurrencyConvertTitleGoldStr_, qpCurrencyConvertTitleTokensStr_, qpCurrencyConvertStr_;

  std::optional<UIConvertScreenData> data_;
  Quick crystalsPurchase_;  // that pays for the one that was asked for; may be none
  Product metaProduct_;
  bool isReported_ = false;
  bool isBuying_ = false, isPaid_ = false, isFlying_ = false;
  int request_ = 0;
};

}  // namespace KTV
