#include "ui/framework/widgets/SkinAccessTile.h"

#include "GCore/core/GCore.h"
#include "GCore/economy/Troopers.h"
#include "engine/core/Type.h"
#include "engine/render/Material.h"
#include "engine/ui/Image.h"
#include "engine/ui/Label.h"
#include "game/player/PlayerSkin.h"

namespace KTV {

void describe(engine::Type<SkinAccessTile>& type) {
  using T = SkinAccessTile;
  type.base<CardAccessTile>();
  type.field("cardImage", &T::cardImage_).required();
  type.field("cardBackgrounImage", &T::cardBackgrounImage_).required();
  type.field("cardsCountText", &T::cardsCountText_).required();
  type.field("wholeFigure", &T::wholeFigure_);
}
static engine::Registered<SkinAccessTile> registered;

void SkinAccessTile::InitWithSkin(KTV::PlayerSkin& playerSkin, bool isReward) {
  playerSkin_ = &playerSkin;
  cardsCountText_->setText(isReward ? engine::LocalText() : playerSkin.UISkinName());
  cardImage_->setPicture(wholeFigure_ ? playerSkin.UPPlayerSkinOffer() : playerSkin.UIPlayerSkinHead());
  if (!wholeFigure_) cardImage_->setNativeSize();
  ShowEquipped(!isReward);
  UpdateMaterial(isReward);
}

void SkinAccessTile::ShowEquipped(bool ifCurrent) {
  const bool isCurrent = playerSkin_->TrooperId() == kvlib::GCore::get().getTroopers().getCurrentTrooper();
  if (equippedImage_) equippedImage_->object().setActive(ifCurrent && isCurrent);
}

void SkinAccessTile::UpdateMaterial(bool isReward) {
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
