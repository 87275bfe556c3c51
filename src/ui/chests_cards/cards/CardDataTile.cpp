/*
 * Shows one card large, with its name, level and progress, and plays the animations around an
 * upgrade. Initialize() stores the card, then runs the virtual layout, so a derived tile can
 * replace that step and keep the rest. The level bar either jumps to its new value or is moved
 * there, while ResetUpgradeFillBar() empties it and rereads the level. Three sequences are kept in
 * members, which are cleared on completion and which Reset() kills, so that the tile can be used
 * anew.
 */
#include "ui/chests_cards/cards/CardDataTile.h"

#include "GCore/core/ICard.h"
#include "engine/core/Type.h"
#include "engine/ui/Canvas.h"
#include "engine/ui/CanvasGroup.h"
#include "engine/ui/Image.h"
#include "engine/ui/Label.h"
#include "engine/ui/UiRect.h"
#include "game/framework/TimeController.h"
#include "ui/chests_cards/cards/CardTileInfo.h"
#include "ui/chests_cards/cards/UICardBarShineEffect.h"
#include "ui/chests_cards/chests/UIOpenChestScreen.h"
#include "ui/framework/UIInstanceMain.h"

namespace KTV {

constexpr float BOUNCE_STEP = 1.0f / 15;
constexpr float FILL_DURATION = 0.4f, EMPTY_DURATION = 0.2f;
constexpr float LEVEL_SCALE = 1.6f, LEVEL_SCALE_DURATION = 0.1f, LEVEL_BACK_TIME = 1.55f;

void describe(engine::Type<CardDataTile>& type) {
  using T = CardDataTile;
  type.field("canvasGroup", &T::canvasGroup_).fromOwnObject().required();
  type.field("uiRect", &T::uiRect_).fromOwnObject().required();
  type.field("disabledStateOverlayImage", &T::disabledStateOverlayImage_);
  type.field("cardImage", &T::cardImage_);
  // The name, level and bar are not required, since BoosterDataTile has its own layout that does
  // not touch them; the layout below uses them unchecked.
  type.field("cardLevelUpProgressImage", &T::cardLevelUpProgressImage_);
  type.field("upgradeImage", &T::upgradeImage_);
  type.field("levelTextRT", &T::levelTextRT_);
  type.field("cardsCountText", &T::cardsCountText_);
  type.field("cardLevelText", &T::cardLevelText_);
  type.field("cardNameText", &T::cardNameText_);
  type.field("lockedStr", &T::lockedStr_);
  type.field("container", &T::container_);
  type.field("isNewObj", &T::isNewObj_);
  type.field("canvas", &T::canvas_);
  type.field("barShine", &T::barShine_).fromOwnObject();
}
static engine::Registered<CardDataTile> registered;

void CardDataTile::Initialize(kvlib::ICard& card, bool isRewardTile, bool animated) {
  cardInfo_ = &card;
  if (canvas_) {
    // The tile gets its own drawing order only while the chest screen is open.
    canvas_->setOwnOrder(uIInstanceMain_->Manager()->IsScreenOpen(uIInstanceMain_->Screens().Get<UIOpenChestScreen>()));
  }
  InitializeIsNew();
  InitializeCardLayout(isRewardTile, animated);
  if (barShine_) barShine_->ToggleShineEffect(cardInfo_);
}

void CardDataTile::InitializeIsNew() {
  if (isNewObj_) isNewObj_->setActive(cardInfo_->isNewCard() && cardInfo_->isAvailable());
}

void CardDataTile::InitializeCardLayout(bool, bool animated) {
  if (disabledStateOverlayImage_) disabledStateOverlayImage_->object().setActive(false);
  ShowPicture();
  cardNameText_->setText(cardTileInfo_->GetCardNameText(*cardInfo_));
  ShowLevel();

  const bool canUpgrade = cardInfo_->canUpgrade();
  // Copies may exceed what the next level needs: 12 of 10 gives 1.2, which is cut to 1 here.
  const float progress = engine::clamp01(cardTileInfo_->GetLevelUpProgressNormalized(*cardInfo_));
  upgradeImage_->setAlpha(canUpgrade && upgradeImage_->alpha() > 0 ? 1 : 0);
  if (!animated) {
    cardLevelUpProgressImage_->setFillAmount(progress);
    if (!canUpgrade) return;
    upgradeImage_->setFillAmount(1);
    // Needed because the earlier setAlpha() only keeps a visible picture visible; one with alpha 0
    // would stay hidden.
    upgradeImage_->setAlpha(1);
    return;
  }
  using engine::Image;
  // A full bar starts again from 0; else it would run backwards to a lower value, say from 1 to
  // 0.3. One that stands at 0.3 goes on from there.
  if (cardLevelUpProgressImage_->fillAmount() >= 1) cardLevelUpProgressImage_->setFillAmount(0);
  const engine::Sequence fills = engine::sequence().append(
      engine::tween(*cardLevelUpProgressImage_, &Image::fillAmount, &Image::setFillAmount, progress, FILL_DURATION));
  if (canUpgrade) {
    fills.join(engine::tween(*upgradeImage_, &Image::fillAmount, &Image::setFillAmount, 1, FILL_DURATION));
  }
  cardUpgradeSeq_ =
      fills.owner(*this).unscaled(TimeController::DevIgnoreUITimeScale).onComplete([this] { cardUpgradeSeq_ = {}; });
}

void CardDataTile::ShowPicture() {
  cardImage_->setPicture(cardTileInfo_->GetCardSpriteById(cardInfo_->getId()));
  cardImage_->setNativeSize();
}

void CardDataTile::ShowLevel() {
  const int level = cardInfo_->getLevel();
  // Level 0 has no number and shows lockedStr_ instead.
  cardLevelText_->setText(level != 0 ? engine::format(cardTileInfo_->GetCardLevelText(), level) : lockedStr_.get());
  cardsCountText_->setText(cardTileInfo_->GetCardsCountText(*cardInfo_));
}

// Touches the count alone; no card is stored or cleared.
void CardDataTile::ShowAmount(int amount) { cardsCountText_->setText(engine::format("x{0}", amount)); }

void CardDataTile::PrepareForOpenAnimation(float duration) {
  engine::tweenAlpha(*canvasGroup_, 1, duration).from(0.8f).unscaled(TimeController::DevIgnoreUITimeScale);
}

engine::Tween CardDataTile::AnimateBounceBig(bool isEquiped, Action afterScaleCB, Action completeCB) {
  engine::Object& tile = object();
  const engine::Sequence bounce = engine::sequence()
                                      .append(engine::tweenScale(tile, 1.06f, BOUNCE_STEP))
                                      .append(engine::tweenScale(tile, 0.92f, BOUNCE_STEP))
                                      .append(engine::tweenScale(tile, 1.12f, BOUNCE_STEP))
                                      .call([afterScaleCB = std::move(afterScaleCB)] {
                                        if (afterScaleCB) afterScaleCB();
                                      });
  // Without this step the tile stays at 1.12 until ScaleDown() brings it back to 1.
  if (isEquiped) bounce.append(engine::tweenScale(tile, 1, BOUNCE_STEP));
  animateBounceSequence_ = bounce.owner(*this)
                               .unscaled(TimeController::DevIgnoreUITimeScale)
                               .onComplete([this, completeCB = std::move(completeCB)] {
                                 // Cleared first, so that a bounce which completeCB starts and
                                 // stores here is not lost.
                                 animateBounceSequence_ = {};
                                 if (completeCB) completeCB();
                               });
  return animateBounceSequence_;
}

void CardDataTile::ScaleDown(Action completeCB) {
  engine::tweenScale(object(), 1, 0.2f)
      .unscaled(TimeController::DevIgnoreUITimeScale)
      .onComplete([completeCB = std::move(completeCB)] {
        if (completeCB) completeCB();
      });
}

void CardDataTile::ResetUpgradeFillBar(Action onNumberChangeCB, Action progressBarAnimationComplete) {
  using engine::Image;
  engine::Object& level = levelTextRT_->object();
  // Both bars empty from 0 to 0.2, the level grows to 1.6 by 0.3, and it shrinks back from 1.55 to
  // 1.65, when the two callbacks run. insert() places each part by its start time, not after the
  // one before.
  const engine::Sequence reset = engine::sequence();
  for (Image* bar : {upgradeImage_, cardLevelUpProgressImage_}) {
    reset.insert(0, engine::tween(*bar, &Image::fillAmount, &Image::setFillAmount, 0, EMPTY_DURATION));
  }
  reset.insert(EMPTY_DURATION, engine::tweenScale(level, LEVEL_SCALE, LEVEL_SCALE_DURATION).onComplete([this] {
    // The text changes about 0.1 after the level has grown. ShowLevel() reads the card at that
    // moment, so the upgrade has to be in the card by then.
    engine::callAfter(0.1f, [this] { ShowLevel(); }).owner(*this).unscaled();
  }));
  reset.insert(LEVEL_BACK_TIME,
               engine::tweenScale(level, 1, LEVEL_SCALE_DURATION)
                   .onComplete([onNumberChangeCB = std::move(onNumberChangeCB),
                                progressBarAnimationComplete = std::move(progressBarAnimationComplete)] {
                     if (onNumberChangeCB) onNumberChangeCB();
                     if (progressBarAnimationComplete) progressBarAnimationComplete();
                   }));
  resetUpgradeFillBarSeq_ = reset.owner(*this).unscaled(TimeController::DevIgnoreUITimeScale).onComplete([this] {
    resetUpgradeFillBarSeq_ = {};
  });
}

void CardDataTile::Reset() {
  for (engine::Tween* each : {&resetUpgradeFillBarSeq_, &cardUpgradeSeq_, &animateBounceSequence_}) {
    each->kill();
    *each = {};
  }
  // A sequence killed halfway leaves its last scale, such as 1.6 for the level, so both are set
  // back.
  if (levelTextRT_) levelTextRT_->object().setScale(1);
  object().setScale(1);
}

}  // namespace KTV
