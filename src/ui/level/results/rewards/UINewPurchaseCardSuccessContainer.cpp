/*
 * Shows one won card and later sends it to its collection. Both Initalize methods spawn a fitting
 * tile and pass it to Drop, which fades it in, plays the particles and lets it bounce. Animate
 * comes after that: it needs the tile in spawnedCard_ and gives it back to the spawner once the
 * collection has taken it.
 */
#include "ui/level/results/rewards/UINewPurchaseCardSuccessContainer.h"

#include <utility>

#include "GCore/core/ICard.h"
#include "GCore/core/ICardMeta.h"
#include "engine/core/Type.h"
#include "engine/particles/ParticleSystem.h"
#include "engine/tween/Tween.h"
#include "engine/ui/CanvasGroup.h"
#include "engine/ui/UiRect.h"
#include "game/framework/TimeController.h"
#include "ui/chests_cards/cards/BoosterAccessTile.h"
#include "ui/chests_cards/cards/UICardSpawner.h"
#include "ui/level/results/rewards/UICollectionTile.h"
#include "ui/level/results/rewards/UICollections.h"

namespace KTV {

constexpr float SHOW_DURATION = 0.2f;

void describe(engine::Type<UINewPurchaseCardSuccessContainer>& type) {
  using T = UINewPurchaseCardSuccessContainer;
  type.field("cardPlaceholder", &T::cardPlaceholder_).required();
  type.field("cardCanvasGroup", &T::cardCanvasGroup_).fromOwnObject().required();
  type.field("cardDropPS", &T::cardDropPS_).fromChildren().required();
  type.field("collections", &T::collections_).required();
}
static engine::Registered<UINewPurchaseCardSuccessContainer> registered;

// The particles stay off until Drop's fade has ended.
void UINewPurchaseCardSuccessContainer::onCreate() { cardDropPS_->object().setActive(false); }

void UINewPurchaseCardSuccessContainer::InitalizeWithICard(kvlib::ICard& card, Action shownCardCB) {
  CardAccessTile& tile = uiCardSpawner_->SpawnCard(card.getRarity(), cardPlaceholder_->object(), false);
  tile.InitalizeForOffer(card, 0, true);
  Drop(tile, std::move(shownCardCB));
}

void UINewPurchaseCardSuccessContainer::InitalizeWithCard(const kvlib::ICardMeta& cardMeta, Action shownCardCB) {
  kvlib::ICard& card = cardMeta.card();
  // A booster count of 3 gives a booster tile, spawned by the card's id and offered with 3. With 0
  // the rarity picks the tile and getCount() is the number on offer.
  if (cardMeta.getBoosterCount() != 0) {
    BoosterAccessTile& tile = uiCardSpawner_->SpawnBoosterCard(card.getId(), cardPlaceholder_->object());
    tile.Initialize(card, true, 0);
    tile.InitalizeForOffer(card, cardMeta.getBoosterCount(), true);
    return Drop(tile, std::move(shownCardCB));
  }
  CardAccessTile& tile = uiCardSpawner_->SpawnCard(card.getRarity(), cardPlaceholder_->object(), false);
  tile.InitalizeForOffer(card, cardMeta.getCount(), true);
  Drop(tile, std::move(shownCardCB));
}

void UINewPurchaseCardSuccessContainer::Drop(CardAccessTile& tile, Action shownCardCB) {
  // Stores the new tile and gives back the one before it, so at most one is held; on the first
  // call the old one is null.
  uiCardSpawner_->DespawnCard(std::exchange(spawnedCard_, &tile));
  cardCanvasGroup_->setAlpha(0);
  engine::tweenAlpha(*cardCanvasGroup_, 1, SHOW_DURATION)
      .unscaled(TimeController::DevIgnoreUITimeScale)
      .onComplete([this, shownCardCB = std::move(shownCardCB)] {
        cardDropPS_->object().setActive(true);
        cardDropPS_->play();
        // The callback travels on with the bounce, so it doesn't mark the end of the fade.
        spawnedCard_->AnimateBounce({}, shownCardCB);
      });
}

void UINewPurchaseCardSuccessContainer::Animate(Action completeCB) {
  // The card itself decides which collection tile takes it.
  collections_->TileOf(*spawnedCard_->CardInfo)
      .Take(spawnedCard_->object(), [this, completeCB = std::move(completeCB)] {
        // Hidden first, then given back. The callback comes last, so if it shows the next card, it
        // finds spawnedCard_ already cleared.
        cardCanvasGroup_->setAlpha(0);
        uiCardSpawner_->DespawnCard(std::exchange(spawnedCard_, nullptr));
        if (completeCB) completeCB();
      });
}

}  // namespace KTV
