/*
 * Adds a climb and a smooth pursuit to the aiming companion, each with its own handle so that a
 * despawn can end it at any stage.
 */
#pragma once

#include "game/player/companions/AutoAimCompanion.h"

namespace KTV {

// Flies above the player and shoots from there.
class Drone : public AutoAimCompanion {
 public:
  void OnSpawn() override;
  void OnDespawn() override;

 private:
  friend void describe(engine::Type<Drone>& type);
  void OnFlyUpComplete();
  engine::Routine FollowPlayerCoroutine();
  void FollowPlayer();

  int flyAnimationLayer_ = 0;
  // Both where the climb ends and the world height kept while following.
  float flyUpHeight_ = 8;
  float flyUpDuration_ = 0.5f;
  bool followPlayer_ = true;
  float followPlayerSmoothDamp_ = 1;  // seconds
  std::string flyAnimationKey_;
  engine::Tween flyUpTweener_;
  Vec2 followPlayerVelocity_;
  engine::RoutineHandle followPlayerCoroutine_;
};

}  // namespace KTV
