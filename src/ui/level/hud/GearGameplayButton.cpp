#include "ui/level/hud/GearGameplayButton.h"

#include "engine/core/Type.h"
#include "engine/ui/Image.h"
#include "game/framework/AudioControllerBase.h"
#include "game/framework/TimeController.h"
#include "game/player/DodgeReaction.h"
#include "game/player/Inventory.h"
#include "game/player/PlayerStats.h"
#include "game/player/gear/GearBase.h"

namespace KTV {

constexpr float BEAT = 0.2f, REST = 2, COOLING_ALPHA = 0.45f;

void describe(engine::Enum<GearButtonType>& names) {
  names.value("GEAR", GearButtonType::GEAR).value("ULTIMATE", GearButtonType::ULTIMATE).value("DODGE", GearButtonType::DODGE);
}

void describe(engine::Type<GearGameplayButton>& type) {
  using T = GearGameplayButton;
  type.field("audioController", &T::audioController_).onlyAsset();
  type.field("playerStats", &T::playerStats_).onlyAsset().required();
  type.field("gearButtonType", &T::gearButtonType_);
  type.field("cooldownImage", &T::cooldownImage_).required();
  type.field("gearIcon", &T::gearIcon_).required();
  type.field("activateSound", &T::activateSound_);
}
static engine::Registered<GearGameplayButton> registered;

void GearGameplayButton::onDisable() { stop(pulse_); }

void GearGameplayButton::onLateFrame() {
  const Inventory& inventory = *playerStats_->Inventory();
  const bool isUltimate = gearButtonType_ == GearButtonType::ULTIMATE;
  float ready = 1;
  if (gearButtonType_ == GearButtonType::DODGE) {
    if (!inventory.Dodge()) return;
    ready = inventory.Dodge()->CurrentCooldownPercentage();
  } else {
    const GearBase* gear = isUltimate ? inventory.CurrentUltimate() : inventory.CurrentGear();
    if (!gear) return;
    ready = gear->CurrentCooldownPercentage();
  }
  gearIcon_->setAlpha(ready < 1 ? COOLING_ALPHA : 1);
  cooldownImage_->setFillAmount(ready);
  if (!isUltimate) return;
  if (ready >= 1) {
    ultimateGearReady_ = true;
  } else if (std::exchange(ultimateGearReady_, false) && !pulse_) {
    if (audioController_ && !activateSound_.empty()) audioController_->PlayUISound(activateSound_);
    pulse_ = start(Pulse(inventory.CurrentUltimate()->UltimateDurationUIOverride()));
  }
}

engine::Routine GearGameplayButton::Pulse(float duration) {
  const double end = TimeController::GameTime() + duration;
  while (TimeController::GameTime() < end && playerStats_->IsAlive()) {
    const engine::Sequence beats = engine::sequence();
    for (const float scale : {1.2f, 0.8f, 1.1f, 0.9f, 1.0f}) beats.append(engine::tweenScale(object(), scale, BEAT));
    beats.owner(*this).unscaled(TimeController::DevIgnoreUITimeScale);
    co_await engine::realSeconds(5 * BEAT + REST);
  }
}

}  // namespace KTV
