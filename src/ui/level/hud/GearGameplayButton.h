#pragma once

#include "engine/core/Component.h"
#include "engine/core/Content.h"
#include "engine/core/Only.h"
#include "engine/tween/Tween.h"
#include "ui/framework/Types.h"

namespace engine {
class Picture;
}

namespace KTV {

class AudioControllerBase;
class GearBase;
class PlayerStats;

enum class GearButtonType { GEAR = 0, ULTIMATE = 1, DODGE = 2 };
void describe(engine::Enum<GearButtonType>& names);

// Shows how soon the gear, ultimate or dodge of a button is ready. A running ultimate beats like a heart.
class GearGameplayButton : public engine::Component {
 public:
  void onLateFrame() override;
  void onDisable() override;

 private:
  friend void describe(engine::Type<GearGameplayButton>& type);
  GearBase* Gear() const;  // none: an empty slot, or the dodge
  void ShowPictureOf(GearBase* gear);
  engine::Routine Pulse(float duration);

  engine::Only<AudioControllerBase> audioController_;
  engine::Only<PlayerStats> playerStats_;
  engine::Only<CardTileInfo> cardTileInfo_;
  engine::UiRect* uiRect_ = nullptr;
  GearButtonType gearButtonType_ = GearButtonType::GEAR;
  engine::Image *cooldownImage_ = nullptr, *gearIcon_ = nullptr;
  engine::Image* waitingIcon_ = nullptr;  // the same, faint: what the player waits for. May be none
  engine::Picture* readyIcon_ = nullptr;  // none: that of the gear's card
  std::string activateSound_;
  base::Ref<GearBase> shownGear_;
  bool ultimateGearReady_ = false;  // seen ready, and not used yet
  engine::RoutineHandle pulse_;
};

}  // namespace KTV
