#pragma once

#include "engine/core/Component.h"
#include "engine/tween/Tween.h"
#include "ui/framework/Types.h"

namespace KTV {

// A bar of the player's: what he has, and behind it what he has just lost.
class UIHealthBar : public engine::Component {
 public:
  static constexpr float BARS_ANIMATION_DURATION = 0.4f;

  void OnHealthChanged(float currentHealth, float currentHealthPercentage);
  void onCreate() override;

  static engine::Tween Drain(engine::Image& image, float to);  // how every bar of the HUD loses something

 private:
  friend void describe(engine::Type<UIHealthBar>& type);
  void HideIfEmpty();
  engine::Image *lastDamageImage_ = nullptr, *currentHealthImage_ = nullptr;
  engine::Object* frame_ = nullptr;  // what is seen only while something is in it. May be none
  engine::Tween drain_;
};

}  // namespace KTV
