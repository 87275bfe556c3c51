#pragma once

#include "engine/core/Component.h"
#include "engine/tween/Tween.h"
#include "ui/framework/Types.h"

namespace KTV {

// How full the clip is.
class UIAmmoBar : public engine::Component {
 public:
  void OnWeaponStatsChanged(WeaponBase& weapon);

 private:
  friend void describe(engine::Type<UIAmmoBar>& type);
  engine::Image* clipAmmoImage_ = nullptr;
  engine::Tween drain_;
};

}  // namespace KTV
