/*
 * Fills a small, reusable tile for one of several uses: a card the player owns or lacks, a reward,
 * a loan, a gift, an offer or a plain amount. The entries for a card store it in CardInfo first,
 * as the steps after it read it from there, then set marks, materials, count and picture.
 * InitializeIsNew() turns showsEquipped_ off; in this class Initialize() alone turns it on again,
 * and onFrame() then keeps the equipped mark up to date. OnSpawn() and OnDespawn() put back some
 * of what a former use may have changed.
 */
#include "ui/chests_cards/cards/CardAccessTile.h"

#include "GCore/core/ICard.h"
#include "engine/core/Type.h"
#include "engine/render/Material.h"
#include "engine/ui/CanvasGroup.h"
#include "engine/ui/Image.h"
#include "engine/ui/Label.h"
#include "engine/ui/UiRect.h"
#include "game/framework/TimeController.h"
#include "ui/chests_cards/cards/CardDataTile.h"
#include "ui/chests_cards/cards/CardTileInfo.h"
#include "ui/framework/TweenButton.h"
#include "ui/framework/UIInstanceMain.h"

namespace KTV {

constexpr float BOUNCE_STEP = 1.0f / 15;
constexpr const char* AMOUNT_FORMAT = "<size=58>x</size><size=45></size>{0}";

void describe(engine::Type<CardAccessTile>& type) {
  using T = CardAccessTile;
  type.field("canvasGroup", &T::canvasGroup_).fromOwnObject().required();
  type.field("tweenButton", &T::tweenButton_).fromOwnObject();
  type.field("uiRect", &T::uiRect_).fromOwnObject().required();
  type.field("dataTileTemplate", &T::dataTileTemplate_);
  // The layouts use this and cardBackgrounImage_ without a null check, so a template needs both,
  // while parts that go through show() or write() may be left out.
  type.field("cardImage", &T::cardImage_);
  type.field("cardBackgrounImage", &T::cardBackgrounImage_);
  type.field("progressBarParent", &T::progressBarParent_);
  type.field("cardLevelUpProgressImage", &T::cardLevelUpProgressImage_);
  type.field("cardsCountText", &T::cardsCountText_);
  type.field("cardsCountBigText", &T::cardsCountBigText_);
  type.field("enabledStateCardImageMaterial", &T::enabledStateCardImageMaterial_);
  type.field("disabledStateCardImageMaterial", &T::disabledStateCardImageMaterial_);
  type.field("enabledStateBackgroundImageMaterial", &T::enabledStateBackgroundImageMaterial_);
  type.field("disabledStateBackgroundImageMaterial", &T::disabledStateBackgroundImageMaterial_);
  type.field("cardUnlockPurchaseObj", &T::cardUnlockPurchaseObj_);
  type.field("upgradeImage", &T::upgradeImage_);
  type.field("upgradeNotification", &T::upgradeNotification_);
  type.field("isNewObj", &T::isNewObj_);
  type.field("equippedImage", &T::equippedImage_);
  type.field("cardLevelText", &T::cardLevelText_);
  type.field("lockedStr", &T::lockedStr_);
  type.field("newStr", &T::newStr_);
}
static engine::Registered<CardAccessTile> registered;

namespace {
// A template need not have each part, so a missing one is passed over here rather than at each
// call.
void show(engine::Object* part, bool visible) {
  if (part) part->setActive(visible);
}
void show(engine::Component* part, bool visible) {
  if (part) part->object().setActive(visible);
}
void write(engine::Label* label, const std::string& text) {
  if (label) label->setText(text);
}
}  // namespace

void CardAccessTile::Initialize(kvlib::ICard& card, bool isReward, int newCards) {
  CardInfo = &card;
  InitializeScale();
  InitializeIsNew();
  InitializeCardLayout(isReward, newCards);
  if (tweenButton_) tweenButton_->setInteractable(true);
  // Has to come last: InitializeIsNew() has cleared it, and onFrame() would not follow the card
  // without it.
  showsEquipped_ = true;
}

// He may take another one along on a screen above this one.
void CardAccessTile::onFrame() {
  if (showsEquipped_) show(equippedImage_, CardInfo && CardInfo->isEquipped());
}

void CardAccessTile::InitializeScale() { object().setScale(1); }

void CardAccessTile::InitializeIsNew() {
  show(isNewObj_, CardInfo->isNewCard() && CardInfo->isAvailable());
  show(equippedImage_, CardInfo->isEquipped());
  showsEquipped_ = false;
}

void CardAccessTile::InitializeCardLayout(bool isReward, int newCards) {
  // A card that is not available still gets the enabled look once there is a copy of it, or when
  // it is a reward; the disabled look is left for a card with none.
  if (CardInfo->isAvailable() || CardInfo->getCount() > 0 || isReward) {
    // A reward of 0 new cards hides the bar and, below, empties the count; with 5 the text is
    // AMOUNT_FORMAT with 5 in place of {0}.
    show(progressBarParent_, !isReward || newCards > 0);
    UseEnabledMaterials();
    if (cardLevelUpProgressImage_) {
      cardLevelUpProgressImage_->setFillAmount(cardTileInfo_->GetLevelUpProgressNormalized(*CardInfo));
    }
    if (!isReward) {
      write(cardsCountText_, cardTileInfo_->GetCardsCountText(*CardInfo));
    } else {
      write(cardsCountText_, newCards > 0 ? engine::format(AMOUNT_FORMAT, newCards) : "");
    }
    ShowUpgrade(CardInfo->canUpgrade());
  } else {
    show(upgradeNotification_, false);
    show(progressBarParent_, false);
    cardImage_->setMaterial(disabledStateCardImageMaterial_);
    cardBackgrounImage_->setMaterial(disabledStateBackgroundImageMaterial_);
  }
  ShowPicture(isReward);
  show(cardUnlockPurchaseObj_, false);
  if (!isReward) show(equippedImage_, CardInfo->isEquipped());
}

void CardAccessTile::ShowAmount(int amount, bool isBigTextEnabled) {
  write(cardsCountText_, engine::format(AMOUNT_FORMAT, amount));
  write(cardsCountBigText_, engine::format("x{0}", amount));
  ShowCountText(isBigTextEnabled);
  show(isNewObj_, false);
  // showsEquipped_ goes off along with the mark, or else onFrame() could bring it back for a card
  // that the tile held before.
  show(equippedImage_, false);
  showsEquipped_ = false;
}

void CardAccessTile::InitalizeForChallenge(kvlib::ICard& card, bool showCanUpgrade, bool) {
  CardInfo = &card;
  InitializeIsNew();
  show(upgradeNotification_, showCanUpgrade && card.canUpgrade());
  show(progressBarParent_, false);
  UseEnabledMaterials();
  ShowPicture(true);  // it is lent to him, so not locked
  // Sets the scale directly, so a tile whose InitializeScale() does nothing, such as
  // BoosterAccessTile, is also set to 1.
  object().setScale(1);
  show(equippedImage_, false);
}

void CardAccessTile::InitalizeForDailyGift(kvlib::ICard& card) {
  CardInfo = &card;
  InitializeIsNew();
  UseEnabledMaterials();
  write(cardsCountText_, "");
  write(cardsCountBigText_, "");
  show(progressBarParent_, false);
  ShowPicture(true);
  object().setScale(1);
  show(equippedImage_, false);
}

void CardAccessTile::InitalizeForOffer(kvlib::ICard& card, int count, bool isBigTextEnabled) {
  InitalizeForDailyGift(card);
  // A count of 3 gives "x3" in both labels, of which ShowCountText() shows one; 0 leaves them
  // empty. The parent of the bar is shown again only for a small text with a count, after the gift
  // layout has hidden it.
  const std::string text = count > 0 ? engine::format("x{0}", count) : "";
  write(cardsCountText_, text);
  write(cardsCountBigText_, text);
  show(progressBarParent_, count > 0 && !isBigTextEnabled);
  ShowCountText(isBigTextEnabled);
  show(equippedImage_, false);
}

void CardAccessTile::InitalizeBoosterLocked(kvlib::ICard& card) {
  CardInfo = &card;
  InitializeScale();
  InitializeIsNew();
  InitializeCardLayout(false, 0);
  // The layout may have just shown the mark; showsEquipped_ is still off, so onFrame() leaves it
  // hidden.
  show(equippedImage_, false);
}

void CardAccessTile::OnSpawn() {
  if (cardsCountText_) cardsCountText_->object().setScale(1);
  ShowCountText(false);
}

void CardAccessTile::OnDespawn() {
  canvasGroup_->setAlpha(1);  // its card may still be shown large
  if (upgradeNotification_) upgradeNotification_->setScale(1);
  show(upgradeNotification_, false);
  if (!tweenButton_) return;
  tweenButton_->setEnabled(true);
  tweenButton_->overridePressedScale = false;
  tweenButton_->overrideHighlightScale = false;
}

engine::Tween CardAccessTile::AnimateBounce(Action afterScaleCB, Action completeCB) {
  engine::Object& tile = object();
  // Grows to 1.12, shrinks to 0.86, grows to 1.24 and returns to 1 in four steps of 1/15, about
  // 0.27 in all. afterScaleCB runs at the peak, after three steps, and completeCB at the end.
  animateBounceSequence_ = engine::sequence()
                               .append(engine::tweenScale(tile, 1.12f, BOUNCE_STEP))
                               .append(engine::tweenScale(tile, 0.86f, BOUNCE_STEP))
                               .append(engine::tweenScale(tile, 1.24f, BOUNCE_STEP))
                               .call([afterScaleCB = std::move(afterScaleCB)] {
                                 if (afterScaleCB) afterScaleCB();
                               })
                               .append(engine::tweenScale(tile, 1, BOUNCE_STEP))
                               .owner(*this)
                               .unscaled(TimeController::DevIgnoreUITimeScale)
                               .onComplete([this, completeCB = std::move(completeCB)] {
                                 // Cleared before the callback, so that a bounce started by
                                 // completeCB keeps its handle.
                                 animateBounceSequence_ = {};
                                 if (completeCB) completeCB();
                               });
  return animateBounceSequence_;
}

void CardAccessTile::ShowPicture(bool isReward) {
  // The picture is set first, as setNativeSize() takes its size from it.
  cardImage_->setPicture(cardTileInfo_->GetCardSpriteById(CardInfo->getId()));
  cardImage_->setNativeSize();
  const int level = CardInfo->getLevel();
  // Level 0 gives no number to show: a reward then reads newStr_, another card lockedStr_.
  const engine::LocalText& none = isReward ? newStr_ : lockedStr_;
  write(cardLevelText_, level != 0 ? engine::format(cardTileInfo_->GetCardLevelText(), level) : none.get());
}

void CardAccessTile::UseEnabledMaterials() {
  cardImage_->setMaterial(enabledStateCardImageMaterial_);
  cardBackgrounImage_->setMaterial(enabledStateBackgroundImageMaterial_);
}

void CardAccessTile::ShowCountText(bool isBigTextEnabled) {
  show(cardsCountText_, !isBigTextEnabled);
  show(cardsCountBigText_, isBigTextEnabled);
}

void CardAccessTile::ShowUpgrade(bool canUpgrade) {
  if (upgradeImage_) upgradeImage_->setAlpha(canUpgrade ? 1 : 0);
  show(upgradeNotification_, canUpgrade);
}

}  // namespace KTV
