/*
 * Flies a bullet frame by frame and strikes whatever lies on each stretch before moving over it.
 * OnSpawn picks the speed, sets the time limit and looks along the whole flight for support
 * equipment. ShotPath remembers between frames what was hit, until OnDespawn clears it.
 */
#include "game/player/shots/ProjectileBullet.h"

#include "base/Random.h"
#include "engine/core/Type.h"
#include "game/framework/TimeController.h"
#include "game/framework/pools/PoolManager.h"
#include "game/levels/InteractablesInfo.h"
#include "game/player/shots/TempBuffers.h"

namespace KTV {

void describe(engine::Type<ProjectileBullet>& type) {
  type.base<Bullet>();
  type.field("minSpeed", &ProjectileBullet::minSpeed_);
  type.field("maxSpeed", &ProjectileBullet::maxSpeed_);
  type.field("lifetime", &ProjectileBullet::lifetime_);
  type.field("penetrationCount", &ProjectileBullet::penetrationCount_);
}
static engine::Registered<ProjectileBullet> registered;

void ProjectileBullet::OnSpawn() {
  Bullet::OnSpawn();
  speed_ = base::sharedRandom().range(minSpeed_, maxSpeed_);
  // Ends a shot that nothing stops: at speed 40 and a lifetime of 0.5 it gets 20 units far, which
  // is also the length of the look ahead.
  PoolManager::Despawn(object(), lifetime_);
  hideGfxForDurationCoroutine_ = start(HideGfxForDurationCoroutine(speed_));
  TempRayHits ahead;
  path_.aimAtSupportEquipment(
      ahead.cast(object().worldPosition().xy(), object().right().xy(), speed_ * lifetime_, collisionLayerMask_),
      *interactablesInfo_);
}

void ProjectileBullet::OnDespawn() {
  Bullet::OnDespawn();
  path_.clear();
  stop(hideGfxForDurationCoroutine_);
}

engine::Routine ProjectileBullet::HideGfxForDurationCoroutine(float speed) {
  if (!gfxObject_) co_return;
  gfxObject_->setActive(false);
  co_await TimeController::GetNewTimedWait(DISTANCE_TO_ACTUAL_FIRE_POINT / speed);
  gfxObject_->setActive(true);
}

void ProjectileBullet::Move() {
  const engine::Vec3 forward = object().right();
  const engine::Vec3 position = object().worldPosition();
  const float step = speed_ * TimeController::DeltaTime();
  TempRayHits met;
  // Casting over the full step keeps a fast shot from jumping over thin targets: at speed 40, a
  // frame of 0.02 covers 0.8 units.
  if (path_.strike(*this, met.cast(position.xy(), forward.xy(), step, collisionLayerMask_), *interactablesInfo_,
                   penetrationCount_)) {
    PoolManager::Despawn(object());
  } else {
    object().setWorldPosition(position + forward * step);
  }
}

}  // namespace KTV
