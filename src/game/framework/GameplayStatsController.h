#pragma once

#include "engine/core/Component.h"
#include "engine/core/Only.h"
#include "game/framework/Types.h"

namespace KTV {

// Drives the statistics of the level being played, and tells the sound of the application's pauses.
class GameplayStatsController : public engine::Component {
 public:
  void onCreate() override;
  void onEnable() override;
  void onFrame() override;
  void onPause(bool paused) override;
  void onDisable() override;

 private:
  friend void describe(engine::Type<GameplayStatsController>& type);
  void OnGameInitialization();
  void OnGameStarted();
  std::vector<GameplayStatsBase*> gameplayStatsInstances_;
  engine::Only<GameController> gameController_;
  engine::Only<AudioController> audioController_;
};

}  // namespace KTV
