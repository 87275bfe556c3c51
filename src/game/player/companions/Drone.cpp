/*
 * Makes a companion climb to its height and then hover over the player. Aiming and following both
 * start when the climb ends, so the drone does neither on the way up. The two loops are separate:
 * Hide stops only the aim loop, and the drone goes on following while its hide animation plays.
 */
#include "game/player/companions/Drone.h"

#include "engine/core/Type.h"
#include "game/framework/TimeController.h"
#include "game/player/PlayerControllerBase.h"
#include "game/player/PlayerStats.h"

namespace KTV {

void describe(engine::Type<Drone>& type) {
  type.base<AutoAimCompanion>();
  type.field("flyAnimationLayer", &Drone::flyAnimationLayer_);
  type.field("flyUpHeight", &Drone::flyUpHeight_);
  type.field("flyUpDuration", &Drone::flyUpDuration_);
  type.field("followPlayer", &Drone::followPlayer_);
  type.field("followPlayerSmoothDamp", &Drone::followPlayerSmoothDamp_);
  type.field("flyAnimationKey", &Drone::flyAnimationKey_).required();
}
static engine::Registered<Drone> registered;

void Drone::OnSpawn() {
  AutoAimCompanion::OnSpawn();
  // smoothDamp carries this speed from frame to frame, so a leftover would push the drone in its
  // next life.
  followPlayerVelocity_ = {};
  flyUpTweener_ = engine::tweenY(object(), flyUpHeight_, flyUpDuration_).ease(engine::Ease::OutCubic);
  flyUpTweener_.onComplete([this] { OnFlyUpComplete(); });
  skeletonAnimation_->tracks().set(flyAnimationLayer_, flyAnimationKey_, true);
}

void Drone::OnFlyUpComplete() {
  if (followPlayer_) followPlayerCoroutine_ = start(FollowPlayerCoroutine());
  startAiming();
}

engine::Routine Drone::FollowPlayerCoroutine() {
  for (;;) {
    co_await engine::nextFrame();
    FollowPlayer();
  }
}

void Drone::FollowPlayer() {
  // Only x comes from the player, so his jumps don't move the drone.
  const Vec2 target{PlayerStats::Instance()->Player()->Position().x, flyUpHeight_};
  object().setWorldPosition(engine::smoothDamp(object().worldPosition().xy(), target, followPlayerVelocity_,
                                               followPlayerSmoothDamp_, TimeController::DeltaTime()));
}

void Drone::OnDespawn() {
  AutoAimCompanion::OnDespawn();
  // A drone taken back during its climb must not start its loops afterwards.
  flyUpTweener_.kill();
  stop(followPlayerCoroutine_);
}

}  // namespace KTV
