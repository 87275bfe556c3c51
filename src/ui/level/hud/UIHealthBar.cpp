#include "ui/level/hud/UIHealthBar.h"

#include "engine/core/Type.h"
#include "engine/ui/Image.h"
#include "game/framework/TimeController.h"

namespace KTV {

void describe(engine::Type<UIHealthBar>& type) {
  type.field("lastDamageImage", &UIHealthBar::lastDamageImage_).required();
  type.field("currentHealthImage", &UIHealthBar::currentHealthImage_).required();
  type.field("frame", &UIHealthBar::frame_);
}
static engine::Registered<UIHealthBar> registered;

engine::Tween UIHealthBar::Drain(engine::Image& image, float to) {
  return engine::tween(image, &engine::Image::fillAmount, &engine::Image::setFillAmount, to, BARS_ANIMATION_DURATION)
      .ease(engine::Ease::OutSine)
      .unscaled(TimeController::DevIgnoreUITimeScale);
}

void UIHealthBar::onCreate() {
  lastDamageImage_->setFillAmount(0);
  currentHealthImage_->setFillAmount(0);
  HideIfEmpty();
}

void UIHealthBar::HideIfEmpty() {
  if (frame_) frame_->setActive(currentHealthImage_->fillAmount() > 0);
}

void UIHealthBar::OnHealthChanged(float, float currentHealthPercentage) {
  drain_.kill();
  if (currentHealthPercentage > currentHealthImage_->fillAmount()) {
    lastDamageImage_->setFillAmount(currentHealthPercentage);
  } else {
    drain_ = Drain(*lastDamageImage_, currentHealthPercentage).onComplete([this] { HideIfEmpty(); });
  }
  currentHealthImage_->setFillAmount(currentHealthPercentage);
  if (frame_ && currentHealthPercentage > 0) frame_->setActive(true);
}

}  // namespace KTV
