#include "game/levels/EnemyBodyPart.h"

#include <algorithm>

#include "base/Random.h"
#include "engine/core/Type.h"
#include "engine/physics/Collider.h"
#include "engine/skeleton/Skeleton.h"
#include "game/enemies/EnemyController.h"
#include "game/enemies/health/EnemyDamageControl.h"
#include "game/enemies/looks/WeakSpot.h"
#include "game/levels/InteractablesInfo.h"
#include "game/levels/SceneEnvironment.h"

namespace KTV {

void describe(engine::Type<EnemyBodyPart>& type) {
  using T = EnemyBodyPart;
  type.field("skeletonAnimation", &T::skeletonAnimation_).fromParents();
  type.field("interactableType", &T::interactableType_);
  type.field("bodyPartColliders", &T::bodyPartColliders_).fromChildren();
  type.field("enemyController", &T::enemyController_).fromParents();
  type.field("weakSpot", &T::weakSpot_).fromChildren();
}
static engine::Registered<EnemyBodyPart> registered;

void EnemyBodyPart::onConfigure() {
  for (engine::Collider* collider : bodyPartColliders_) collider->setHearer(&object());
}

engine::Object& EnemyBodyPart::OwnerObject() const { return enemyController_->object(); }
bool EnemyBodyPart::IsArmored() const { return enemyController_->IsArmored(interactableType_); }
bool EnemyBodyPart::IsAlive() const { return enemyController_->IsAlive(); }
bool EnemyBodyPart::IsPenetrable() const { return enemyController_->IsPenetrable(); }

bool EnemyBodyPart::OnBulletHit(Bullet& bullet, Vec2 hitPosition, Vec2 hitDirection) {
  return enemyController_->OnBulletHit(*this, bullet, hitPosition, hitDirection);
}
void EnemyBodyPart::OnMeleeHit(MeleeHitDetectorPerHit& detector, Vec2 hitPosition) {
  enemyController_->OnMeleeHit(*this, detector, hitPosition);
}
void EnemyBodyPart::OnChainHitStarted(MeleeHitDetectorPerSecond& detector, Vec2 hitPosition, DamageType damageType) {
  enemyController_->OnChainHitStarted(*this, detector, hitPosition, damageType);
}
void EnemyBodyPart::OnChainHitEnded(MeleeHitDetectorPerSecond& detector, DamageType damageType) {
  enemyController_->OnChainHitEnded(*this, detector, damageType);
}
void EnemyBodyPart::OnChainHitUpdate(MeleeHitDetectorPerSecond& detector, Vec2 hitPosition, engine::Quat hitRotation,
                                     DamageType damageType) {
  enemyController_->OnChainHitUpdated(*this, detector, hitPosition, hitRotation, damageType);
}
EnemyBodyPart::Vec2 EnemyBodyPart::GetExplodeDirectionReferencePoint() const {
  return enemyController_->GetExplodeDirectionReferencePoint();
}
void EnemyBodyPart::OnExplosion(ExplosionBase& explosion, Vec2 hitPosition, Vec2 hitDirection, DamageType damageType) {
  enemyController_->OnExplosion(*this, explosion, hitPosition, hitDirection, damageType);
}

void EnemyBodyPart::onTriggerEnter(engine::Collider& other) {
  enemyController_->OnBodyPartTriggerEnter2D(*bodyPartColliders_.front(), other);
}
void EnemyBodyPart::onTriggerStay(engine::Collider& other) {
  enemyController_->OnBodyPartTriggerStay2D(*bodyPartColliders_.front(), other);
}
void EnemyBodyPart::onTriggerExit(engine::Collider& other) {
  enemyController_->OnBodyPartTriggerExit2D(*bodyPartColliders_.front(), other);
}

void EnemyBodyPart::ExtractRandomPoint(VFXReactionPoint& point) const {
  if (const auto hit = enemyController_->GetRaycastHitOnRandomBodyPart()) {
    point.Set(hit->point, &hit->collider->object());
  }
}

void EnemyBodyPart::OnSpawn() {
  if (weakSpot_) weakSpot_->OnSpawn();
  for (engine::Collider* collider : bodyPartColliders_) {
    interactablesInfo_->add(*collider, *this);
    collider->setEnabled(false);
  }
  canHaveActiveColliders_ = false;
}

void EnemyBodyPart::OnDespawn() {
  if (weakSpot_) weakSpot_->OnDespawn();
  for (const engine::Collider* collider : bodyPartColliders_) interactablesInfo_->remove(*collider);
  collidersActivationArray_.reset();
}

void EnemyBodyPart::CollidersActivation(bool activate) {
  for (engine::Collider* collider : bodyPartColliders_) TryActivateCollider(*collider, activate);
  collidersActivationArray_.reset();
  canHaveActiveColliders_ = activate;
  enemyController_->UpdateHasUsableColliders();
}

void EnemyBodyPart::SpecificCollidersActivation(const std::vector<bool>& activate) {
  for (size_t i = 0; i < bodyPartColliders_.size(); ++i) {
    TryActivateCollider(*bodyPartColliders_[i], i < activate.size() && activate[i]);
  }
  canHaveActiveColliders_ = std::find(activate.begin(), activate.end(), true) != activate.end();
  collidersActivationArray_.reset();
  if (canHaveActiveColliders_) collidersActivationArray_ = activate;
  enemyController_->UpdateHasUsableColliders();
}

void EnemyBodyPart::UpdateHiddenColliders() {
  if (!canHaveActiveColliders_) return;
  for (size_t i = 0; i < bodyPartColliders_.size(); ++i) {
    const auto& mask = collidersActivationArray_;
    TryActivateCollider(*bodyPartColliders_[i], !mask || (i < mask->size() && (*mask)[i]));
  }
}

void EnemyBodyPart::TryActivateCollider(engine::Collider& collider, bool activate) {
  const bool isClosed = weakSpot_ && &collider == weakSpot_->WeakSpotCollider() && !weakSpot_->IsActive();
  collider.setEnabled(activate && !isClosed && enemyController_->DamageControl().IsHealthy(interactableType_) &&
                      isInSight(collider));
}

bool EnemyBodyPart::isInSight(const engine::Collider& collider) const {
  const SceneEnvironment* scenery = sceneEnvironmentInfo_->SceneEnvironment();
  if (!scenery) return true;
  const float y = collider.object().worldPosition().y;
  float bottom = y - COLLIDER_ACTIVATION_OFFSET, top = y + COLLIDER_ACTIVATION_OFFSET;
  if (collider.isEnabled()) {
    bottom = collider.bounds().min().y;
    top = collider.bounds().max().y;
  }
  const float ceiling = scenery->HasCeiling() ? scenery->CeilingPosition() : scenery->CameraCeilingPosition();
  return top > scenery->GroundPosition() && (bottom < ceiling || !enemyController_->DisableCollidersBehindCeiling());
}

engine::Collider* EnemyBodyPart::GetRandomEnabledCollider() const {
  const size_t count = bodyPartColliders_.size();
  if (count == 0) return nullptr;
  const auto start = static_cast<size_t>(base::sharedRandom().range(0, static_cast<int>(count)));
  for (size_t i = 0; i < count; ++i) {
    engine::Collider* collider = bodyPartColliders_[(start + i) % count];
    const engine::Rect& bounds = collider->bounds();  // what an animation shrinks to nothing can't be hit
    if (collider->isEnabled() && std::min(bounds.width, bounds.height) > engine::Shape::LEAST_SIZE) return collider;
  }
  return nullptr;
}

bool EnemyBodyPart::HasEnabledShootableCollider() const {
  if (interactableType_ == KTV::InteractableType::EnemyPrimaryWeapon ||
      interactableType_ == KTV::InteractableType::EnemySecondaryWeapon) {
    return false;
  }
  return std::any_of(bodyPartColliders_.begin(), bodyPartColliders_.end(),
                     [](const engine::Collider* collider) { return collider->isEnabled(); });
}

}  // namespace KTV
