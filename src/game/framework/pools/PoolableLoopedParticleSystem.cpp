/*
 * Plays a particle system and its sound until told to stop, then goes back to the pool. OnSpawn
 * only raises a flag and puts the start off; stopping or despawning before that lowers the flag,
 * so nothing starts late. While it is out, it can follow another object, and is moved after it in
 * onLateFrame.
 */
#include "game/framework/pools/PoolableLoopedParticleSystem.h"

#include <utility>

#include "engine/core/Type.h"
#include "engine/particles/ParticleSystem.h"
#include "game/framework/AudioController.h"
#include "game/framework/TimeController.h"
#include "game/framework/pools/PoolManager.h"

namespace KTV {

void describe(engine::Type<PoolableLoopedParticleSystem>& type) {
  using T = PoolableLoopedParticleSystem;
  type.base<VFXReactionParticleSystem>();
  type.field("lifetime", &T::lifetime_);
  // Required because playing and stopping use it without a null check.
  type.field("poolableParticleSystem", &T::poolableParticleSystem_).fromOwnObject().required();
  type.field("soundWhenActive", &T::soundWhenActive_);
}
static engine::Registered<PoolableLoopedParticleSystem> registered;

bool PoolableLoopedParticleSystem::hasSound() const { return audioController_ && !soundWhenActive_.empty(); }

void PoolableLoopedParticleSystem::onConfigure() { lifetime_ = longestLife(); }

void PoolableLoopedParticleSystem::OnSpawn() {
  isAboutToPlay_ = true;
  TimeController::ExecuteDelayedAction(this, base::method<&PoolableLoopedParticleSystem::playUnlessStopped>(this));
}

// It may have been stopped and spawned again within that frame, even several times.
void PoolableLoopedParticleSystem::playUnlessStopped() {
  // The first of several pending calls lowers the flag and plays; the rest find it down and do
  // nothing.
  if (std::exchange(isAboutToPlay_, false)) Play();
}

void PoolableLoopedParticleSystem::Play() {
  poolableParticleSystem_->play();
  if (hasSound()) audioController_->PlaySoundGroupAndForget(soundWhenActive_, &object(), true);
}

void PoolableLoopedParticleSystem::stopSound() {
  if (hasSound()) audioController_->StopSoundGroup(soundWhenActive_, &object(), true);
}

float PoolableLoopedParticleSystem::StopAndDespawn(bool isInstant) {
  isAboutToPlay_ = false;
  // The sound ends at once in both cases; only the particles may take their time.
  stopSound();
  if (isInstant) {
    poolableParticleSystem_->clear();
    PoolManager::Despawn(object());
    return 0;
  }
  poolableParticleSystem_->stop();
  // Particles already out live on for at most the longest life. With a lifetime of 1.5 the
  // instance goes back after 1.5 seconds, and the caller gets 1.5.
  PoolManager::Despawn(object(), lifetime_);
  return lifetime_;
}

void PoolableLoopedParticleSystem::StopAndDespawnDelayed(float delay, bool isInstant) {
  if (isActive()) start(stopLater(delay, isInstant));  // else it is back in its pool already
}

engine::Routine PoolableLoopedParticleSystem::stopLater(float delay, bool isInstant) {
  co_await TimeController::GetNewTimedWait(delay);
  StopAndDespawn(isInstant);
}

void PoolableLoopedParticleSystem::OnDespawn() {
  isAboutToPlay_ = false;  // else the sound of one that lies in its pool would never end
  follower_.Clear();
  // Needed here too, since the pool can take the instance back without StopAndDespawn.
  stopSound();
  // The pool leaves the scale as it was, so it is restored for the next user.
  object().setScale(1);
}

void PoolableLoopedParticleSystem::onLateFrame() { follower_.Update(object()); }

}  // namespace KTV
