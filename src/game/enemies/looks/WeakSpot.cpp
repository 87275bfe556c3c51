/*
 * Runs a small animated target that can open, be hit and be destroyed once per spawn. OnSpawn
 * resets the flags and hides the bone follower's object; Initialize shows it and starts the idle
 * and closed loops. Show, ShowInstant and Hide then switch the open flag and the collider together
 * through open() and close(). Die only starts the death animations: the callback and the explosion
 * wait until onAnimationComplete hears that the one on ACTION is done.
 */
#include "game/enemies/looks/WeakSpot.h"

#include <utility>

#include "engine/core/EnumNames.h"
#include "engine/core/Type.h"
#include "engine/physics/Collider.h"
#include "game/enemies/EnemyController.h"
#include "game/framework/helpers/PlayablesHelper.h"
#include "game/framework/pools/PoolManager.h"
#include "game/framework/pools/PoolableBurstParticleSystem.h"

namespace KTV {

void describe(engine::Enum<WeakSpotPosition>& names) { engine::nameAsInCode(names); }
void describe(engine::Type<WeakSpot>& type) {
  using T = WeakSpot;
  type.field("weakSpotPosition", &T::weakSpotPosition_);
  type.field("idleBaseAnimationName", &T::idleBaseAnimationName_);
  type.field("passiveAnimationName", &T::passiveAnimationName_);
  type.field("activeAnimationName", &T::activeAnimationName_);
  type.field("activeInAnimationName", &T::activeInAnimationName_);
  type.field("activeOutAnimationName", &T::activeOutAnimationName_);
  type.field("activeHitAnimationName", &T::activeHitAnimationName_);
  type.field("activeDeathAnimationName", &T::activeDeathAnimationName_);
  type.field("deathAnimationName", &T::deathAnimationName_);
  type.field("explosionParticleSystem", &T::explosionParticleSystem_);
  type.field("skeletonAnimation", &T::skeletonAnimation_).fromChildren().required();
  type.field("parentBoneFollower", &T::parentBoneFollower_).fromParents().required();
  type.field("weakSpotCollider", &T::weakSpotCollider_).fromOwnObject().required();
}
static engine::Registered<WeakSpot> registered;

// BASE and STATE carry the loops, ACTION the opening, closing and destruction. Hits have a track
// of their own, so they don't replace an opening that still plays.
enum Track { BASE, STATE, ACTION, REACTION };

void WeakSpot::onCreate() {
  skeletonAnimation_->tracks().complete.add(base::method<&WeakSpot::onAnimationComplete>(this));
}

void WeakSpot::OnSpawn() {
  isDead_ = isShown_ = isDying_ = false;
  deathCallback_ = nullptr;
  weakSpotCollider_->setEnabled(false);
  parentBoneFollower_->object().setActive(false);
}

void WeakSpot::OnDespawn() { PlayablesHelper::KTV_CancelAllTracks(*skeletonAnimation_); }

void WeakSpot::Initialize() {
  parentBoneFollower_->object().setActive(true);
  PlayablesHelper::KTV_SetAnimation(*skeletonAnimation_, BASE, idleBaseAnimationName_, true);
  PlayablesHelper::KTV_SetAnimation(*skeletonAnimation_, STATE, passiveAnimationName_, true);
}

bool WeakSpot::open() {
  // Refused while it is open, too, so a second Show doesn't play the opening again.
  if (isDead_ || isShown_) return false;
  isShown_ = true;
  weakSpotCollider_->setEnabled(true);
  return true;
}

void WeakSpot::close() {
  isShown_ = false;
  weakSpotCollider_->setEnabled(false);
}

void WeakSpot::Show() {
  if (!open()) return;
  PlayablesHelper::KTV_SetAnimation(*skeletonAnimation_, ACTION, activeInAnimationName_, false);
  PlayablesHelper::KTV_AddAnimation(*skeletonAnimation_, ACTION, activeAnimationName_, true);
}

void WeakSpot::ShowInstant() {
  if (open()) PlayablesHelper::KTV_SetAnimation(*skeletonAnimation_, ACTION, activeAnimationName_, true);
}

void WeakSpot::Hide() {
  if (!isOpen()) return;
  close();
  PlayablesHelper::KTV_SetAnimationThenEmpty(*skeletonAnimation_, ACTION, activeOutAnimationName_);
}

void WeakSpot::Hit(bool isDamagePerSecond) {
  if (!isOpen()) return;
  engine::Tracks& tracks = skeletonAnimation_->tracks();
  // Continuous damage would restart the animation with each call, so it waits until the track is
  // free. The count comes first because the track may not exist yet.
  if (isDamagePerSecond && REACTION < tracks.count() && tracks.current(REACTION)) return;
  PlayablesHelper::KTV_SetAnimationThenEmpty(*skeletonAnimation_, REACTION, activeHitAnimationName_);
}

void WeakSpot::Die(EnemyController* enemyController, std::function<void(EnemyController*)> deathCallback) {
  if (!isOpen()) return;
  deathCallbackEnemyController_ = enemyController;
  deathCallback_ = std::move(deathCallback);
  // From here on open() refuses until OnSpawn clears isDead_.
  isDead_ = isDying_ = true;
  close();
  // This loops on STATE, so the destroyed look remains once ACTION has run empty.
  PlayablesHelper::KTV_SetAnimation(*skeletonAnimation_, STATE, deathAnimationName_, true);
  PlayablesHelper::KTV_SetAnimationThenEmpty(*skeletonAnimation_, ACTION, activeDeathAnimationName_);
}

void WeakSpot::onAnimationComplete(engine::TrackEntry& entry) {
  // Completions of other animations on this skeleton arrive here as well, so the name decides.
  if (!isDying_ || entry.name() != activeDeathAnimationName_) return;
  isDying_ = false;
  // Taken out before the call: the callback may lead to OnSpawn or another Die, which write to
  // deathCallback_, and the function must not be replaced while it runs.
  const auto callback = std::exchange(deathCallback_, nullptr);
  if (callback) callback(deathCallbackEnemyController_.get());
  if (explosionParticleSystem_) PoolManager::Spawn(*explosionParticleSystem_, object().worldPosition());
}

}  // namespace KTV
