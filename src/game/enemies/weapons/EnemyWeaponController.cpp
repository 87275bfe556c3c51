#include "game/enemies/weapons/EnemyWeaponController.h"

#include <cmath>

#include "engine/core/Type.h"
#include "engine/physics/Body.h"
#include "engine/physics/Collider.h"
#include "game/enemies/EnemyAsset.h"
#include "game/enemies/EnemyController.h"
#include "game/enemies/looks/EnemyVisualComponent.h"
#include "game/enemies/weapons/EnemyWeaponDynamicBehaviour.h"
#include "game/framework/AudioController.h"
#include "game/framework/EventsController.h"
#include "game/framework/helpers/PlayablesHelper.h"
#include "game/framework/helpers/RandomUtils.h"
#include "game/framework/helpers/Utils.h"
#include "game/framework/pools/PoolManager.h"
#include "game/framework/pools/PoolableLoopedParticleSystem.h"
#include "game/levels/IInteractable.h"

namespace KTV {

void describe(engine::Type<EnemyWeaponController>& type) {
  using Weapon = EnemyWeaponController;
  type.field("enemyAsset", &Weapon::enemyAsset_).fromOwnObject().required();
  type.field("weaponRigidbody", &Weapon::weaponRigidbody_).fromOwnObject().required();
  type.field("weaponCollider", &Weapon::weaponCollider_).fromOwnObject();
  type.field("weaponRenderer", &Weapon::weaponRenderer_).fromChildren();
  type.field("skeletonAnimation", &Weapon::skeletonAnimation_).fromChildren();
  type.field("playerLayer", &Weapon::playerLayer_);
  type.field("groundLayer", &Weapon::groundLayer_);
  type.field("discardWeaponOnCollision", &Weapon::discardWeaponOnCollision_);
  type.field("deactivateWeaponColliderOnCollisionWithPlayer", &Weapon::deactivateWeaponColliderOnCollisionWithPlayer_);
  type.field("performScalingOperations", &Weapon::performScalingOperations_);
  type.field("initialScale", &Weapon::initialScale_);
  type.field("timeToNormalScale", &Weapon::timeToNormalScale_);
  type.field("despawnAfterDynamic", &Weapon::despawnAfterDynamic_);
  type.field("hitPlayerSound", &Weapon::hitPlayerSound_);
  type.field("hitGroundSound", &Weapon::hitGroundSound_);
  type.field("damagePerHit", &Weapon::damagePerHit_);
  type.field("dropSpin", &Weapon::dropSpin_);
}
static engine::Registered<EnemyWeaponController> registered;

constexpr float DROP_DURATION = 2;  // seconds that a dropped weapon stays
constexpr float TELEGRAPH_AT_Y = 0.1f;

EnemyController* EnemyWeaponController::Owner() const { return owner_.get(); }
EnemyController* EnemyWeaponController::Creator() const { return creator_.get(); }
KTV::EnemyAssetType EnemyWeaponController::EnemyAssetType() const { return enemyAsset_->EnemyAssetType(); }
float EnemyWeaponController::AttackPositionX() const { return object().worldPosition().x; }

void EnemyWeaponController::OnSpawn() {
  ReleaseFromOwner();  // an enemy that was thrown in its last life may come back as nothing but an enemy
  selfBehaviour_ = EnemyWeaponBehaviour::Static;
  ActivateCollider(false);
  autoDespawn_ = true;
  if (performScalingOperations_) object().setScale(initialScale_);
}

void EnemyWeaponController::onEnable() {
  EventsController::OnGameInitialization.add(base::method<&EnemyWeaponController::OnGameInitialization>(this));
}
void EnemyWeaponController::onDisable() {
  EventsController::OnGameInitialization.remove(base::method<&EnemyWeaponController::OnGameInitialization>(this));
}

void EnemyWeaponController::OnGameInitialization() {
  if (autoDespawn_ && !Owner()) Discard();
}

void EnemyWeaponController::Initialize(EnemyController* owner, EnemyController* creator, EnemyWeaponBehaviour behaviour,
                                       const std::string& attachForBoneName, IEnemyKillListener* despawnListener) {
  Initialize(owner, creator, behaviour, attachForBoneName, true, despawnListener);
}

void EnemyWeaponController::Initialize(EnemyController* owner, EnemyController* creator, EnemyWeaponBehaviour behaviour,
                                       const std::string& attachForBoneName, bool autoDespawn,
                                       IEnemyKillListener* despawnListener) {
  weaponRigidbody_->setKind(engine::Body::Kind::Moved);
  owner_ = owner;
  creator_ = creator;
  selfBehaviour_ = behaviour;
  autoDespawn_ = autoDespawn;
  despawnListener_ = despawnListener;
  SetIsAlive(true);
  if (!owner) return;
  if (weaponRenderer_) weaponRenderer_->setSortingLayer(owner->SkeletonAnimation()->sortingLayer());
  ApplyWeaponRendererSortingOrder(owner->PathSortingOrder());
  if (behaviour != EnemyWeaponBehaviour::Attached) return;
  boneToFollow_ = owner->SkeletonAnimation()->bone(attachForBoneName);
  FollowBone();
}

void EnemyWeaponController::ApplyWeaponRendererSortingLayer(const std::string& layerName) {
  if (weaponRenderer_) weaponRenderer_->setSortingLayer(layerName);
}
void EnemyWeaponController::ApplyWeaponRendererSortingOrder(int pathSortingOrder) {
  if (weaponRenderer_) weaponRenderer_->setOrder(pathSortingOrder + EnemyController::SORT_ORDER_INCREMENT_WEAPON);
}

void EnemyWeaponController::ActivateCollider(bool activate) {
  if (weaponCollider_) weaponCollider_->setEnabled(activate);
  if (externalCollider_) externalCollider_->setEnabled(activate);
}

void EnemyWeaponController::onLateFrame() {
  if (selfBehaviour_ == EnemyWeaponBehaviour::Attached) FollowBone();
  if (selfBehaviour_ != EnemyWeaponBehaviour::Dynamic || !dynamicBehaviour_) return;
  if (!dynamicBehaviour_->OnUpdate(*this)) releaseDynamicBehaviour();
}

void EnemyWeaponController::FollowBone() {
  if (!boneToFollow_) return;
  object().setWorldPosition(SkeletonExtensions::KTV_GetBonePosition(boneToFollow_));
  object().setWorldRotation(SkeletonExtensions::KTV_GetBoneRotation(boneToFollow_));
  if (!FollowOwnerFlip() || !Owner()) return;
  const Vec3 scale = object().scale();
  const bool facesRight = Owner()->VisualComponent()->GetForwardVector().x > 0;
  object().setScale({scale.x, facesRight ? -std::abs(scale.y) : std::abs(scale.y), scale.z});
}

void EnemyWeaponController::ReleaseFromOwner() {
  owner_ = nullptr;
  boneToFollow_ = {};
}

void EnemyWeaponController::releaseDynamicBehaviour() {
  if (EnemyWeaponDynamicBehaviour* behaviour = std::exchange(dynamicBehaviour_, nullptr)) behaviour->Release(*this);
}

void EnemyWeaponController::ToDynamic(EnemyWeaponDynamicBehaviour* dynamicBehaviour) {
  if (selfBehaviour_ == EnemyWeaponBehaviour::Attached) FollowBone();  // where the hand is now, not a frame ago
  dynamicBehaviour_ = dynamicBehaviour;
  selfBehaviour_ = EnemyWeaponBehaviour::Dynamic;
  if (dynamicBehaviour) dynamicBehaviour->Initialize(*this);
  ReleaseFromOwner();
  scaleTweener_.kill();  // a boss's volley is released twice: upwards and, later, down
  despawnTween_.kill();
  if (performScalingOperations_ && initialScale_ != 1) {
    scaleTweener_ = engine::tweenScale(object(), GetTargetScaleWhenDynamic(), timeToNormalScale_).owner(*this);
  }
  if (despawnAfterDynamic_ > 0) {
    despawnTween_ = engine::callAfter(despawnAfterDynamic_, [this] { Discard(); }).owner(*this);
  }
}

void EnemyWeaponController::Drop(EnemyWeaponType type) {
  ActivateCollider(false);
  selfBehaviour_ = EnemyWeaponBehaviour::Dynamic;
  weaponRigidbody_->setKind(engine::Body::Kind::Dynamic);
  weaponRigidbody_->setGravityScale(1);  // thrown in its last life, it flew without
  weaponRigidbody_->twist(RandomUtils::GetBoolRandomValue() ? dropSpin_ : -dropSpin_);
  engine::callAfter(DROP_DURATION, [this, type] { OnDropComplete(type); }).owner(*this);
}

void EnemyWeaponController::OnDropComplete(EnemyWeaponType type) {
  if (Owner()) Owner()->OnWeaponDropComplete(type, *this);
  Discard();
}

void EnemyWeaponController::TelegraphAttack(const PoolableLoopedParticleSystem& particle) {
  TelegraphAttack(particle, {object().worldPosition().x, TELEGRAPH_AT_Y, 0});
}
void EnemyWeaponController::TelegraphAttack(const PoolableLoopedParticleSystem& particle, Vec3 position) {
  telegraphAttack_ = &PoolManager::Spawn(particle, position);
}
void EnemyWeaponController::StopTelegraphingAttack() {
  if (telegraphAttack_) telegraphAttack_->StopAndDespawn(false);
  telegraphAttack_ = {};
}

void EnemyWeaponController::DiscardWithoutDespawn() {
  ReleaseFromOwner();
  ActivateCollider(false);
  releaseDynamicBehaviour();
  weaponRigidbody_->setKind(engine::Body::Kind::Moved);
}

void EnemyWeaponController::Discard() {
  DiscardWithoutDespawn();
  PoolManager::Despawn(object());
}

void EnemyWeaponController::DeactivateEnemyWeapon() {
  DiscardWithoutDespawn();
  setEnabled(false);
}

void EnemyWeaponController::OnDespawn() {
  releaseDynamicBehaviour();
  StopTelegraphingAttack();
  scaleTweener_.kill();
  despawnTween_.kill();
  creator_ = nullptr;
  enemyAsset_->Release();
  if (despawnListener_) {
    std::exchange(despawnListener_, {})->OnEnemyKilled(*enemyAsset_, EnemySpawnSource::AnotherEnemy);
  }
  SetIsAlive(false);
}

// Whom the trigger touched: the weapon minds nobody but these two.
bool EnemyWeaponController::isOn(const engine::LayerMask& layer, const Collider& collision) {
  return collision.object().layer() == Utils::ExtractSingleLayerId(layer);
}

void EnemyWeaponController::onTriggerEnter(Collider& other) {
  if (Owner()) {
    Owner()->OnWeaponTriggerEnter2D(*weaponCollider_, other, *this);
  } else if (isOn(playerLayer_, other)) {
    OnEnterCollisionWithPlayer(other);
  } else if (isOn(groundLayer_, other)) {
    OnEnterCollisionWithGround(other);
  }
}

void EnemyWeaponController::onTriggerStay(Collider& other) {
  if (Owner()) {
    Owner()->OnWeaponTriggerStay2D(*weaponCollider_, other, *this);
  } else if (isOn(playerLayer_, other)) {
    OnStayCollisionWithPlayer(other);
  } else if (isOn(groundLayer_, other)) {
    OnStayCollisionWithGround(other);
  }
}

void EnemyWeaponController::onTriggerExit(Collider& other) {
  if (Owner()) {
    Owner()->OnWeaponTriggerExit2D(*weaponCollider_, other, *this);
  } else if (isOn(playerLayer_, other)) {
    OnExitCollisionWithPlayer(other);
  } else if (isOn(groundLayer_, other)) {
    OnExitCollisionWithGround(other);
  }
}

void EnemyWeaponController::OnEnterCollisionWithPlayer(Collider& collision) {
  DoDamageOnPlayer(collision);
  if (deactivateWeaponColliderOnCollisionWithPlayer_) ActivateCollider(false);
  if (discardWeaponOnCollision_) Discard();
}

void EnemyWeaponController::OnEnterCollisionWithGround(Collider&) {
  audioController_->PlaySoundGroupAndForget(hitGroundSound_, &object(), false);
  if (discardWeaponOnCollision_) Discard();
}

void EnemyWeaponController::DoDamageOnPlayer(Collider& collision) {
  audioController_->PlaySoundGroupAndForget(hitPlayerSound_, &object(), false);
  auto* target = collision.object().get<IByZombieHittable>();
  if (!target) return;
  const Vec2 hitPosition = collision.closestPoint(*weaponCollider_);
  const Vec2 way = (collision.object().worldPosition() - weaponCollider_->object().worldPosition()).xy();
  KTV::EnemyAsset* attacker = Creator() ? Creator()->EnemyAsset() : nullptr;
  target->OnHit(attacker ? *attacker : *enemyAsset_, enemyAsset_->OnHitPlayerTrackId(), GetDamageToPlayer(),
                hitPosition, object().worldPosition().xy(), GetWeaponDamageType(), way.normalized());
  // An enemy that was thrown may bite meanwhile, on the same track.
  if (!enemyAsset_->AttachedEnemyController()) enemyAsset_->ReleaseOnHitTrackId();
}

}  // namespace KTV
