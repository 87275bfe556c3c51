#pragma once

#include <vector>

#include "ui/store/shop/UIStoreItemPanel.h"

namespace KTV {

class UIStoreSpecialRewardICard;

// One to three cards in a row. They aren't for sale.
class UIStoreArenaOfferItemPanel : public UIStoreItemPanel {
 public:
  void FormCardsProductIfNeeded(const std::vector<kvlib::ICardMeta>& cardsMeta);
  void OnCloseButtonClick();

 private:
  friend void describe(engine::Type<UIStoreArenaOfferItemPanel>& type);
  UIStoreSpecialRewardICard *card1Item_ = nullptr, *card2Item_ = nullptr, *card3Item_ = nullptr;
};

}  // namespace KTV
