/*
 * Takes a ground spike through one life in the pool: it waits far below the ground, strikes after
 * a delay, stands for a while, sinks and is discarded. Animation events drive most steps:
 * StartAttack plays the attack, the end of that clip leads to OnAttackComplete, which plans the
 * hide, and the end of the hide discards the spike. attackTween_ holds the step that is still to
 * come, so a planned step is released before another takes its place. canHitPlayer_ marks the
 * harmful part of the rise, and isHiding_ keeps a broken spike from starting a second hide.
 */
#include "game/enemies/weapons/Spike01Controller.h"

#include <cmath>

#include "base/Random.h"
#include "engine/core/Type.h"
#include "engine/physics/Collider.h"
#include "game/framework/AudioController.h"
#include "game/framework/EventsController.h"
#include "game/framework/LevelController.h"
#include "game/framework/helpers/PlayablesHelper.h"
#include "game/framework/pools/PoolManager.h"
#include "game/framework/pools/PoolableBurstParticleSystem.h"
#include "game/levels/Level.h"
#include "game/player/PlayerMovementBoundsInfo.h"
#include "game/player/PlayerStats.h"
#include "game/player/shots/IPlayerDamageSource.h"

namespace KTV {

void describe(engine::Type<Spike01Controller>& type) {
  using Spike = Spike01Controller;
  type.base<HittableByPlayerWeaponController>();
  type.field("attackBehaviourLayer", &Spike::attackBehaviourLayer_).required();
  type.field("restrictBehaviorLayer", &Spike::restrictBehaviorLayer_).required();
  type.field("blockingDistance", &Spike::blockingDistance_);
  type.field("intrinsicFaceDirection", &Spike::intrinsicFaceDirection_);
  type.field("idleAnimationName", &Spike::idleAnimationName_).required();
  type.field("shakeAnimationName", &Spike::shakeAnimationName_).required();
  type.field("hitAnimationName", &Spike::hitAnimationName_).required();
  type.field("attackAnimationName", &Spike::attackAnimationName_).required();
  type.field("hideAnimationName", &Spike::hideAnimationName_).required();
  type.field("blowAnimationName", &Spike::blowAnimationName_).required();
  type.field("idleDuration", &Spike::idleDuration_);
  type.field("skin1", &Spike::skin1_).required();
  type.field("skin2", &Spike::skin2_).required();
  type.field("maskSlotName", &Spike::maskSlotName_).required();
  type.field("maskAttachmentName", &Spike::maskAttachmentName_).required();
  type.field("showSound", &Spike::showSound_);
  // The burst and its place may both stay unset: OnWeaponDestroyed then spawns no burst, or uses
  // the spike's own position.
  type.field("blowPrefab", &Spike::blowPrefab_);
  type.field("blowPrefabPosition", &Spike::blowPrefabPosition_);
}
static engine::Registered<Spike01Controller> registered;

constexpr float OUT_OF_SIGHT = 50;  // below the ground
constexpr float SHAKE_DURATION = 0.1f;
constexpr float HIT_MIX = 0.1f;
constexpr int HIT_TRACK = 3;

void Spike01Controller::OnSpawn() {
  HittableByPlayerWeaponController::OnSpawn();
  // Only the height changes here. A spike spawned at y 0 waits at -50, and its x is kept because
  // GetAttackPosition later builds the strike position from it.
  object().setWorldPosition(object().worldPosition() - Vec3{0, OUT_OF_SIGHT});
  spikeHeight_ = KTV::SpikeHeight::High;
  skeletonAnimation_->resetPose();
  // Each listener added in OnSpawn has its removal in OnDespawn. Without that pair a spike reused
  // from the pool would get every event twice.
  skeletonAnimation_->tracks().start.add(base::method<&Spike01Controller::OnAnimationStart>(this));
  skeletonAnimation_->tracks().complete.add(base::method<&Spike01Controller::OnAnimationComplete>(this));
  isHiding_ = canHitPlayer_ = false;
  spawnedEnemiesInfo_->RegisterEnemyWeapon(*this);
  // Rounding a number between 0 and 1 gives 0 or 1 with about even odds: 0.3 becomes 0 and picks
  // skin1_, 0.8 becomes 1 and picks skin2_.
  SetSkin(static_cast<int>(std::nearbyint(base::sharedRandom().range(0.0f, 1.0f))));
  EventsController::OnCherenDespawn.add(base::method<&Spike01Controller::OnCherenDespawn>(this));
}

// Undoes OnSpawn. The listeners go before the tracks are cleared, so clearing can't call back into
// this spike. Deregistering the transform also runs for a spike that never barred the way.
void Spike01Controller::OnDespawn() {
  EventsController::OnCherenDespawn.remove(base::method<&Spike01Controller::OnCherenDespawn>(this));
  skeletonAnimation_->tracks().start.remove(base::method<&Spike01Controller::OnAnimationStart>(this));
  skeletonAnimation_->tracks().complete.remove(base::method<&Spike01Controller::OnAnimationComplete>(this));
  skeletonAnimation_->tracks().clear();
  ReleaseAttackSequence();
  playerMovementBoundsInfo_->DeregisterTransform(object());
  HittableByPlayerWeaponController::OnDespawn();
}

void Spike01Controller::OnCherenDespawn() {
  const Level* level = LevelController::Instance()->CurrentLevel();
  // Acts only in an endless level. With no current level, or one of another type, the spike lives
  // on and ends by its own animations.
  if (level && level->LevelType() == LevelType::Endless) PoolManager::Despawn(object());
}

void Spike01Controller::Initialize(KTV::SpikeHeight spikeHeight, EnemyController* creator,
                                   EnemyWeaponBehaviour behaviour, bool autoDespawn) {
  Initialize(nullptr, creator, behaviour, "", autoDespawn, nullptr);
  // Set after the base call, so the sorting layer that belongs to the height is the last one
  // applied here.
  SetSpikeHeight(spikeHeight);
}

// Medium and Low share the restrict layer. The spike doesn't move here: the height takes effect on
// its position when StartAttack next asks for GetAttackPosition.
void Spike01Controller::SetSpikeHeight(KTV::SpikeHeight height) {
  spikeHeight_ = height;
  ApplyWeaponRendererSortingLayer(height == KTV::SpikeHeight::High ? attackBehaviourLayer_ : restrictBehaviorLayer_);
}

engine::Vec3 Spike01Controller::GetAttackPosition(KTV::SpikeHeight height, float x) {
  switch (height) {
    case KTV::SpikeHeight::High:
      // High shares the return at the end with any value outside the enum. As an example, Low at x
      // 4 gives {4, -2.85}, and High gives {4, 0}.
      break;
    case KTV::SpikeHeight::Medium:
      return {x, SPIKE_POSITION_Y_MEDIUM};
    case KTV::SpikeHeight::Low:
      return {x, SPIKE_POSITION_Y_LOW};
  }
  return {x, SPIKE_POSITION_Y_HIGH};
}
engine::Vec3 Spike01Controller::GetAttackPosition() const {
  return GetAttackPosition(spikeHeight_, object().worldPosition().x);
}

void Spike01Controller::SetSkin(int id) {
  // Only parity counts, so a caller may pass a running number: 0, 1, 2 give skin1_, skin2_,
  // skin1_.
  PlayablesHelper::KTV_SetSkin(*skeletonAnimation_, id % 2 == 0 ? skin1_ : skin2_);
}

void Spike01Controller::TelegraphAttack(const PoolableLoopedParticleSystem& particle) {
  // The warning needs a height of its own just above the ground, because the spike itself is still
  // out of sight below.
  if (IsAlive()) TelegraphAttack(particle, {object().worldPosition().x, SPIKE_TELEGRAPH_AT_Y});
}

void Spike01Controller::TelegraphAndAttack(const PoolableLoopedParticleSystem& particle, float timeBeforeAttack) {
  TelegraphAttack(particle);
  Attack(timeBeforeAttack);
}

// A second call with a delay replaces a strike that is still waiting, so the two don't both
// happen. A broken spike ignores the call.
void Spike01Controller::Attack(float timeBeforeAttack) {
  if (!IsAlive()) return;
  if (timeBeforeAttack == 0) return StartAttack();
  ReleaseAttackSequence();
  attackTween_ = engine::callAfter(timeBeforeAttack, [this] { StartAttack(); }).owner(*this);
}

void Spike01Controller::StartAttack() {
  ActivateCollider(true);
  canHitPlayer_ = true;
  isHiding_ = false;  // one that stays in the scene rises again and again
  const Vec3 player = PlayerStats::Instance()->PlayerTransform()->worldPosition();
  // The player's place is read at the strike and not at spawn, so the spike faces where the player
  // is after the delay.
  skeletonAnimation_->setFlipped(Utils::LookAt(object(), intrinsicFaceDirection_, player));
  StopTelegraphingAttack();
  // Attack, idle and shake run together on tracks of their own, which lets OnAttackComplete end
  // the shake alone. HIT_TRACK lies above them for the hit and blow clips.
  PlayAttack(0);
  PlayIdle(1);
  PlayShake(2);
  // The move comes last, when facing and animations are already set, so the spike doesn't appear
  // in an old pose.
  object().setWorldPosition(GetAttackPosition());
}

// Drops the planned strike or hide first, so neither can follow this one. From here the spike ends
// as after a normal hide, through OnAnimationComplete.
void Spike01Controller::ForceHide() {
  ReleaseAttackSequence();
  PlayHide(0);
}

void Spike01Controller::ReleaseAttackSequence() {
  attackTween_.kill();
  attackTween_ = {};
}

void Spike01Controller::PlayIdle(int track) {
  engine::TrackEntry& idle = PlayablesHelper::KTV_SetAnimation(*skeletonAnimation_, track, idleAnimationName_, true);
  // Starts at a random point of the loop, so spikes that stand side by side don't move in step.
  idle.setTime(base::sharedRandom().range(0.0f, idle.animation().length()));
}
void Spike01Controller::PlayShake(int track) {
  PlayablesHelper::KTV_SetAnimation(*skeletonAnimation_, track, shakeAnimationName_, true);
}
void Spike01Controller::PlayAttack(int track) {
  PlayablesHelper::KTV_SetAnimation(*skeletonAnimation_, track, attackAnimationName_, false);
}
void Spike01Controller::PlayHide(int track) {
  // Sets the mask picture for the way down, since OnAttackComplete changed the same slot once the
  // spike was up.
  skeletonAnimation_->setPicture(maskSlotName_, maskAttachmentName_);
  PlayablesHelper::KTV_SetAnimation(*skeletonAnimation_, track, hideAnimationName_, false);
}
void Spike01Controller::PlayBlow(int track) {
  PlayablesHelper::KTV_SetAnimation(*skeletonAnimation_, track, blowAnimationName_, false);
}
void Spike01Controller::CancelTrack(int track) { PlayablesHelper::KTV_CancelTrack(*skeletonAnimation_, track); }

void Spike01Controller::OnAnimationStart(engine::TrackEntry& entry) {
  if (entry.name() == attackAnimationName_) {
    audioController_->PlaySoundGroupAndForget(showSound_, &object(), false);
  } else if (entry.name() == hideAnimationName_) {
    // Set by the start event, so it holds for every caller of PlayHide. StartAttack clears it for
    // the next rise.
    isHiding_ = true;
  }
}

void Spike01Controller::OnAnimationComplete(engine::TrackEntry& entry) {
  if (entry.name() == attackAnimationName_) {
    OnAttackComplete();
  } else if (entry.name() == hideAnimationName_) {
    // Without autoDespawn_ the spike stays in the scene and can be sent up again by another
    // Attack.
    autoDespawn_ ? Discard() : DiscardWithoutDespawn();
  }
}

void Spike01Controller::OnAttackComplete() {
  skeletonAnimation_->setPicture(maskSlotName_, "");
  // Reads the flag and ends the harmful part in one step. It is still true only if
  // DoDamageOnPlayer didn't clear it during this rise.
  const bool hitNoOne = std::exchange(canHitPlayer_, false);
  spawnedEnemiesInfo_->DeregisterEnemyWeapon(*this);
  // Leaving here also keeps the hide that OnWeaponDestroyed planned, which ReleaseAttackSequence
  // below would kill.
  if (!IsAlive()) return;  // it is broken and will sink
  if (hitNoOne) playerMovementBoundsInfo_->RegisterTransform(object(), blockingDistance_);
  ReleaseAttackSequence();
  // With the default idleDuration_ of 0.9 the shake ends at 0.1 seconds and the hide starts at
  // 1.0. autoDespawn_ is read only then; without it the spike stands until ForceHide or a new
  // Attack.
  engine::Sequence stands = engine::sequence();
  stands.interval(SHAKE_DURATION).call([this] { CancelTrack(2); });
  stands.interval(idleDuration_).call([this] {
    if (autoDespawn_) PlayHide(0);
  });
  attackTween_ = stands.owner(*this);
}

void Spike01Controller::OnEnterCollisionWithPlayer(Collider& collision) {
  if (canHitPlayer_) HittableByPlayerWeaponController::OnEnterCollisionWithPlayer(collision);
}

void Spike01Controller::DoDamageOnPlayer(Collider& collision) {
  const auto* part = collision.object().get<IByZombieHittable>();
  // Contact with another part of the body leaves canHitPlayer_ set, so the upper body can still be
  // hurt in the same rise.
  if (!part || part->InteractableType() != KTV::InteractableType::PlayerUpperBody) return;
  // Cleared before the damage is dealt, so a further contact can't hurt twice, and
  // OnAttackComplete knows that the spike hit someone.
  canHitPlayer_ = false;
  HittableByPlayerWeaponController::DoDamageOnPlayer(collision);
}

void Spike01Controller::OnHitByPlayer(IPlayerDamageSource& damageSource, bool isDamagePerSecond) {
  // Comes first because this hit may be the one that breaks the spike, and the check below has to
  // see the result.
  HittableByPlayerWeaponController::OnHitByPlayer(damageSource, isDamagePerSecond);
  if (!IsAlive() || damageSource.GetDamage(&object()) <= 0) return;  // once broken, it shows that
  // Steady damage comes again and again and would keep the clip at its first frames. A single hit
  // does restart it.
  if (isDamagePerSecond && skeletonAnimation_->tracks().current(HIT_TRACK)) return;
  PlayablesHelper::KTV_SetAnimationThenEmpty(*skeletonAnimation_, HIT_TRACK, hitAnimationName_, false, HIT_MIX);
}

void Spike01Controller::OnWeaponDestroyed() {
  StopTelegraphingAttack();
  ReleaseAttackSequence();
  ActivateCollider(false);
  if (blowPrefab_) {
    PoolManager::Spawn(*blowPrefab_, (blowPrefabPosition_ ? *blowPrefabPosition_ : object()).worldPosition());
  }
  // Takes the track of the hit clip, so it replaces a running hit reaction and leaves track 0 free
  // for the hide.
  PlayBlow(HIT_TRACK);
  // A hide under way already ends in a discard. Otherwise the broken spike sinks after
  // SPIKE_HIDE_AFTER_BLOW.
  if (isHiding_) return;
  attackTween_ = engine::callAfter(SPIKE_HIDE_AFTER_BLOW, [this] { PlayHide(0); }).owner(*this);
}

void Spike01Controller::DiscardWithoutDespawn() {
  // A spike that stays in the scene would otherwise go on barring the way after it sank.
  playerMovementBoundsInfo_->DeregisterTransform(object());
  HittableByPlayerWeaponController::DiscardWithoutDespawn();
}

}  // namespace KTV
