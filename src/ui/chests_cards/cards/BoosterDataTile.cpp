/*
 * Lays out the large tile of a booster or vehicle with a picture and a counter, in place of the
 * name, level and bar that CardDataTile fills in.
 */
#include "ui/chests_cards/cards/BoosterDataTile.h"

#include "GCore/core/ICard.h"
#include "engine/core/Type.h"
#include "engine/ui/Image.h"
#include "engine/ui/Label.h"
#include "ui/chests_cards/cards/BoosterAccessTile.h"

namespace KTV {

void describe(engine::Type<BoosterDataTile>& type) {
  using T = BoosterDataTile;
  type.base<CardDataTile>();
  type.field("notificationIndicator", &T::notificationIndicator_).required();
  type.field("notificationText", &T::notificationText_).required();
  type.field("backgroundImage", &T::backgroundImage_).required();
  type.field("rotateImage", &T::rotateImage_).required();
}
static engine::Registered<BoosterDataTile> registered;

void BoosterDataTile::InitializeCardLayout(bool isRewardTile, bool) {
  ShowPicture();
  backgroundImage_->object().setAngle(cardInfo_->isVehicle() ? 90 : 0);
  rotateImage_->object().setAngle(cardInfo_->isVehicle() ? -90 : 0);
  if (!cardInfo_->isAvailable()) return notificationIndicator_->setActive(false);
  // The active one counts too: an activation count of 2 with one active gives 3, and a count of 0
  // with one active still shows 1.
  const int count = cardInfo_->boosterGetActivationCount() + (cardInfo_->boosterIsActive() ? 1 : 0);
  notificationIndicator_->setActive(count > 0 && !isRewardTile);
  ShowCount(count);
}

void BoosterDataTile::InitalizeRewardCount(int rewardCount) {
  // Call this after Initialize(), because the layout of a reward tile has just hidden the
  // indicator.
  notificationIndicator_->setActive(true);
  ShowCount(rewardCount);
}

void BoosterDataTile::ShowCount(int count) {
  notificationText_->setText(count > 0 ? std::to_string(count) : "");
  notificationText_->setFontSize(BoosterAccessTile::NORMAL_TEXT_SIZE);
}

}  // namespace KTV
