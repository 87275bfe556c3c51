/*
 * Moves a pooled tile through its short life while a chest is being opened. Spawned at scale zero,
 * it copies the place, size, angle and opacity handed to it until TranslateToAnchorPos cuts it
 * loose to fly to its own spot; Hide then fades it out and gives it back to the pool. Both tweens
 * act on this object, so they are killed before it is despawned.
 */
#include "ui/chests_cards/chests/reveal/UIOpenChestAssetDataTile.h"

#include "engine/core/Type.h"
#include "engine/ui/CanvasGroup.h"
#include "engine/ui/Image.h"
#include "engine/ui/Label.h"
#include "engine/ui/UiRect.h"
#include "game/framework/TimeController.h"
#include "game/framework/pools/PoolManager.h"

namespace KTV {

void describe(engine::Type<UIOpenChestAssetDataTile>& type) {
  using T = UIOpenChestAssetDataTile;
  type.base<CardDataTile>();
  type.field("cardsCount", &T::cardsCount_).required();
  type.field("cardBackImage", &T::cardBackImage_);
  type.field("content", &T::content_).required();
}
static engine::Registered<UIOpenChestAssetDataTile> registered;

void UIOpenChestAssetDataTile::UpdateCardsCount(int count) {
  cardsCount_->setText("<size=70>x</size>" + std::to_string(count));
}

void UIOpenChestAssetDataTile::ShowCount(int amount) {
  UpdateCardsCount(amount);
  if (isNewObj_) isNewObj_->setActive(false);
}

// Undoes what the last use left behind: Hide ends at opacity 0 and TranslateToAnchorPos stops the
// following. Scale 0 keeps the tile unseen until UpdateProperiesFromChest gives it a size.
void UIOpenChestAssetDataTile::OnSpawn() {
  CardDataTile::OnSpawn();
  canvasGroup_->setAlpha(1);
  object().setScale(0);
  followPositionFromChest_ = true;
  HideOverlay();
}

void UIOpenChestAssetDataTile::OnDespawn() {
  CardDataTile::OnDespawn();
  HideOverlay();
}

void UIOpenChestAssetDataTile::HideOverlay() {
  content_->setActive(true);
  if (cardBackImage_) cardBackImage_->object().setActive(false);
}

void UIOpenChestAssetDataTile::ShowOverlay() {
  content_->setActive(false);
  if (cardBackImage_) cardBackImage_->object().setActive(true);
}

void UIOpenChestAssetDataTile::UpdateProperiesFromChest(engine::Vec3 position, engine::Vec2 scale, float angle,
                                                        float alpha) {
  object().setScale({scale.x, scale.y, scale.y});
  // Once the tile flies by itself only its position is left alone; scale, angle and opacity are
  // still taken from the caller.
  if (followPositionFromChest_) object().setWorldPosition(position);
  object().setAngle(angle);
  canvasGroup_->setAlpha(alpha);
}

void UIOpenChestAssetDataTile::TranslateToAnchorPos(engine::Vec2 endPos, float duration, Action onTranslateCB) {
  followPositionFromChest_ = false;
  translateTween_.kill();
  translateTween_ =
      engine::tween(*uiRect_, &engine::UiRect::anchoredPosition, &engine::UiRect::setAnchoredPosition, endPos, duration)
          .unscaled(TimeController::DevIgnoreUITimeScale)
          .onComplete([this, onTranslateCB = std::move(onTranslateCB)] {
            // Cleared before the callback, so a new flight started from there is not wiped out
            // afterwards.
            translateTween_ = {};
            if (onTranslateCB) onTranslateCB();
          });
}

// At five times the speed, a flight with 0.5 seconds left lands in 0.1.
void UIOpenChestAssetDataTile::SpeedUpTranslate() { translateTween_.timeScale(SPEED_UP_TIME_SCALE); }

void UIOpenChestAssetDataTile::Hide() {
  hideTween_.kill();
  hideTween_ =
      engine::tweenAlpha(*canvasGroup_, 0, HIDE_TIME).unscaled(TimeController::DevIgnoreUITimeScale).onComplete([this] {
        DisposeImmediately();
      });
}

void UIOpenChestAssetDataTile::DisposeImmediately() {
  translateTween_.kill();
  hideTween_.kill();
  PoolManager::Despawn(object());
}

}  // namespace KTV
