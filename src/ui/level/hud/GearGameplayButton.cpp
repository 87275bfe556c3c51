#include "ui/level/hud/GearGameplayButton.h"

#include "engine/core/EnumNames.h"
#include "engine/core/Type.h"
#include "engine/render/Picture.h"
#include "engine/ui/Image.h"
#include "engine/ui/UiRect.h"
#include "game/framework/AudioControllerBase.h"
#include "game/framework/TimeController.h"
#include "game/player/DodgeReaction.h"
#include "game/player/Inventory.h"
#include "game/player/PlayerStats.h"
#include "game/player/gear/GearBase.h"
#include "ui/chests_cards/cards/CardTileInfo.h"

namespace KTV {

constexpr float BEAT = 0.2f, REST = 2;

void describe(engine::Enum<GearButtonType>& names) { engine::nameAsInCode(names); }

void describe(engine::Type<GearGameplayButton>& type) {
  using T = GearGameplayButton;
  type.field("uiRect", &T::uiRect_).fromOwnObject().required();
  type.field("gearButtonType", &T::gearButtonType_);
  type.field("cooldownImage", &T::cooldownImage_).required();
  type.field("gearIcon", &T::gearIcon_).required();
  type.field("waitingIcon", &T::waitingIcon_);
  type.field("readyIcon", &T::readyIcon_);
  type.field("activateSound", &T::activateSound_);
}
static engine::Registered<GearGameplayButton> registered;

void GearGameplayButton::onDisable() {
  stop(pulse_);
  uiRect_->object().setScale(1);
}

GearBase* GearGameplayButton::Gear() const {
  const Inventory& inventory = *playerStats_->Inventory();
  if (gearButtonType_ == GearButtonType::GEAR) return inventory.CurrentGear();
  return gearButtonType_ == GearButtonType::ULTIMATE ? inventory.CurrentUltimate() : nullptr;
}

void GearGameplayButton::ShowPictureOf(GearBase* gear) {
  if (gear == shownGear_.get() && gearIcon_->picture()) return;
  shownGear_ = gear;
  engine::Picture* picture = readyIcon_ ? readyIcon_ : cardTileInfo_->GetCardSpriteById(gear->getId());
  gearIcon_->setPicture(picture);
  if (waitingIcon_) waitingIcon_->setPicture(picture);
}

void GearGameplayButton::onLateFrame() {
  GearBase* gear = Gear();
  const DodgeReaction* dodge = gearButtonType_ == GearButtonType::DODGE ? playerStats_->Inventory()->Dodge() : nullptr;
  if (!gear && !dodge) return;
  ShowPictureOf(gear);
  const float ready = gear ? gear->CurrentCooldownPercentage() : dodge->CurrentCooldownPercentage();
  gearIcon_->object().setActive(ready >= 1);
  cooldownImage_->setFillAmount(ready);
  if (gearButtonType_ != GearButtonType::ULTIMATE) return;
  if (ready >= 1) {
    ultimateGearReady_ = true;
  } else if (ultimateGearReady_ && !pulse_) {
    ultimateGearReady_ = false;
    if (audioController_ && !activateSound_.empty()) audioController_->PlayUISound(activateSound_);
    pulse_ = start(Pulse(gear->UltimateDurationUIOverride()));
  }
}

engine::Routine GearGameplayButton::Pulse(float duration) {
  const double end = TimeController::GameTime() + duration;
  while (TimeController::GameTime() < end && playerStats_->IsAlive()) {
    const engine::Sequence beats = engine::sequence();
    for (const float scale : {1.2f, 0.8f, 1.1f, 0.9f, 1.0f}) {
      beats.append(engine::tweenScale(uiRect_->object(), scale, BEAT));
    }
    beats.owner(*this).unscaled(TimeController::DevIgnoreUITimeScale);
    co_await engine::realSeconds(5 * BEAT + REST);
  }
}

}  // namespace KTV
