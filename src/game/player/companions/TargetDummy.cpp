/*
 * Runs a decoy that slides in like a shot and then counts as a friendly figure. OnSpawn shows and
 * registers it, a timer calls Hide, and the end of the hide animation sends it back to the pool.
 * From Hide on it is no longer alive or registered, though it can still be seen. Hits, bites and
 * poison are passed to the hurt reactions, which play on its skeleton, while the damage amounts
 * are dropped here.
 */
#include "game/player/companions/TargetDummy.h"

#include "engine/core/Type.h"
#include "game/framework/AudioController.h"
#include "game/framework/pools/PoolManager.h"
#include "game/player/CardUpgradeInfoBase.h"
#include "game/player/SpawnedFriendliesInfo.h"

namespace KTV {

void describe(engine::Type<TargetDummy>& type) {
  using T = TargetDummy;
  type.base<SlidingBulletBase>();
  type.field("skeletonAnimation", &T::skeletonAnimation_).fromChildren().required();
  type.field("biteAdjustmentTransform", &T::biteAdjustmentTransform_).required();
  type.field("playerHeadCentre", &T::playerHeadCentre_).required();
  type.field("spiderAttachPoint", &T::spiderAttachPoint_).required();
  type.field("alienAttachPoint", &T::alienAttachPoint_).required();
  type.field("idleAnimationKey", &T::idleAnimationKey_).required();
  type.field("showAnimationKey", &T::showAnimationKey_).required();
  type.field("hideAnimationKey", &T::hideAnimationKey_).required();
  type.part(&T::hurt_);
  type.field("spawnSound", &T::spawnSound_);
  type.field("despawnSound", &T::despawnSound_);
}
static engine::Registered<TargetDummy> registered;

// The card must have a Duration, as it is read without asking first. At 0 no timer is set in
// OnSpawn.
float TargetDummy::Lifetime() const { return CardUpgradeInfo()->GetProperty(CardPropertyType::Duration).Value(); }

// --- life ---

void TargetDummy::OnSpawn() {
  SlidingBulletBase::OnSpawn();
  audioController_->PlaySoundGroupAndForget(spawnSound_, &object(), true);
  // One that comes facing left is drawn mirrored, not turned.
  const engine::Vec3 turn = object().worldRotation().eulerAngles();
  // The converted angle may be slightly off 180, hence the tolerance.
  const bool isTurned = std::abs(turn.y - 180) < 0.01f;
  if (isTurned) object().setWorldRotation(engine::Quat::euler({turn.x, 0, turn.z}));
  skeletonAnimation_->setFlipped(isTurned);
  Show();
  if (Lifetime() > 0) hideTween_ = engine::callAfter(Lifetime(), [this] { Hide(); }).owner(*this);
}

void TargetDummy::Show() {
  // Set before registering, so it is already alive when others can find it.
  isAlive_ = true;
  spawnedFriendliesInfo_->RegisterFriendly(*this);
  skeletonAnimation_->tracks().set(IDLE_ANIMATION_LAYER, showAnimationKey_, false);
  // Queued behind the show animation, so the idle loop begins when that one ends.
  skeletonAnimation_->tracks().queue(IDLE_ANIMATION_LAYER, idleAnimationKey_, true);
  skeletonAnimation_->refresh();
}

// Runs in Hide and again in OnDespawn, so deregistering must put up with a second call. The second
// one matters when the dummy is taken back without having been hidden.
void TargetDummy::leave() {
  isAlive_ = false;
  spawnedFriendliesInfo_->DeregisterFriendly(*this);
}

void TargetDummy::Hide() {
  // Comes before the animation, so enemies can't pick the dummy while it is vanishing.
  leave();
  engine::TrackEntry& hide = skeletonAnimation_->tracks().set(IDLE_ANIMATION_LAYER, hideAnimationKey_, false);
  hide.complete.add(base::method<&TargetDummy::OnHideAnimationEnd>(this));
}

void TargetDummy::OnHideAnimationEnd(engine::TrackEntry& entry) {
  // Removed first, so the next life doesn't inherit this listener.
  entry.complete.remove(base::method<&TargetDummy::OnHideAnimationEnd>(this));
  PoolManager::Despawn(object());
}

void TargetDummy::OnDespawn() {
  SlidingBulletBase::OnDespawn();
  audioController_->PlaySoundGroupAndForget(despawnSound_, &object(), true);
  leave();
  hurt_.OnLeave(*skeletonAnimation_);
  // The timer may still be running if the dummy is taken back early, and would cut its next life
  // short.
  hideTween_.kill();
}

// --- what is done to it ---

void TargetDummy::OnHit(EnemyAsset& enemyAsset, InteractableType interactableType, int animationLayer, float damage,
                        Vec2 hitPosition, Vec2 enemyPosition, DamageType damageType, Vec2 hitDirection) {
  // The damage isn't passed on, since there is no health to take it from. The reaction gets
  // isAlive_ and can tell a dummy that is leaving.
  hurt_.OnHit(*skeletonAnimation_, isAlive_, interactableType, animationLayer, hitPosition, damageType, hitDirection);
}

void TargetDummy::OnBiteStarted(EnemyAsset& enemyAsset, InteractableType interactableType, Vec2 bitePosition,
                                bool isBlockingMovement) {
  hurt_.OnBiteStarted(*skeletonAnimation_, isAlive_, enemyAsset, interactableType, bitePosition);
}
void TargetDummy::OnBiteUpdate(EnemyAsset& enemyAsset, InteractableType interactableType, float damage,
                               Vec2 bitePosition, Vec2 enemyPosition) {
  hurt_.OnBiteUpdate(enemyAsset, bitePosition);
}
void TargetDummy::OnBiteEnded(EnemyAsset& enemyAsset, bool isBlockingMovement) {
  // Takes no isAlive_, as a bite may end after the dummy has begun to leave.
  hurt_.OnBiteEnded(*skeletonAnimation_, enemyAsset);
}

void TargetDummy::OnPoisonStarted(InteractableType interactableType, int animationLayer, bool isBlockingMovement) {
  if (isAlive_) hurt_.CryOut(*skeletonAnimation_);
}
void TargetDummy::OnPoisonUpdate(EnemyAsset& enemyAsset, InteractableType interactableType, float damage,
                                 Vec2 enemyPosition, DamageType damageType) {
  hurt_.OnPoisonUpdate();
}
void TargetDummy::OnPoisonEnded(int animationLayer, bool isBlockingMovement) {
  // Clears the layer named by the caller, whether or not the dummy is still alive.
  skeletonAnimation_->tracks().setEmpty(animationLayer);
}

}  // namespace KTV
