/*
 * Runs a thrown ball that turns into a spike attack where it lands. ToDynamic starts the flight
 * with its spikes, trail and spin; contact with the ground, or with one extra layer reported from
 * outside, leads to PrepareSpikeAttack. That spawns a Spike01Controller and hands it the warning
 * and the delay, so the strike no longer depends on the ball. A ball that is broken instead only
 * bursts and is discarded, and no spike rises.
 */
#include "game/enemies/weapons/SpikeBallWeaponController.h"

#include "engine/core/Type.h"
#include "engine/physics/Body.h"
#include "game/enemies/EnemyController.h"
#include "game/enemies/weapons/Spike01Controller.h"
#include "game/framework/helpers/PlayablesHelper.h"
#include "game/framework/helpers/Utils.h"
#include "game/framework/pools/PoolManager.h"
#include "game/framework/pools/PoolableBurstParticleSystem.h"
#include "game/framework/pools/PoolableLoopedParticleSystem.h"
#include "game/levels/SpawnDatabase.h"
#include "game/player/IFriendly.h"

namespace KTV {

void describe(engine::Type<SpikeBallWeaponController>& type) {
  using Ball = SpikeBallWeaponController;
  type.base<HittableByPlayerWeaponController>();
  type.field("skeletonMeshRenderer", &Ball::skeletonMeshRenderer_).fromChildren().required();
  type.field("externalGroundLayerId", &Ball::externalGroundLayerId_);
  type.field("spikeAssetType", &Ball::spikeAssetType_);
  type.field("spikeTrailPrefab", &Ball::spikeTrailPrefab_);
  type.field("spikeTelegraphPrefab", &Ball::spikeTelegraphPrefab_);
  type.field("blowPrefab", &Ball::blowPrefab_);
  type.field("trailParent", &Ball::trailParent_);
  type.field("skin", &Ball::skin_).required();
  type.field("idleAnimationName", &Ball::idleAnimationName_).required();
  type.field("showSpikesAnimationName", &Ball::showSpikesAnimationName_).required();
  type.field("spikesIdleAnimationName", &Ball::spikesIdleAnimationName_).required();
  type.field("spinForce", &Ball::spinForce_);
  type.field("timeBeforeAttack", &Ball::timeBeforeAttack_);
}
static engine::Registered<SpikeBallWeaponController> registered;

// Kept from creation, so ToDynamic can bring back this order whatever was set on the renderer in
// the meantime.
void SpikeBallWeaponController::onCreate() { defaultSortingOrder_ = skeletonMeshRenderer_->order(); }

void SpikeBallWeaponController::OnSpawn() {
  HittableByPlayerWeaponController::OnSpawn();
  PlayablesHelper::KTV_SetSkin(*skeletonAnimation_, skin_);
  PlayablesHelper::KTV_SetAnimation(*skeletonAnimation_, 0, idleAnimationName_, true);
}

void SpikeBallWeaponController::OnDespawn() {
  PlayablesHelper::KTV_CancelAllTracks(*skeletonAnimation_);
  // A trail exists only if ToDynamic ran with both a prefab and a parent. It is released from the
  // parent first, since it is a pooled object of its own and mustn't go on following this ball.
  if (trailParticles_) {
    if (trailParent_) trailParticles_->ClearFollowTransform(*trailParent_);
    trailParticles_->StopAndDespawn(false);
  }
  trailParticles_ = {};
  HittableByPlayerWeaponController::OnDespawn();
}

void SpikeBallWeaponController::ToDynamic(EnemyWeaponDynamicBehaviour* dynamicBehaviour) {
  HittableByPlayerWeaponController::ToDynamic(dynamicBehaviour);
  // Track 1 plays over the idle on track 0. The looping spikes clip is queued behind the one that
  // shows them.
  PlayablesHelper::KTV_SetAnimation(*skeletonAnimation_, 1, showSpikesAnimationName_, false);
  PlayablesHelper::KTV_AddAnimation(*skeletonAnimation_, 1, spikesIdleAnimationName_, true);
  if (spikeTrailPrefab_ && trailParent_) {
    trailParticles_ = &PoolManager::Spawn(*spikeTrailPrefab_, trailParent_->worldPosition());
    trailParticles_->FollowTransform(*trailParent_);
  }
  const IFriendly* target = Creator() ? Creator()->CurrentFriendlyTarget() : nullptr;
  // The spin follows the target's side: with the target at x 2 and the ball at x 5 the torque is
  // +100 by default. A target to the right, or none at all, gives -100.
  const bool fliesLeft = target && target->Position().x < object().worldPosition().x;
  weaponRigidbody_->addTorque(fliesLeft ? spinForce_ : -spinForce_);
  skeletonMeshRenderer_->setOrder(defaultSortingOrder_);
}

void SpikeBallWeaponController::OnEnterCollisionWithGround(Collider& collision) {
  // Goes before the base call, so the ball's position and creator are read before the base deals
  // with the landing.
  PrepareSpikeAttack();
  HittableByPlayerWeaponController::OnEnterCollisionWithGround(collision);
}

void SpikeBallWeaponController::OnExternalLayerCollision(int extLayer, Collider& collision) {
  // Landing on the extra layer counts as landing on the ground, spike included. Other layers are
  // ignored.
  if (extLayer == Utils::ExtractSingleLayerId(externalGroundLayerId_)) OnEnterCollisionWithGround(collision);
}

void SpikeBallWeaponController::PrepareSpikeAttack() {
  const Vec3 place = object().worldPosition();
  // Only x comes from the ball; the spike belongs to ground height 0 even if the ball landed
  // higher. The cast gives null when spikeAssetType_ names another kind of weapon, and then only
  // the burst below plays.
  auto* spike =
      dynamic_cast<Spike01Controller*>(SpawnDatabase::Instance()->SpawnEnemyWeapon(spikeAssetType_, {place.x, 0}));
  if (spike) {
    // The last argument lets the spike hide and discard itself, as the ball keeps no pointer to
    // it.
    spike->Initialize(SpikeHeight::High, Creator(), EnemyWeaponBehaviour::Static, true);
    if (spikeTelegraphPrefab_) spike->TelegraphAttack(*spikeTelegraphPrefab_);
    spike->Attack(timeBeforeAttack_);
  }
  if (blowPrefab_) PoolManager::Spawn(*blowPrefab_, place);
}

void SpikeBallWeaponController::OnWeaponDestroyed() {
  if (blowPrefab_) PoolManager::Spawn(*blowPrefab_, object().worldPosition());
  Discard();
}

}  // namespace KTV
