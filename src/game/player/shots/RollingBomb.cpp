/*
 * Turns the bomb's visible part while the base class slides it, and stops the turning on despawn.
 */
#include "game/player/shots/RollingBomb.h"

#include "engine/core/Type.h"

namespace KTV {

void describe(engine::Type<RollingBomb>& type) {
  type.base<SlidingExplosive>();
  type.field("rollDegreesTotal", &RollingBomb::rollDegreesTotal_);
  type.field("rollTransfrom", &RollingBomb::rollTransfrom_).required();
}
static engine::Registered<RollingBomb> registered;

void RollingBomb::OnSpawn() {
  SlidingExplosive::OnSpawn();
  // The default of 3600 degrees makes ten full turns, fast at first and slower towards the end of
  // the slide.
  rollTweener_ =
      engine::tweenTurn(*rollTransfrom_, -rollDegreesTotal_, slideDuration_).ease(engine::Ease::OutCubic).owner(*this);
}

void RollingBomb::OnDespawn() {
  SlidingExplosive::OnDespawn();
  rollTweener_.kill();
}

}  // namespace KTV
