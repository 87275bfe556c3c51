#pragma once

#include "engine/core/Component.h"
#include "game/framework/Types.h"
#include "game/framework/scenes/LongWait.h"

namespace KTV {

// The first thing that runs: applies the runtime's settings, wakes the game core and shows how far it is. Ends in the
// scene "Game Init".
class GCoreInitializationController : public engine::Component {
 public:
  void onStart() override;

 private:
  friend void describe(engine::Type<GCoreInitializationController>& type);
  void InitializeSettings();
  void UpdateGraphicsQuality();
  void InitializeGCore();
  void StartGame();
  void LoadGame();
  void SetFrameRate(int frameRate);
  void DebugLogTargetFPS(int frameRate);
  UIPreloaderScreen* preloadUI_ = nullptr;
  LongWait wait_;
};

}  // namespace KTV
