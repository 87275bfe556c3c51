/*
 * Fills a store tile with one gold tile and one tile for each entry in the product's cardsMeta,
 * all borrowed from cardSpawner_. Initalize passes the product to the base class, writes
 * description and price, then hands back the old tiles before it spawns new ones. spawnedCards_
 * records what is on loan, and OnDespawn returns it.
 */
#include "ui/store/offers/tiles/UIStoreLevelUpOfferItemPanel.h"

#include "GCore/core/ICard.h"
#include "engine/core/Type.h"
#include "engine/ui/UiRect.h"
#include "ui/chests_cards/cards/CardAccessTile.h"
#include "ui/chests_cards/cards/UICardSpawner.h"
#include "ui/framework/OpenCardScreenBroker.h"
#include "ui/framework/TweenButton.h"
#include "ui/framework/UIInstanceMain.h"
#include "ui/store/offers/UIStoreSpecialRewardDescPanel.h"
#include "ui/store/offers/tiles/UIStoreSpecialRewardICard.h"

namespace KTV {

void describe(engine::Type<UIStoreLevelUpOfferItemPanel>& type) {
  using T = UIStoreLevelUpOfferItemPanel;
  type.base<UIStoreOfferItemPanel>();
  type.field("cardsContainer", &T::cardsContainer_).required();
}
static engine::Registered<UIStoreLevelUpOfferItemPanel> registered;

void UIStoreLevelUpOfferItemPanel::Initalize(Product metaProduct, Action onBuyClickCB, Action onCancelBuyCB) {
  UIStoreOfferItemPanel::Initalize(std::move(metaProduct), std::move(onBuyClickCB), std::move(onCancelBuyCB));
  // metaProduct has just been moved from, so the product is read back through the base class.
  const Product& product = MetaProduct();
  descPanel_->Initalize(product);
  ShowPrice(product->offerPriceInCrystals);
  OnDespawn();  // the tiles of the last product
  CardAccessTile& gold = cardSpawner_->SpawnGoldCard(cardsContainer_->object());
  gold.InitializeWithGold(product->gold, true);
  gold.object().setScale(1);
  spawnedCards_.push_back(&gold);
  for (const kvlib::ICardMeta& each : product->cardsMeta) {
    CardAccessTile& tile = cardSpawner_->SpawnCard(each.card().getRarity(), cardsContainer_->object(), false);
    tile.InitalizeForOffer(each.card(), each.getCount(), true);
    // Handlers the tile came with go first, so that a click runs only this one. It refers to the
    // tile, and OpenDetails reads the card from it at the click.
    tile.TweenButton()->clicked().clear();
    tile.TweenButton()->clicked().add(
        [this, &tile] { UIStoreSpecialRewardICard::OpenDetails(*uiInstanceMain_, *broker_, tile); });
    spawnedCards_.push_back(&tile);
  }
}

void UIStoreLevelUpOfferItemPanel::OnDespawn() {
  // The member is emptied before the loop starts, so a second call has nothing to hand back twice.
  for (CardAccessTile* each : std::exchange(spawnedCards_, {})) cardSpawner_->DespawnCard(each);
}

}  // namespace KTV
