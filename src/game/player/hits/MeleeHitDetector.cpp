/*
 * Gives the melee detectors their common ground: moving and despawning the object, and reading
 * damage and weapon id from an optional card upgrade. Derived classes decide what starting and
 * stopping a blow means and how damage is shared; the weak spot damage builds on their
 * GetDamage().
 */
#include "game/player/hits/MeleeHitDetector.h"

#include "engine/core/Type.h"
#include "engine/physics/Collider.h"
#include "game/framework/AudioController.h"
#include "game/framework/camera/CameraShakeConfig.h"
#include "game/framework/pools/PoolManager.h"
#include "game/levels/InteractablesInfo.h"
#include "game/player/CardUpgradeInfoBase.h"

namespace KTV {

void describe(engine::Type<MeleeHitDetector>& type) {
  using T = MeleeHitDetector;
  type.field("detectionCollider", &T::detectionCollider_).fromOwnObject().required();
  type.field("fleshMask", &T::fleshMask_);
  type.field("weakSpotDamageMultiplier", &T::weakSpotDamageMultiplier_);
  type.field("environmentForceAmount", &T::environmentForceAmount_);
  type.field("cardUpgradeInfo", &T::cardUpgradeInfo_);
  type.field("cameraShakeConfig", &T::cameraShakeConfig_);
  type.field("fleshHitSound", &T::fleshHitSound_);
}

// Its collider may lie on an object below it.
void MeleeHitDetector::onConfigure() { detectionCollider_->setHearer(&object()); }

void MeleeHitDetector::StopAndDespawn() {
  // Stopping may still deliver hits that are waiting, so it has to come before the object goes
  // back to the pool.
  StopAttacking();
  PoolManager::Despawn(object());
}

void MeleeHitDetector::UpdateTransform(Vec3 position, Quat rotation, Vec3 localScale) {
  object().setWorldPosition(position);
  object().setWorldRotation(rotation);
  object().setScale(localScale);
}

float MeleeHitDetector::GetWeakSpotDamage(const engine::Object* owner) const {
  // The multiplier applies to the share, not to the whole: 12 damage over 3 colliders is 4 each,
  // and a multiplier of 2 makes that 8.
  return GetDamage(owner) * weakSpotDamageMultiplier_;
}

const std::string& MeleeHitDetector::WeaponId() const {
  // The method returns a reference, so the string for a detector without a card has to outlive the
  // call.
  static const std::string none;
  return cardUpgradeInfo_ ? cardUpgradeInfo_->CardUpgradeId() : none;
}

float MeleeHitDetector::cardDamage() const {
  return cardUpgradeInfo_ ? cardUpgradeInfo_->GetProperty(CardPropertyType::Damage).Value() : 0;
}

MeleeHitDetector::Vec2 MeleeHitDetector::hitPositionOn(const engine::Collider& collider) const {
  return collider.closestPoint(*detectionCollider_);
}

}  // namespace KTV
