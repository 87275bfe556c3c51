#pragma once

#include <vector>

#include "ui/store/offers/tiles/UIStoreOfferItemPanel.h"

namespace KTV {

class UIStoreSpecialRewardICard;

// One or two boosters or vehicles. A single one goes along into the next level at once.
class UIStoreBoostersOfferItemPanel : public UIStoreOfferItemPanel, public ISpawnable {
 public:
  void InitalizeWithProduct(Product metaProduct);
  void InitalizeWithCardMetas(const std::vector<kvlib::ICardMeta>& cards, int price, int discount);  // can't be bought
  void QuickPurchaseProduct();
  void OnCloseButtonClick() override;
  void OnSpawn() override {}
  void OnDespawn() override;

 protected:
  void OnBought(const Purchase& purchase) override;

 private:
  friend void describe(engine::Type<UIStoreBoostersOfferItemPanel>& type);
  void ShowReward(const std::vector<kvlib::ICardMeta>& cards) const;
  void SwitchOn(kvlib::ICard& card) const;
  UIStoreSpecialRewardICard *card1Item_ = nullptr, *card2Item_ = nullptr;
  engine::Label* titleLabel_ = nullptr;
  engine::LocalText megaBoosterOfferTitle_;
  std::vector<engine::LocalText> offerDescriptions_;
  Product metaProduct_;
};

}  // namespace KTV
