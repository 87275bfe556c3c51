#pragma once

#include "engine/core/Component.h"
#include "engine/core/Only.h"
#include "game/framework/Types.h"

namespace KTV {

// Shows a whole level, from the player to its right end: for trailers.
class TrailerCameraPan : public engine::Component {
 public:
  void onEnable() override;
  void onDisable() override;

 private:
  friend void describe(engine::Type<TrailerCameraPan>& type);
  void OnGameStarted();
  float panSpeed_ = 14.4f;  // units a second
  float panDelay_ = 2;
  engine::Only<CameraStatistics> cameraStatistics_;
  engine::Only<PlayerMovementBoundsInfo> playerMovementBoundsInfo_;
};

}  // namespace KTV
