/*
 * Fills a tile from a skin and from what Troopers says about it: current, unlocked or locked.
 * InitWithSkin has to come first, because the other methods read playerSkin_ without a check.
 * ReloadSkinEquipped goes through the same steps for the marks and materials again, but treats the
 * tile as no reward.
 */
#include "ui/framework/widgets/SkinAccessTile.h"

#include "GCore/core/GCore.h"
#include "GCore/economy/Timeline.h"
#include "GCore/economy/TimelineGoodie.h"
#include "GCore/economy/Troopers.h"
#include "engine/core/Type.h"
#include "engine/render/Material.h"
#include "engine/ui/Image.h"
#include "engine/ui/Label.h"
#include "engine/ui/UiRect.h"
#include "game/player/PlayerSkin.h"

namespace KTV {

void describe(engine::Type<SkinAccessTile>& type) {
  using T = SkinAccessTile;
  type.base<CardAccessTile>();
  type.field("cardImage", &T::cardImage_).required();
  type.field("cardBackgrounImage", &T::cardBackgrounImage_).required();
  type.field("cardsCountText", &T::cardsCountText_).required();
  type.field("wholeFigure", &T::wholeFigure_);
  type.field("box", &T::box_);
  type.field("lock", &T::lock_);
  type.field("stand", &T::stand_);
  type.field("boxHeight", &T::boxHeight_);
  type.field("stateText", &T::stateText_);
  type.field("readyStr", &T::readyStr_);
  type.field("currentStr", &T::currentStr_);
  type.field("lockedXPStr", &T::lockedXPStr_);
  type.field("lockedMedalsStr", &T::lockedMedalsStr_);
}
static engine::Registered<SkinAccessTile> registered;

void SkinAccessTile::InitWithSkin(KTV::PlayerSkin& playerSkin, bool isReward) {
  // Kept as a pointer, so the skin has to live as long as the tile uses it.
  playerSkin_ = &playerSkin;
  cardsCountText_->setText(isReward ? engine::LocalText() : playerSkin.UISkinName());
  cardImage_->setPicture(wholeFigure_ ? playerSkin.UPPlayerSkinOffer() : playerSkin.UIPlayerSkinHead());
  // Only the head takes the size of its picture; the whole figure keeps the size the image already
  // has.
  if (!wholeFigure_) cardImage_->setNativeSize();
  ShowEquipped(!isReward);
  UpdateMaterial(isReward);
}

void SkinAccessTile::ShowEquipped(bool ifCurrent) {
  const bool isCurrent = playerSkin_->TrooperId() == kvlib::GCore::get().getTroopers().getCurrentTrooper();
  // For a reward ifCurrent is false, which hides this mark even on the current trooper.
  if (equippedImage_) equippedImage_->object().setActive(ifCurrent && isCurrent);
  // The label decides for the whole stage part: a tile that has it needs lock_, box_ and stand_ as
  // well, as they are used unchecked below.
  if (!stateText_) return;
  stateText_->setText(StateOf(isCurrent));
  lock_->setActive(kvlib::GCore::get().getTroopers().isLocked(playerSkin_->TrooperId()));
  box_->setActive(isCurrent);
  stand_->setAnchoredPosition({0, isCurrent ? boxHeight_ : 0});
}

// The first match wins: current, then unlocked, then the goodie that unlocks the trooper. A goodie
// at 300 on the medals timeline gives lockedMedalsStr_ with 300 filled in; on another timeline
// type it is lockedXPStr_. Locked without a goodie gives an empty text.
std::string SkinAccessTile::StateOf(bool isCurrent) const {
  kvlib::Troopers& troopers = kvlib::GCore::get().getTroopers();
  if (isCurrent) return currentStr_.get();
  if (!troopers.isLocked(playerSkin_->TrooperId())) return readyStr_.get();
  const kvlib::TimelineGoodie* goodie = troopers.getUnlockGoodie(playerSkin_->TrooperId());
  if (!goodie) return "";
  const bool isForMedals = goodie->getTimeline().getTimelineType() == kvlib::TimelineType::Medals;
  return (isForMedals ? lockedMedalsStr_ : lockedXPStr_).format(goodie->getTimelineProgress());
}

void SkinAccessTile::UpdateMaterial(bool isReward) {
  // A reward gets the enabled materials even while its trooper is still locked.
  const bool isEnabled = isReward || !kvlib::GCore::get().getTroopers().isLocked(playerSkin_->TrooperId());
  cardImage_->setMaterial(isEnabled ? enabledStateCardImageMaterial_ : disabledStateCardImageMaterial_);
  cardBackgrounImage_->setMaterial(isEnabled ? enabledStateBackgroundImageMaterial_
                                             : disabledStateBackgroundImageMaterial_);
}

void SkinAccessTile::ReloadSkinEquipped() {
  CardAccessTile::ReloadSkinEquipped();
  UpdateMaterial(false);
  ShowEquipped(true);
}

}  // namespace KTV
