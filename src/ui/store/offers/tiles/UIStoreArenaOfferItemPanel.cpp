/*
 * Spreads one to three cards over three fixed places and closes the special offer screen on
 * request. The cards come straight from the caller, so no product is needed.
 */
#include "ui/store/offers/tiles/UIStoreArenaOfferItemPanel.h"

#include <stdexcept>

#include "engine/core/Type.h"
#include "ui/framework/UIInstanceMain.h"
#include "ui/store/offers/UISpecialOfferScreen.h"
#include "ui/store/offers/tiles/UIStoreSpecialRewardICard.h"

namespace KTV {

void describe(engine::Type<UIStoreArenaOfferItemPanel>& type) {
  using T = UIStoreArenaOfferItemPanel;
  type.base<UIStoreItemPanel>();
  type.field("card1Item", &T::card1Item_).required();
  type.field("card2Item", &T::card2Item_).required();
  type.field("card3Item", &T::card3Item_).required();
  type.method("OnCloseButtonClick", &T::OnCloseButtonClick);
}
static engine::Registered<UIStoreArenaOfferItemPanel> registered;

void UIStoreArenaOfferItemPanel::FormCardsProductIfNeeded(const std::vector<kvlib::ICardMeta>& cardsMeta) {
  UIStoreSpecialRewardICard* const items[] = {card1Item_, card2Item_, card3Item_};
  if (cardsMeta.empty()) throw std::logic_error("Meta Product Is NULL IN Rarity Offer");
  // More cards than places is an error and throws, rather than leaving some of them out unseen.
  if (cardsMeta.size() > std::size(items)) {
    throw std::logic_error("No Cards IN Rarity Offer OR cardsMeta Lenght < 123 -- " + std::to_string(cardsMeta.size()));
  }
  for (size_t i = 0; i < std::size(items); ++i) {
    // Every place is set either way, so one hidden by an earlier fill comes back. With two cards,
    // places 0 and 1 are active and filled, and place 2 is hidden and never reads past the end of
    // the list.
    items[i]->object().setActive(i < cardsMeta.size());
    if (i < cardsMeta.size()) items[i]->Initalize(cardsMeta[i], {1, 1, 1, 1});
  }
}

void UIStoreArenaOfferItemPanel::OnCloseButtonClick() {
  ScreenBase* screen = uiInstanceMain_->Screens().Get<UISpecialOfferScreen>();
  if (screen->IsOpen()) uiInstanceMain_->Manager()->CloseScreen(screen, true);
}

}  // namespace KTV
