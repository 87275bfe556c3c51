#include "ui/chests_cards/cards/BoosterAccessTile.h"

#include "GCore/core/ICard.h"
#include "engine/core/Type.h"
#include "engine/ui/CanvasGroup.h"
#include "engine/ui/Image.h"
#include "engine/ui/Label.h"
#include "game/framework/TimeController.h"

namespace KTV {

constexpr float COLOR_DURATION = 0.3f;

void describe(engine::Type<BoosterAccessTile>& type) {
  using T = BoosterAccessTile;
  type.base<CardAccessTile>();
  type.field("notificationIndicator", &T::notificationIndicator_).required();
  type.field("notificationText", &T::notificationText_).required();
  type.field("backgroundImage", &T::backgroundImage_).required();
  type.field("rotateImage", &T::rotateImage_).required();
  type.field("normalColor", &T::normalColor_);
  type.field("selectedColor", &T::selectedColor_);
  type.field("notificationImage", &T::notificationImage_).required();
  type.field("activeNotification", &T::activeNotification_).required();
  type.field("inactiveNotification", &T::inactiveNotification_).required();
}
static engine::Registered<BoosterAccessTile> registered;

void BoosterAccessTile::InitializeCardLayout(bool isReward, int newCards) {
  backgroundImage_->object().setAngle(CardInfo->isVehicle() ? 90 : 0);
  rotateImage_->object().setAngle(CardInfo->isVehicle() ? -90 : 0);
  isActive_ = CardInfo->boosterIsActive() && !isReward;
  currentBoosterCount_ = CardInfo->boosterGetActivationCount();
  canvasGroup_->setAlpha(1);
  const bool isLocked = !isReward && !CardInfo->isAvailable();  // he can't buy any yet
  cardImage_->setMaterial(isLocked ? disabledStateCardImageMaterial_ : enabledStateCardImageMaterial_);
  notificationIndicator_->setActive(!isReward && !isLocked);
  ShowBadge();
  notificationImage_->setNativeSize();
  notificationImage_->object().setActive(currentBoosterCount_ > 0 && !isReward);
  notificationText_->setFontSize(isReward ? REWARD_TEXT_SIZE : NORMAL_TEXT_SIZE);
  notificationText_->setText(std::to_string(isReward ? newCards : currentBoosterCount_));
  ShowPicture();
  backgroundImage_->setColor(isActive_ ? selectedColor_ : normalColor_);
}

void BoosterAccessTile::UpdateBoosterLayoutAnimated() {
  if (!CardInfo->isAvailable()) return;
  if (CardInfo->boosterIsActive() != isActive_) {
    isActive_ = !isActive_;
    AnimateBounce();
    engine::tweenColor(*backgroundImage_, isActive_ ? selectedColor_ : normalColor_, COLOR_DURATION)
        .unscaled(TimeController::DevIgnoreUITimeScale);
  }
  if (CardInfo->boosterGetActivationCount() == currentBoosterCount_) return;
  currentBoosterCount_ = CardInfo->boosterGetActivationCount();
  notificationText_->setFontSize(NORMAL_TEXT_SIZE);
  notificationText_->setText(std::to_string(currentBoosterCount_));
  ShowBadge();
  notificationImage_->object().setActive(currentBoosterCount_ > 0);
}

void BoosterAccessTile::PrepareBoosterUnlockAnimation() {
  isActive_ = CardInfo->boosterIsActive();
  currentBoosterCount_ = CardInfo->boosterGetActivationCount();
  canvasGroup_->setAlpha(1);
  ShowBadge();
  notificationImage_->object().setActive(currentBoosterCount_ > 0);
  cardImage_->setMaterial(disabledStateCardImageMaterial_);
  notificationIndicator_->setActive(false);
}

void BoosterAccessTile::AnimateBoosterUnlock() { InitializeCardLayout(false, 0); }

void BoosterAccessTile::ShowBadge() {
  notificationImage_->setPicture(currentBoosterCount_ > 0 ? activeNotification_ : inactiveNotification_);
}

}  // namespace KTV
