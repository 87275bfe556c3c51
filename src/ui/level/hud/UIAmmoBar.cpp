#include "ui/level/hud/UIAmmoBar.h"

#include "engine/core/Type.h"
#include "engine/ui/Image.h"
#include "game/player/CardUpgradeInfoBase.h"
#include "game/player/weapons/WeaponBase.h"
#include "ui/level/hud/UIHealthBar.h"

namespace KTV {

void describe(engine::Type<UIAmmoBar>& type) { type.field("clipAmmoImage", &UIAmmoBar::clipAmmoImage_).required(); }
static engine::Registered<UIAmmoBar> registered;

void UIAmmoBar::OnWeaponStatsChanged(WeaponBase& weapon) {
  const float clip = weapon.CardUpgradeInfo()->GetProperty(CardPropertyType::ClipSize).Value();
  const float full = clip > 0 ? static_cast<float>(weapon.AmmoLeftInClip()) / clip : 0;
  drain_.kill();
  if (clipAmmoImage_->fillAmount() > full) {
    drain_ = UIHealthBar::Drain(*clipAmmoImage_, full);
  } else {
    clipAmmoImage_->setFillAmount(full);
  }
}

}  // namespace KTV
