#include "ui/level/hud/UIHealthBar.h"

#include "engine/core/Type.h"
#include "engine/ui/Image.h"
#include "game/framework/TimeController.h"
#include "game/player/CardUpgradeInfoBase.h"
#include "game/player/weapons/WeaponBase.h"

namespace KTV {

constexpr float BARS_ANIMATION_DURATION = 0.4f;

static engine::Tween Drop(engine::Image& image, float to) {
  return engine::tween(image, &engine::Image::fillAmount, &engine::Image::setFillAmount, to, BARS_ANIMATION_DURATION)
      .ease(engine::Ease::OutSine)
      .unscaled(TimeController::DevIgnoreUITimeScale);
}

// --- health, vest and armour ---

void describe(engine::Type<UIHealthBar>& type) {
  type.field("lastDamageImage", &UIHealthBar::lastDamageImage_).required();
  type.field("currentHealthImage", &UIHealthBar::currentHealthImage_).required();
}
static engine::Registered<UIHealthBar> registered;

void UIHealthBar::onCreate() {
  lastDamageImage_->setFillAmount(0);
  currentHealthImage_->setFillAmount(0);
}

void UIHealthBar::OnHealthChanged(float, float currentHealthPercentage) {
  drop_.kill();
  if (currentHealthPercentage > currentHealthImage_->fillAmount()) {
    lastDamageImage_->setFillAmount(currentHealthPercentage);
  } else {
    drop_ = Drop(*lastDamageImage_, currentHealthPercentage);
  }
  currentHealthImage_->setFillAmount(currentHealthPercentage);
}

// --- ammunition ---

void describe(engine::Type<UIAmmoBar>& type) { type.field("clipAmmoImage", &UIAmmoBar::clipAmmoImage_).required(); }
static engine::Registered<UIAmmoBar> registeredAmmo;

void UIAmmoBar::OnWeaponStatsChanged(WeaponBase& weapon) {
  const float clip = weapon.CardUpgradeInfo()->GetProperty(CardPropertyType::ClipSize).Value();
  const float full = clip > 0 ? static_cast<float>(weapon.AmmoLeftInClip()) / clip : 1;
  drop_.kill();
  if (clipAmmoImage_->fillAmount() > full) {
    drop_ = Drop(*clipAmmoImage_, full);
  } else {
    clipAmmoImage_->setFillAmount(full);
  }
}

// --- progress ---

void describe(engine::Type<UIArcadeProgressBar>& type) { type.field("fillImage", &UIArcadeProgressBar::fillImage_).required(); }
static engine::Registered<UIArcadeProgressBar> registeredProgress;

void UIArcadeProgressBar::UpdateWithProgress(float fillAm) { fillImage_->setFillAmount(fillAm); }

}  // namespace KTV
