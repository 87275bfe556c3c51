/*
 * Shows one card of a bundle as a spawned tile with a caption, and opens its details on a click.
 * Initalize replaces the tile through InitalizeCard and then writes the name. The panel holds at
 * most one tile at a time, which goes back to uiCardSpawner_ before another is taken. OpenDetails
 * is static and takes all it needs as arguments, so UIStoreLevelUpOfferItemPanel uses the same
 * rules for its own tiles.
 */
#include "ui/store/offers/tiles/UIStoreSpecialRewardICard.h"

#include "GCore/core/ICard.h"
#include "engine/core/Type.h"
#include "engine/ui/CanvasGroup.h"
#include "engine/ui/UiRect.h"
#include "ui/chests_cards/cards/BoosterAccessTile.h"
#include "ui/chests_cards/cards/CardTileInfo.h"
#include "ui/chests_cards/cards/UICardDetailsPopupScreen.h"
#include "ui/chests_cards/cards/UICardSpawner.h"
#include "ui/framework/OpenCardScreenBroker.h"
#include "ui/framework/TweenButton.h"
#include "ui/framework/UIInstanceMain.h"
#include "ui/store/daily/UIDailyScreen.h"
#include "ui/store/offers/UISpecialOfferScreen.h"

namespace KTV {

void describe(engine::Type<UIStoreSpecialRewardICard>& type) {
  using T = UIStoreSpecialRewardICard;
  type.base<UIStoreSpecialRewardContainer>();
  type.field("cardContainer", &T::cardContainer_).required();
  type.field("cardGroup", &T::cardGroup_).required();
}
static engine::Registered<UIStoreSpecialRewardICard> registered;

void UIStoreSpecialRewardICard::Initalize(const kvlib::ICardMeta& cardMeta, engine::Color textColor) {
  InitalizeCard(cardMeta);
  Write(cardTileInfo_->GetCardNameText(cardMeta.card()), textColor);
}

void UIStoreSpecialRewardICard::InitalizeCard(const kvlib::ICardMeta& cardMeta) {
  DespawnCardIfNeeded();
  kvlib::ICard& card = cardMeta.card();
  // The booster count of the entry picks the kind of tile, not the card's type. A count of 3 gives
  // a booster tile with 3 on it; 0 gives a plain card tile that takes getCount instead.
  if (cardMeta.getBoosterCount() != 0) {
    spawnedTile_ = &uiCardSpawner_->SpawnBoosterCard(card.getId(), cardContainer_->object());
    spawnedTile_->Initialize(card, true, cardMeta.getBoosterCount());
  } else {
    spawnedTile_ = &uiCardSpawner_->SpawnCard(card.getRarity(), cardContainer_->object(), false);
    spawnedTile_->InitalizeForOffer(card, cardMeta.getCount(), false);
  }
  // The same two kinds that OpenDetails turns away, so a tile that can't open anything doesn't
  // take a press either.
  cardGroup_->setInteractable(!card.isBooster() && !card.isVehicle());
  // Removes the handlers the tile came with, so that one click opens the details once.
  spawnedTile_->TweenButton()->clicked().clear();
  spawnedTile_->TweenButton()->clicked().add(base::method<&UIStoreSpecialRewardICard::OnCardClick>(this));
}

void UIStoreSpecialRewardICard::OnCardClick() {
  // Inside the special offer screen a click does nothing; the details open only when the tile is
  // shown elsewhere.
  if (!uiInstanceMain_->Screens().Get<UISpecialOfferScreen>()->IsOpen())
    OpenDetails(*uiInstanceMain_, *broker_, *spawnedTile_);
}

void UIStoreSpecialRewardICard::OpenDetails(UIInstanceMain& instance, OpenCardScreenBroker& broker,
                                            CardAccessTile& tile) {
  ScreenRegistry& screens = instance.Screens();
  const kvlib::ICard& card = *tile.CardInfo;
  // Checked here as well as through cardGroup_, because callers with their own tiles have no such
  // group, and the wait for a response can begin after the tile was set up.
  if (screens.Get<UIDailyScreen>()->IsWaitingForResponse || card.isBooster() || card.isVehicle()) return;
  UICardDetailsPopupScreen* details = screens.Get<UICardDetailsPopupScreen>();
  broker.Open(instance.Manager(), screens.Get<UIDailyScreen>(), details, nullptr, details->TilePlaceholder(), &tile);
}

void UIStoreSpecialRewardICard::DespawnCardIfNeeded() {
  // The member is already null when DespawnCard runs, so the panel keeps no pointer to a tile it
  // has given back.
  uiCardSpawner_->DespawnCard(std::exchange(spawnedTile_, nullptr));
}

}  // namespace KTV
