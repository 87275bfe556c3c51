#pragma once

#include "engine/core/Component.h"
#include "engine/tween/Tween.h"
#include "ui/framework/Types.h"

namespace KTV {

// A bar of the player's: what he has, and behind it what he has just lost.
class UIHealthBar : public engine::Component {
 public:
  void OnHealthChanged(float currentHealth, float currentHealthPercentage);
  void onCreate() override;

 private:
  friend void describe(engine::Type<UIHealthBar>& type);
  engine::Image *lastDamageImage_ = nullptr, *currentHealthImage_ = nullptr;
  engine::Tween drop_;
};

// How full the clip is.
class UIAmmoBar : public engine::Component {
 public:
  void OnWeaponStatsChanged(WeaponBase& weapon);

 private:
  friend void describe(engine::Type<UIAmmoBar>& type);
  engine::Image* clipAmmoImage_ = nullptr;
  engine::Tween drop_;
};

// How much of a challenge or an arena is done.
class UIArcadeProgressBar : public engine::Component {
 public:
  void UpdateWithProgress(float fillAm);

 private:
  friend void describe(engine::Type<UIArcadeProgressBar>& type);
  engine::Image* fillImage_ = nullptr;
};

}  // namespace KTV
