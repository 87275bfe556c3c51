#pragma once

#include "engine/tween/Tween.h"
#include "game/player/shots/BulletBase.h"
#include "game/player/shots/FollowingEffects.h"

namespace KTV {

// What is put down at the player's feet: it drops to the ground and slides a little way forward before it is ready.
class SlidingBulletBase : public BulletBase {
 public:
  // For the next slide only: how far it goes instead of its own distance.
  void InitializeSlidingBullet(float slideDistanceOverride) { slideDistanceOverride_ = slideDistanceOverride; }

  void OnSpawn() override;
  void OnDespawn() override;

 protected:
  friend void describe(engine::Type<SlidingBulletBase>& type);
  virtual void OnSlideComplete() {}
  virtual bool SlidesRight() const { return object().right().x > 0; }  // spawners turn what shall slide to the left

  float slideDistance_ = 2;
  float slideDuration_ = 0.5f;
  float slideDirection_ = 1;  // 1 or -1

 private:
  FollowingEffects followParticleSystems_;
  float slideDistanceOverride_ = 0;
  engine::Tween slideTweener_;
};
void describe(engine::Type<SlidingBulletBase>& type);

}  // namespace KTV
