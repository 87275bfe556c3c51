/*
 * Sells one or two booster or vehicle cards for crystals. Both ways of filling the panel meet in
 * InitalizeWithCardMetas, which checks the number of cards and sets cards, price, description and
 * discount. Only InitalizeWithProduct stores a product, and buying needs one. A purchase that
 * brings a result leads to the reward screen, switches on a single card and refreshes the boosters
 * screen if that is open.
 */
#include "ui/store/offers/tiles/UIStoreBoostersOfferItemPanel.h"

#include <algorithm>
#include <stdexcept>

#include "GCore/core/GCore.h"
#include "GCore/core/ICard.h"
#include "GCore/core/InventoryInternal.h"
#include "GCore/economy/ProductPurchaseResult.h"
#include "GCore/economy/QuickPurchase.h"
#include "GCore/economy/StoreManager.h"
#include "base/Random.h"
#include "engine/core/Type.h"
#include "engine/ui/Label.h"
#include "ui/framework/UIInstanceMain.h"
#include "ui/home/entry/UIBoosterCardDetailsPopupScreen.h"
#include "ui/home/entry/UIBoostersScreen.h"
#include "ui/home/map/UIWorldMapDetailsScreen.h"
#include "ui/level/results/UIGameOverLostScreen.h"
#include "ui/level/results/UINewInAppPurchaseSuccessScreen.h"
#include "ui/store/offers/UISpecialOfferScreen.h"
#include "ui/store/offers/UIStoreSpecialRewardDescPanel.h"
#include "ui/store/offers/tiles/UIStoreSpecialRewardICard.h"
#include "ui/store/shop/UIStoreScreen.h"

namespace KTV {

constexpr engine::Color WHITE{1, 1, 1, 1};

void describe(engine::Type<UIStoreBoostersOfferItemPanel>& type) {
  using T = UIStoreBoostersOfferItemPanel;
  type.base<UIStoreOfferItemPanel>();
  type.field("card1Item", &T::card1Item_).required();
  type.field("card2Item", &T::card2Item_).required();
  type.field("titleLabel", &T::titleLabel_).required();
  type.field("megaBoosterOfferTitle", &T::megaBoosterOfferTitle_);
  type.field("offerDescriptions", &T::offerDescriptions_).required();
  type.method("QuickPurchaseProduct", &T::QuickPurchaseProduct);
}
static engine::Registered<UIStoreBoostersOfferItemPanel> registered;

void UIStoreBoostersOfferItemPanel::InitalizeWithProduct(Product metaProduct) {
  metaProduct_ = std::move(metaProduct);
  titleLabel_->setText(megaBoosterOfferTitle_);
  std::vector<kvlib::ICardMeta> cards = metaProduct_->cardsMeta;
  // A product with a single card may carry it in cardMeta instead of the list. With neither, the
  // list stays empty and the next call throws.
  if (cards.empty() && metaProduct_->cardMeta) cards.push_back(*metaProduct_->cardMeta);
  InitalizeWithCardMetas(cards, metaProduct_->offerPriceInCrystals, metaProduct_->offerDiscount);
}

void UIStoreBoostersOfferItemPanel::InitalizeWithCardMetas(const std::vector<kvlib::ICardMeta>& cards, int price,
                                                           int discount) {
  if (cards.empty()) throw std::logic_error("Meta Product Is NULL IN Booster Offer");
  if (cards.size() > 2) {
    throw std::logic_error("No Cards IN Booster Offer OR cardsMeta Lenght < 2 -- " + std::to_string(cards.size()));
  }
  card1Item_->Initalize(cards[0], WHITE);
  // Set on every fill, as a reused panel may have had the second place hidden by an offer of one
  // card.
  card2Item_->object().setActive(cards.size() == 2);
  if (cards.size() == 2) card2Item_->Initalize(cards[1], WHITE);
  ShowPrice(price);
  // The last one is kept for a time that hasn't come.
  const int drawn = std::max(static_cast<int>(offerDescriptions_.size()) - 1, 1);
  // With four texts drawn is 3, so the index is 0, 1 or 2. With a single text the lower bound of 1
  // still allows index 0. An empty list makes at() throw.
  descPanel_->Initalize(metaProduct_,
                        offerDescriptions_.at(static_cast<size_t>(base::sharedRandom().range(0, drawn))).get());
  ShowDiscount(discount);
}

void UIStoreBoostersOfferItemPanel::OnDespawn() {
  // The cards are given back before the panel rests in the pool.
  card1Item_->DespawnCardIfNeeded();
  card2Item_->DespawnCardIfNeeded();
}

// --- buying it ---

void UIStoreBoostersOfferItemPanel::QuickPurchaseProduct() {
  // A panel filled from bare cards has no product, and a click on it does nothing.
  if (!metaProduct_) return;
  // Product and location are captured by value, so the purchase itself doesn't reach back into
  // this panel.
  Buy(metaProduct_->offerPriceInCrystals, [product = metaProduct_, location = uiInstanceMain_->GetPurchaseLocation()] {
    kvlib::GCore& core = kvlib::GCore::get();
    return product->purchase(core.getStoreManager(), core, location);
  });
}

void UIStoreBoostersOfferItemPanel::OnBought(const Purchase& purchase) {
  UIStoreOfferItemPanel::OnBought(purchase);
  const std::shared_ptr<kvlib::ProductPurchaseResult> result = purchase->getProductPurchaseResult();
  if (!result) return;
  ShowReward(result->cardsMeta);
  // With two cards neither is switched on.
  if (result->cardsMeta.size() == 1) SwitchOn(result->cardsMeta.front().card());
  UIBoostersScreen* boosters = uiInstanceMain_->Screens().Get<UIBoostersScreen>();
  if (boosters->IsOpen()) boosters->ReloadData();
}

void UIStoreBoostersOfferItemPanel::ShowReward(const std::vector<kvlib::ICardMeta>& cards) const {
  ScreenRegistry& screens = uiInstanceMain_->Screens();
  RewardData reward;
  reward.Initalize();
  reward.SetCards(cards);
  // From the offer screen the reward takes that screen's place; from the store it opens on its own
  // and asks for the store to be reloaded. With neither open, no reward is shown.
  if (screens.Get<UISpecialOfferScreen>()->IsOpen()) {
    uiInstanceMain_->Manager()->ToggleScreen(screens.Get<UISpecialOfferScreen>(),
                                             screens.Get<UINewInAppPurchaseSuccessScreen>(), reward, true);
  } else if (screens.Get<UIStoreScreen>()->IsOpen()) {
    reward.ShouldReloadStore = true;
    uiInstanceMain_->Manager()->OpenScreen(screens.Get<UINewInAppPurchaseSuccessScreen>(), reward, true);
  }
}

void UIStoreBoostersOfferItemPanel::SwitchOn(kvlib::ICard& card) const {
  // A booster that is already active or isn't available is left as it is.
  if (!card.boosterIsActive() && card.isAvailable()) card.boosterActivate();
  if (!card.isVehicle()) return;
  const bool isTank = card.getId() == kvlib::Inventory::VEHICLE_TANK;
  // The two vehicles exclude each other: after the tank the mech is looked up, and after any other
  // vehicle the tank.
  const char* other = isTank ? kvlib::Inventory::VEHICLE_MECH : kvlib::Inventory::VEHICLE_TANK;
  kvlib::ICard* vehicle = kvlib::GCore::get().getInventory().getCardById(kvlib::Text(other));
  // The lookup may find no card, and a vehicle that isn't active needs no change.
  if (vehicle && vehicle->boosterIsActive()) vehicle->boosterDeactivate();  // only one goes along
}

// Who was just told what he lacks looks at it again.
void UIStoreBoostersOfferItemPanel::OnCloseButtonClick() {
  UIStoreOfferItemPanel::OnCloseButtonClick();
  // The rest is only for the local mega booster, and only when the offer came up over the map
  // details or the lost game screen. Any other offer just closes.
  if (!metaProduct_ || metaProduct_->id != kvlib::StoreManager::PRODUCT_LOCAL_MEGA_BOOSTER) return;
  ScreenRegistry& screens = uiInstanceMain_->Screens();
  if (!screens.Get<UIWorldMapDetailsScreen>()->IsOpen() && !screens.Get<UIGameOverLostScreen>()->IsOpen()) return;
  uiInstanceMain_->Manager()->OpenScreen(screens.Get<UIBoosterCardDetailsPopupScreen>(),
                                         &metaProduct_->cardsMeta.at(0).card(), true);
}

}  // namespace KTV
