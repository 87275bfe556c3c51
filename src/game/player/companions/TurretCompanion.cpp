/*
 * Drives a wheeled turret that stays idle until its slide-in is over. TurretSliding reports the
 * end of the slide to TurretCompanion, which then starts aiming and, if followPlayer_ is set, a
 * coroutine that moves it once a frame. Recoil shifts the same position directly, so the next
 * follow step begins from the pushed-back place. Despawning stops the coroutine, and the next
 * completed slide starts a new one.
 */
#include "game/player/companions/TurretCompanion.h"

#include "engine/core/Type.h"
#include "game/enemies/EnemyAsset.h"
#include "game/framework/AudioController.h"
#include "game/framework/TimeController.h"
#include "game/player/PlayerControllerBase.h"
#include "game/player/PlayerStats.h"

namespace KTV {

void describe(engine::Type<TurretCompanion>& type) {
  using T = TurretCompanion;
  type.base<AutoAimCompanion>();
  type.field("followPlayer", &T::followPlayer_);
  type.field("followPlayerSmoothDamp", &T::followPlayerSmoothDamp_);
  type.field("followPlayerMinDistance", &T::followPlayerMinDistance_);
  type.field("wheelFullTurnDistance", &T::wheelFullTurnDistance_);
  type.field("attackRecoil", &T::attackRecoil_);
  type.field("wheelBoneNames", &T::wheelBoneNames_);
  type.field("moveSound", &T::moveSound_);
}
void describe(engine::Type<TurretSliding>& type) {
  type.base<SlidingBulletBase>();
  type.field("turretCompanion", &TurretSliding::turretCompanion_).fromOwnObject().required();
}
static engine::Registered<TurretCompanion> registered;
static engine::Registered<TurretSliding> registeredSliding;

void TurretCompanion::onCreate() {
  AutoAimCompanion::onCreate();
  for (const std::string& name : wheelBoneNames_) wheelBones_.push_back(skeletonAnimation_->bone(name));
}

void TurretCompanion::OnSpawn() {
  AutoAimCompanion::OnSpawn();
  // The damping velocity outlives a despawn, so without this a respawned turret would start with
  // the speed it last had.
  followPlayerVelocity_ = {};
}

void TurretCompanion::OnSlideComplete() {
  if (followPlayer_) followPlayerCoroutine_ = start(FollowPlayerCoroutine());
  startAiming();
}

engine::Routine TurretCompanion::FollowPlayerCoroutine() {
  for (;;) {
    co_await engine::nextFrame();
    FollowPlayer();
  }
}

void TurretCompanion::FollowPlayer() {
  const Vec2 from = object().worldPosition().xy();
  // The height eases towards 0 as well, even while the player is near enough for x to stay put.
  Vec2 target{PlayerStats::Instance()->Player()->Position().x, 0};
  if (std::abs(from.x - target.x) <= followPlayerMinDistance_) {
    target.x = from.x;
    // While there is an enemy to aim at the sound is left playing, even though the turret has no
    // need to roll.
    if (!aimTargetEnemy_) audioController_->StopSoundGroup(moveSound_, &object(), false);
  } else {
    audioController_->PlaySoundIfNotPlaying(moveSound_, &object(), true);
  }
  const Vec2 to =
      engine::smoothDamp(from, target, followPlayerVelocity_, followPlayerSmoothDamp_, TimeController::DeltaTime());
  object().setWorldPosition(to);
  for (const engine::Bone& wheel : wheelBones_) {
    // Rolling right lowers the angle: 0.47 to the right with a full turn of 0.94 gives -180
    // degrees.
    wheel.setAngle(wheel.angle() + (from.x - to.x) / wheelFullTurnDistance_ * 360);
  }
}

void TurretCompanion::Attack() {
  // Asked before the base class attacks, since the shot itself may change the answer.
  const bool fires = CanAttack();
  AutoAimCompanion::Attack();
  if (!fires || attackRecoil_ <= 0) return;
  const float angle = firePointBones_.front().worldAngle() / engine::DEGREES;
  // Only the horizontal part of the recoil counts: with 0.1, a level gun is pushed back 0.1, one
  // raised by 60 degrees 0.05.
  object().setWorldPosition(object().worldPosition() - engine::Vec3(std::cos(angle) * attackRecoil_, 0));
  audioController_->PlaySoundIfNotPlaying(moveSound_, &object(), true);
}

void TurretCompanion::OnDespawn() {
  AutoAimCompanion::OnDespawn();
  stop(followPlayerCoroutine_);
}

void TurretSliding::OnSlideComplete() {
  SlidingBulletBase::OnSlideComplete();
  turretCompanion_->OnSlideComplete();
}

}  // namespace KTV
