/*
 * Shows the card of a hero and later sends it to the heroes' collection. InitalizeWithTrooper
 * takes an item from the pool, fades it in and lets it bounce with the particles. Animate may
 * follow only then, as it moves that same item and returns it to the pool when it has arrived.
 */
#include "ui/level/results/rewards/UINewPurchaseTrooperContainer.h"

#include <utility>

#include "engine/core/Type.h"
#include "engine/particles/ParticleSystem.h"
#include "engine/tween/Tween.h"
#include "engine/ui/CanvasGroup.h"
#include "engine/ui/UiRect.h"
#include "game/framework/TimeController.h"
#include "game/framework/pools/PoolManager.h"
#include "ui/level/results/rewards/UICollectionTile.h"
#include "ui/level/results/rewards/UICollections.h"
#include "ui/store/shop/UIStoreTrooperItem.h"

namespace KTV {

constexpr float SHOW_DURATION = 0.2f;

void describe(engine::Type<UINewPurchaseTrooperContainer>& type) {
  using T = UINewPurchaseTrooperContainer;
  type.field("cardCanvasGroup", &T::cardCanvasGroup_).fromOwnObject().required();
  type.field("trooperCardPlaceholder", &T::trooperCardPlaceholder_).required();
  type.field("trooperItem", &T::trooperItem_).required();
  type.field("trooperDropPS", &T::trooperDropPS_).fromChildren().required();
  type.field("collections", &T::collections_).required();
}
static engine::Registered<UINewPurchaseTrooperContainer> registered;

void UINewPurchaseTrooperContainer::onCreate() { trooperDropPS_->object().setActive(false); }

void UINewPurchaseTrooperContainer::InitalizeWithTrooper(const std::string& trooperId, Action shownTrooperCB) {
  // Hidden before the item is spawned and filled, so the fade starts from nothing.
  cardCanvasGroup_->setAlpha(0);
  spawnedTrooperItem_ = &PoolManager::Spawn(*trooperItem_, &trooperCardPlaceholder_->object());
  spawnedTrooperItem_->Initalize(trooperId);
  engine::tweenAlpha(*cardCanvasGroup_, 1, SHOW_DURATION)
      .unscaled(TimeController::DevIgnoreUITimeScale)
      .onComplete([this, shownTrooperCB = std::move(shownTrooperCB)] {
        trooperDropPS_->object().setActive(true);
        trooperDropPS_->play();
        // The caller's callback is handed to the bounce and not called at the end of the fade.
        spawnedTrooperItem_->AnimateBounce(shownTrooperCB);
      });
}

void UINewPurchaseTrooperContainer::Animate(Action completeCB) {
  collections_->Heroes().Take(spawnedTrooperItem_->object(), [this, completeCB = std::move(completeCB)] {
    cardCanvasGroup_->setAlpha(0);
    // The pointer is cleared as the item goes back, so the container doesn't keep one that the
    // pool may give to others. The callback runs after that.
    PoolManager::Despawn(std::exchange(spawnedTrooperItem_, nullptr)->object());
    if (completeCB) completeCB();
  });
}

}  // namespace KTV
