#pragma once

#include "engine/core/Component.h"
#include "engine/core/Only.h"
#include "game/framework/Types.h"

namespace KTV {

// A line across the level: when the player walks past it, a wave may come or the level ends. Once in each play.
class WaveTrigger : public engine::Component {
 public:
  void ForceInit();
  void Trigger();

  void onEnable() override;
  void onLateFrame() override;
  void onDisable() override;

 private:
  void OnGameInitialization();
  engine::Only<WaveTriggersInfo> waveTriggersInfo_;
  engine::Only<GameController> gameController_;
  bool hasTriggered_ = false;
};

}  // namespace KTV
