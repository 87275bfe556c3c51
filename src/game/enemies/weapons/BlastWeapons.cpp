#include "game/enemies/weapons/BlastWeapons.h"

#include "engine/core/Type.h"
#include "engine/physics/Collider.h"
#include "engine/render/Drawable.h"
#include "game/enemies/EnemyAsset.h"
#include "game/enemies/EnemyController.h"
#include "game/enemies/minds/EnemyState.h"
#include "game/framework/TimeController.h"
#include "game/framework/helpers/PlayablesHelper.h"
#include "game/framework/helpers/Utils.h"
#include "game/framework/pools/PoolManager.h"
#include "game/framework/pools/PoolableBurstParticleSystem.h"
#include "game/framework/pools/PoolableLoopedParticleSystem.h"
#include "game/levels/IInteractable.h"
#include "game/player/shots/AreaEffectBase.h"

namespace KTV {

void describe(engine::Type<SimpleBlastWeaponController>& type) {
  type.base<EnemyWeaponController>();
  type.field("blastParticlePfb", &SimpleBlastWeaponController::blastParticlePfb_);
}
static engine::Registered<SimpleBlastWeaponController> registeredSimpleBlast;

void describe(engine::Type<EnemyPoisonWeaponController>& type) {
  type.base<EnemyWeaponController>();
  type.field("isBlockingMovement", &EnemyPoisonWeaponController::isBlockingMovement_);
}
static engine::Registered<EnemyPoisonWeaponController> registeredPoison;

void describe(engine::Type<FistBlastWeaponController>& type) {
  type.base<EnemyPoisonWeaponController>();
  type.field("blastParticlePfb", &FistBlastWeaponController::blastParticlePfb_);
}
static engine::Registered<FistBlastWeaponController> registeredFistBlast;

void describe(engine::Type<GasWeaponController>& type) {
  type.base<EnemyWeaponController>();
  type.field("gasParticlePfb", &GasWeaponController::gasParticlePfb_);
}
static engine::Registered<GasWeaponController> registeredGas;

void describe(engine::Type<WRM01_StrikeWeaponController>& type) {
  type.base<EnemyWeaponController>();
  type.field("strikeParticlePfb", &WRM01_StrikeWeaponController::strikeParticlePfb_);
  type.field("explosionParticlePfb", &WRM01_StrikeWeaponController::explosionParticlePfb_);
}
static engine::Registered<WRM01_StrikeWeaponController> registeredWormStrike;

void describe(engine::Type<EnemyAsWeaponController>& type) {
  type.base<EnemyWeaponController>();
  type.field("enemyController", &EnemyAsWeaponController::enemyController_).fromOwnObject().required();
  type.field("externalGroundLayerId", &EnemyAsWeaponController::externalGroundLayerId_);
  type.field("blowPrefab", &EnemyAsWeaponController::blowPrefab_);
  type.field("onHitGroundState", &EnemyAsWeaponController::onHitGroundState_).required();
}
static engine::Registered<EnemyAsWeaponController> registeredEnemyAsWeapon;

constexpr float BLAST_DURATION = 0.1f, FIST_BLAST_DURATION = 2;  // seconds

void SimpleBlastWeaponController::OnSpawn() {
  EnemyWeaponController::OnSpawn();
  canHitPlayer_ = false;
}

void SimpleBlastWeaponController::ToDynamic(EnemyWeaponDynamicBehaviour* dynamicBehaviour) {
  EnemyWeaponController::ToDynamic(dynamicBehaviour);
  canHitPlayer_ = true;
  if (blastParticlePfb_) {
    PoolManager::Spawn(*blastParticlePfb_, object().worldPosition(), {}, [](engine::Object& instance) {
      if (auto* area = instance.get<AreaEffectBase>()) area->Initialize(TimeController::GameTime());
    });
  }
  engine::callAfter(BLAST_DURATION, [this] { Discard(); }).owner(*this);
}

void SimpleBlastWeaponController::OnEnterCollisionWithPlayer(Collider& collision) {
  if (canHitPlayer_) EnemyWeaponController::OnEnterCollisionWithPlayer(collision);
}

void SimpleBlastWeaponController::DoDamageOnPlayer(Collider& collision) {
  canHitPlayer_ = false;
  EnemyWeaponController::DoDamageOnPlayer(collision);
}

void EnemyPoisonWeaponController::OnEnterCollisionWithPlayer(Collider& collision) {
  auto* poisonable = collision.object().get<IByZombiePoisonable>();
  if (collisionCollider_ || !poisonable) return;
  collisionCollider_ = &collision;
  poisonable_ = poisonable;
  poisonable->OnPoisonStarted(enemyAsset_->OnHitPlayerTrackId(), object().worldPosition().xy(), isBlockingMovement_);
}

void EnemyPoisonWeaponController::OnStayCollisionWithPlayer(Collider& collision) {
  if (collisionCollider_ != &collision || !poisonable_) return;
  KTV::EnemyAsset& attacker = Creator() ? *Creator()->EnemyAsset() : *enemyAsset_;
  poisonable_->OnPoisonUpdate(attacker, object().worldPosition().xy(), damagePerHit_ * TimeController::DeltaTime(),
                              GetWeaponDamageType());
}

void EnemyPoisonWeaponController::OnExitCollisionWithPlayer(Collider& collision) {
  if (collisionCollider_ == &collision) StopPosoning();
}

void EnemyPoisonWeaponController::StopPosoning() {
  if (poisonable_) {
    poisonable_->OnPoisonEnded(enemyAsset_->OnHitPlayerTrackId(), isBlockingMovement_);
    enemyAsset_->ReleaseOnHitTrackId();
  }
  collisionCollider_ = nullptr;
  poisonable_ = nullptr;
}

void EnemyPoisonWeaponController::DiscardWithoutDespawn() {
  EnemyWeaponController::DiscardWithoutDespawn();
  StopPosoning();
}

void EnemyPoisonWeaponController::OnDespawn() {
  StopPosoning();  // it may go without having been discarded
  EnemyWeaponController::OnDespawn();
}

void FistBlastWeaponController::ToDynamic(EnemyWeaponDynamicBehaviour* dynamicBehaviour) {
  EnemyPoisonWeaponController::ToDynamic(dynamicBehaviour);
  if (blastParticlePfb_) blastParticles_ = &PoolManager::Spawn(*blastParticlePfb_, object().worldPosition());
  engine::callAfter(FIST_BLAST_DURATION, [this] { Discard(); }).owner(*this);
}

void FistBlastWeaponController::DiscardWithoutDespawn() {
  if (blastParticles_) blastParticles_->StopAndDespawn(false);
  blastParticles_ = {};
  EnemyPoisonWeaponController::DiscardWithoutDespawn();
}

void CarriedEffect::Show(const PoolableLoopedParticleSystem* original, engine::Object& carrier) {
  if (!original || effect_) return;
  effect_ = &PoolManager::Spawn(*original, &carrier);
}

void CarriedEffect::SetOrder(int order) {
  if (!effect_) return;
  for (engine::Drawable* drawable : effect_->object().allInChildren<engine::Drawable>()) drawable->setOrder(order);
}

void CarriedEffect::Remove() {
  if (effect_) {
    effect_->object().setParent(nullptr);
    effect_->StopAndDespawn(false);
  }
  effect_ = {};
}

void GasWeaponController::FollowBone() {
  EnemyWeaponController::FollowBone();
  object().setWorldRotation({});
}

void GasWeaponController::ToDynamic(EnemyWeaponDynamicBehaviour* dynamicBehaviour) {
  const int order = Owner() ? Owner()->PathSortingOrder() : -1;
  const bool hasOwner = Owner() != nullptr;
  EnemyWeaponController::ToDynamic(dynamicBehaviour);
  gasParticle_.Show(gasParticlePfb_, object());
  if (hasOwner) gasParticle_.SetOrder(order + EnemyController::SORT_ORDER_INCREMENT_WEAPON);
  spawnedEnemiesInfo_->RegisterAttackingEnemy(*enemyAsset_, true);
}

float GasWeaponController::GetDamageToPlayer() const { return damagePerHit_ * TimeController::DeltaTime(); }

void GasWeaponController::Obscure(bool obscure) {
  obscure ? gasParticle_.Remove() : gasParticle_.Show(gasParticlePfb_, object());
}

void GasWeaponController::OnDespawn() {
  gasParticle_.Remove();
  spawnedEnemiesInfo_->DeregisterAttackingEnemy(*enemyAsset_);
  EnemyWeaponController::OnDespawn();
}

void WRM01_StrikeWeaponController::Initialize(EnemyController* owner, EnemyController* creator,
                                              EnemyWeaponBehaviour behaviour, const std::string& attachForBoneName,
                                              bool autoDespawn, IEnemyKillListener* despawnListener) {
  EnemyWeaponController::Initialize(owner, creator, behaviour, attachForBoneName, autoDespawn, despawnListener);
  strikeParticle_.Show(strikeParticlePfb_, object());
  if (owner) strikeParticle_.SetOrder(owner->PathSortingOrder() + EnemyController::SORT_ORDER_INCREMENT_WEAPON);
}

void WRM01_StrikeWeaponController::FollowBone() {
  EnemyWeaponController::FollowBone();
  object().setWorldRotation({});
}

void WRM01_StrikeWeaponController::ToDynamic(EnemyWeaponDynamicBehaviour* dynamicBehaviour) {
  EnemyWeaponController::ToDynamic(dynamicBehaviour);
  spawnedEnemiesInfo_->RegisterEnemyWeapon(*this);
}

void WRM01_StrikeWeaponController::OnDespawn() {
  strikeParticle_.Remove();
  spawnedEnemiesInfo_->DeregisterEnemyWeapon(*this);
  EnemyWeaponController::OnDespawn();
}

void WRM01_StrikeWeaponController::Obscure(bool obscure) {
  obscure ? strikeParticle_.Remove() : strikeParticle_.Show(strikeParticlePfb_, object());
}

void WRM01_StrikeWeaponController::explode() {
  if (explosionParticlePfb_) PoolManager::Spawn(*explosionParticlePfb_, object().worldPosition());
}

void WRM01_StrikeWeaponController::OnEnterCollisionWithPlayer(Collider& collision) {
  explode();
  EnemyWeaponController::OnEnterCollisionWithPlayer(collision);
}

void WRM01_StrikeWeaponController::OnEnterCollisionWithGround(Collider& collision) {
  explode();
  EnemyWeaponController::OnEnterCollisionWithGround(collision);
}

void EnemyAsWeaponController::Initialize(EnemyController* owner, EnemyController* creator,
                                         EnemyWeaponBehaviour behaviour, const std::string& attachForBoneName,
                                         IEnemyKillListener* killListener) {
  EnemyWeaponController::Initialize(owner, creator, behaviour, attachForBoneName, true, killListener);
  IEnemyKillListener* wave = owner ? owner->WaveKillListener() : nullptr;
  enemyController_->Initialize(wave, EnemySpawnSource::AnotherEnemy, owner ? owner->VisualDatabase() : nullptr,
                               WeakSpotPosition::Default);
  if (wave) wave->OnAdditionalEnemiesSpawned(1);
  if (owner && owner->Master()) owner->Master()->AddEnemyKilledListener(*enemyController_);
  targetScaleCoef_ = object().scale().x;
  if (initialScale_ != 1) object().setScale(initialScale_);
}

void EnemyAsWeaponController::OnExternalLayerCollision(int extLayer, Collider& collision) {
  if (extLayer == Utils::ExtractSingleLayerId(externalGroundLayerId_)) OnEnterCollisionWithGround(collision);
}

void EnemyAsWeaponController::OnEnterCollisionWithGround(Collider& collision) {
  EnemyWeaponController::OnEnterCollisionWithGround(collision);
  if (!object().isActive()) return;  // it was discarded
  enemyController_->TransitionToState(*onHitGroundState_);
  if (blowPrefab_) PoolManager::Spawn(*blowPrefab_, object().worldPosition());
  DeactivateEnemyWeapon();
}

}  // namespace KTV
