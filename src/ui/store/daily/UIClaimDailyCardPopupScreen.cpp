/*
 * Shows one received card, lets it bounce in and sends it flying to its collection when the player
 * closes the screen. OnEnter picks a pooled tile by rarity, and OnEnterAnimationCompleted plays
 * the sound, the bounce and then the particles. CloseScreen starts the flight and closes the
 * screen when it ends, after which OnExitAnimationCompleted returns the tile to the pool and lets
 * an open daily screen count up its points.
 */
#include "ui/store/daily/UIClaimDailyCardPopupScreen.h"

#include <utility>

#include "GCore/core/ICard.h"
#include "engine/particles/ParticleSystem.h"
#include "engine/ui/CanvasGroup.h"
#include "engine/ui/UiRect.h"
#include "game/framework/AudioControllerBase.h"
#include "game/framework/pools/PoolManager.h"
#include "game/levels/CoreEnums.h"
#include "ui/chests_cards/chests/reveal/UIOpenChestAssetDataTile.h"
#include "ui/framework/ScreenData.h"
#include "ui/framework/UIInstancePlayerStatus.h"
#include "ui/home/UIPlayerStatusScreen.h"
#include "ui/level/results/rewards/UICollectionTile.h"
#include "ui/level/results/rewards/UICollections.h"
#include "ui/store/daily/UIDailyScreen.h"

namespace KTV {

void describe(engine::Type<RarityToDataTile>& type) {
  type.field("rarity", &RarityToDataTile::rarity);
  type.field("cardDataTile", &RarityToDataTile::cardDataTile);
}

void describe(engine::Type<UIClaimDailyCardPopupScreen>& type) {
  using T = UIClaimDailyCardPopupScreen;
  type.base<UIBaseMainScreen>();
  type.field("spawnPoint", &T::spawnPoint_).required();
  type.field("rarityToCards", &T::rarityToCards_).required();
  type.field("openParticleSystem", &T::openParticleSystem_).fromChildren().required();
  type.field("cardSound", &T::cardSound_);
  type.field("collections", &T::collections_).required();
  type.method("CloseScreen", &T::CloseScreen);
}
static engine::Registered<UIClaimDailyCardPopupScreen> registered;

void UIClaimDailyCardPopupScreen::Initialize(UIInstanceBase* uiInstance) {
  UIBaseMainScreen::Initialize(uiInstance);
  // Kept off until the card has bounced, and switched off again on exit, so the particles don't
  // show during the entrance.
  openParticleSystem_->object().setActive(false);
}

void UIClaimDailyCardPopupScreen::OnEnter(const std::any& data) {
  UIBaseMainScreen::OnEnter(data);
  playerStatusInstance_->Screens().Get<UIPlayerStatusScreen>()->UpdateGoldAmount(-1);
  const auto& claimed = NeededData<UIClaimCardScreenData>(data);
  for (const RarityToDataTile& each : rarityToCards_) {
    if (each.rarity != claimed.card->getRarity()) continue;
    // Gives back a tile that is already held, be it left from before or from an earlier entry of
    // the same rarity. With two matching entries the last one stays.
    if (spawnedCard_) PoolManager::Despawn(spawnedCard_->object());
    spawnedCard_ = &PoolManager::Spawn(*each.cardDataTile, &spawnPoint_->object());
  }
  // Each rarity that can arrive needs an entry in rarityToCards_, since the tile is used from here
  // on.
  spawnedCard_->Initialize(*claimed.card, true, false);
  spawnedCard_->UpdateCardsCount(claimed.cardCount);
  spawnedCard_->HideOverlay();
  spawnedCard_->object().setScale(1);
  // Tiles come from a pool, and CloseScreen leaves them with an alpha of 0. Without this a reused
  // one would stay invisible.
  spawnedCard_->CanvasGroup().setAlpha(1);
}

void UIClaimDailyCardPopupScreen::OnEnterAnimationCompleted() {
  UIBaseMainScreen::OnEnterAnimationCompleted();
  audioController_->PlayUISound(cardSound_);
  if (!spawnedCard_) return;
  spawnedCard_->AnimateBounceBig(false, {}, [this] {
    // The screen may have been closed during the bounce, and then the particles must stay off.
    if (!IsOpen()) return;
    openParticleSystem_->object().setActive(true);
    openParticleSystem_->play();
  });
}

void UIClaimDailyCardPopupScreen::CloseScreen() {
  if (!IsInteractable()) return;
  // Done before the flight starts, so that a second tap is turned away by the test above instead
  // of sending the card twice.
  UpdateInteractableState(false, false);
  spawnedCard_->Reset();
  collections_->TileOf(*spawnedCard_->CardInfo()).Take(spawnedCard_->object(), [this] {
    // The tile has arrived but is only despawned after the exit animation, so it is hidden until
    // then.
    spawnedCard_->CanvasGroup().setAlpha(0);
    if (IsOpen()) CloseSelf();
  });
}

void UIClaimDailyCardPopupScreen::OnExitAnimationCompleted() {
  UIBaseMainScreen::OnExitAnimationCompleted();
  openParticleSystem_->object().setActive(false);
  // The pointer is emptied as the tile goes back, so the next OnEnter can't despawn it a second
  // time.
  if (UIOpenChestAssetDataTile* card = std::exchange(spawnedCard_, nullptr)) PoolManager::Despawn(card->object());
  UIDailyScreen* daily = uiInstance_->Screens().Get<UIDailyScreen>();
  // The popup can also be open without the daily screen, which is then left alone.
  if (Manager()->IsScreenOpen(daily)) daily->ReloadTotal();
}

}  // namespace KTV
