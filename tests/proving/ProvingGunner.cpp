#include "tests/proving/ProvingGunner.h"

#include "engine/audio/Audio.h"
#include "engine/core/Time.h"
#include "engine/skeleton/Skeleton.h"
#include "game/framework/pools/PoolManager.h"
#include "tests/proving/ProvingShot.h"

void describe(engine::Type<ProvingGunner>& type) {
  type.field("skeleton", &ProvingGunner::skeleton_).fromOwnObject().required();
  type.field("shot", &ProvingGunner::shot_).required();
  type.field("flash", &ProvingGunner::flash_).required();
  type.field("interval", &ProvingGunner::interval_);
  type.field("pellets", &ProvingGunner::pellets_);
}
static engine::Registered<ProvingGunner> registered;

void ProvingGunner::onStart() {
  skeleton_->setSkins({"rifle"});
  skeleton_->tracks().set(0, "idle");
  skeleton_->tracks().set(2, "rifle_aim");
}

void ProvingGunner::onFrame() {
  lift_ = 5 * std::sin(static_cast<float>(engine::Time::now()) * 1.3f);
  skeleton_->bone("aim_torso").setAngle(lift_ * 0.35f);
  skeleton_->bone("aim_arms").setAngle(lift_ * 0.65f);
  wait_ -= engine::Time::delta();
  flash_->setActive(wait_ > interval_ * 0.6f);
  if (wait_ > 0) return;
  wait_ += interval_;
  fire();
}

void ProvingGunner::fire() {
  const engine::Bone muzzle = skeleton_->bone("muzzle");
  for (int i = 0; i < pellets_; ++i) {
    const float spread = (static_cast<float>(i) - static_cast<float>(pellets_ - 1) / 2) * 3;
    KTV::PoolManager::Spawn(*shot_, engine::Vec3(muzzle.worldPosition()),
                            engine::Quat::aroundZ(muzzle.worldAngle() + spread));
  }
  skeleton_->tracks().set(2, "rifle_attack");
  skeleton_->tracks().queue(2, "rifle_aim", true);
  engine::Audio::play("rifle", &object());
}
