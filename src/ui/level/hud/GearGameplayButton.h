#pragma once

#include "engine/core/Component.h"
#include "engine/core/Content.h"
#include "engine/tween/Tween.h"
#include "ui/framework/Types.h"

namespace KTV {

class AudioControllerBase;
class PlayerStats;

enum class GearButtonType { GEAR = 0, ULTIMATE = 1, DODGE = 2 };
void describe(engine::Enum<GearButtonType>& names);

// Shows on a button how soon its gear, ultimate or dodge is ready. A running ultimate beats like a heart.
class GearGameplayButton : public engine::Component {
 public:
  void onLateFrame() override;
  void onDisable() override;

 private:
  friend void describe(engine::Type<GearGameplayButton>& type);
  engine::Routine Pulse(float duration);

  AudioControllerBase* audioController_ = nullptr;
  PlayerStats* playerStats_ = nullptr;
  GearButtonType gearButtonType_ = GearButtonType::GEAR;
  engine::Image *cooldownImage_ = nullptr, *gearIcon_ = nullptr;
  std::string activateSound_;
  bool ultimateGearReady_ = false;  // seen ready, and not used yet
  engine::RoutineHandle pulse_;
};

}  // namespace KTV
