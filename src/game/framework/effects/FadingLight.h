#pragma once

#include "engine/tween/Tween.h"
#include "game/framework/effects/TransformFollower.h"
#include "game/framework/pools/ISpawnable.h"

namespace engine {
class Light;
}

namespace KTV {

// A pooled flash of light that shrinks to nothing. Goes back to its pool when a finished level fades to black.
class FadingLight : public engine::Component, public ISpawnable {
 public:
  void Fade(float duration, bool despawnOnComplete);
  void FollowTransform(engine::Object& transformToFollow) { follower_.Follow(object(), transformToFollow); }
  void ClearFollowTransform(const engine::Object& transformToClear) { follower_.ClearIf(transformToClear); }

  void OnSpawn() override;
  void OnDespawn() override;
  void onConfigure() override;
  void onLateFrame() override;

 private:
  friend void describe(engine::Type<FadingLight>& type);
  void OnCherenDespawn();
  engine::Light* lightToFade_ = nullptr;
  float initialLightRange_ = 0;
  TransformFollower follower_;
  engine::Tween fadeOutTweener_;
};

}  // namespace KTV
