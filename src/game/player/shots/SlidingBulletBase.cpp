/*
 * Puts the shot on the ground as it spawns and slides it sideways with a tween, whose end calls
 * OnSlideComplete. An override of the distance has to be set before OnSpawn, which reads it once;
 * OnDespawn clears it, so the next spawn falls back on slideDistance_.
 */
#include "game/player/shots/SlidingBulletBase.h"

#include <utility>

#include "engine/core/Type.h"

namespace KTV {

void describe(engine::Type<SlidingBulletBase>& type) {
  type.base<BulletBase>();
  type.field("slideDistance", &SlidingBulletBase::slideDistance_);
  type.field("slideDuration", &SlidingBulletBase::slideDuration_);
  type.part(&SlidingBulletBase::followParticleSystems_);
}

void SlidingBulletBase::OnSpawn() {
  BulletBase::OnSpawn();
  followParticleSystems_.Start(object());
  slideDirection_ = SlidesRight() ? 1.0f : -1.0f;
  // Zero or less means no override: with the default of 2, a slide to the left from x = 5 ends at
  // 3.
  const float length = slideDistanceOverride_ > 0 ? slideDistanceOverride_ : slideDistance_;
  const engine::Vec3 start = object().worldPosition();
  object().setWorldPosition({start.x, 0, start.z});
  slideTweener_ = engine::tweenX(object(), object().position().x + length * slideDirection_, slideDuration_)
                      .ease(engine::Ease::OutCubic)
                      .onComplete([this] { OnSlideComplete(); });
}

void SlidingBulletBase::OnDespawn() {
  BulletBase::OnDespawn();
  slideDistanceOverride_ = 0;
  followParticleSystems_.Stop(object());
  // A tween left running could still call OnSlideComplete through the captured this.
  slideTweener_.kill();
}

}  // namespace KTV
