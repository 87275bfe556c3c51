/*
 * Switches the laser on when the slide has ended, and off again on despawn.
 */
#include "game/player/shots/LaserMine.h"

#include "engine/core/Type.h"

namespace KTV {

void describe(engine::Type<LaserMine>& type) {
  type.base<SlidingExplosive>();
  type.field("laserObject", &LaserMine::laserObject_).required();
}
static engine::Registered<LaserMine> registered;

void LaserMine::OnSlideComplete() { laserObject_->setActive(true); }

void LaserMine::OnDespawn() {
  SlidingExplosive::OnDespawn();
  // The next use from the pool has to slide out dark.
  laserObject_->setActive(false);
}

}  // namespace KTV
