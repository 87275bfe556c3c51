/*
 * Moves this object from the player's position to the right limit of the level while the camera
 * follows it, then completes the level. Everything starts from the OnGameStarted event, heard only
 * while the component is enabled. The player is switched off for the pan and on again at its end.
 */
#include "game/levels/scenery/TrailerCameraPan.h"

#include <cmath>

#include "engine/core/Type.h"
#include "engine/tween/Tween.h"
#include "game/framework/EventsController.h"
#include "game/framework/LevelController.h"
#include "game/framework/camera/CameraStatistics.h"
#include "game/player/PlayerMovementBoundsInfo.h"
#include "game/player/PlayerStats.h"

namespace KTV {

void describe(engine::Type<TrailerCameraPan>& type) {
  type.field("panSpeed", &TrailerCameraPan::panSpeed_);
  type.field("panDelay", &TrailerCameraPan::panDelay_);
}
static engine::Registered<TrailerCameraPan> registered;

void TrailerCameraPan::onEnable() {
  EventsController::OnGameStarted.add(base::method<&TrailerCameraPan::OnGameStarted>(this));
}
void TrailerCameraPan::onDisable() {
  EventsController::OnGameStarted.remove(base::method<&TrailerCameraPan::OnGameStarted>(this));
}

void TrailerCameraPan::OnGameStarted() {
  PlayerStats& player = *PlayerStats::Instance();
  object().setWorldPosition(player.PlayerTransform()->worldPosition().xy());
  // From here on the camera follows this object, so moving it is what pans the view.
  cameraStatistics_->SetFollowTransform(&object());
  const float end = playerMovementBoundsInfo_->RightOuterLimitPositionX();
  // The duration comes from the distance: 144 units at 14.4 a second take 10 s, so long and short
  // levels pan at the same pace.
  const float way = std::abs(object().worldPosition().x - end);
  engine::tweenWorldPosition(object(), {end, object().worldPosition().y}, way / panSpeed_)
      .delay(panDelay_)
      .onStart([&player] { player.SetIsPlayerActiveSelf(false); })
      .onComplete([&player] {
        // The player is active again before the level is completed, so whatever that sets off
        // finds it switched on.
        player.SetIsPlayerActiveSelf(true);
        LevelController::Instance()->CompleteCurrentLevel();
      });
}

}  // namespace KTV
