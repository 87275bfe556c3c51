/*
 * Extends the general store panel with a breakdown into crystals, gold and chests and with a claim
 * that needs no payment.
 */
#pragma once

#include "ui/store/shop/UIStoreItemPanel.h"

namespace KTV {

class UIStoreSpecialRewardChests;
class UIStoreSpecialRewardContainer;
class UIStoreSpecialRewardDescPanel;

// A bundle: what is in it, and a button to take it.
class UIStoreSpecialItemPanel : public UIStoreItemPanel {
 public:
  void Initalize(Product metaProduct, Action onBuyClickCB, Action onCancelBuyCB) override;
  void ReloadData(bool afterAdExperience) override;
  void OnClaimButtonClick();
  void OnCloseButtonClick();

 private:
  friend void describe(engine::Type<UIStoreSpecialItemPanel>& type);
  UIStoreSpecialRewardDescPanel* descPanel_ = nullptr;
  UIStoreSpecialRewardContainer *crystalsItem_ = nullptr, *goldItem_ = nullptr;
  UIStoreSpecialRewardChests* chestsItem_ = nullptr;
  // Words put after the amounts, with a space between; an empty one leaves the bare number.
  engine::LocalText crystalsStr_, goldStr_;
};

}  // namespace KTV
