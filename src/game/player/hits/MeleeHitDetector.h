#pragma once

#include <string>

#include "engine/core/Component.h"
#include "engine/core/LayerMask.h"
#include "engine/core/Math.h"
#include "engine/core/Only.h"
#include "game/framework/Types.h"
#include "game/player/shots/IPlayerDamageSource.h"

namespace KTV {

class InteractablesInfo;

// A pooled trigger that a weapon, gear or trap puts where its blow lands. Whoever uses it spawns it, moves it with
// UpdateTransform() at once and in each frame, tells it when the blow starts and stops, and ends with StopAndDespawn().
class MeleeHitDetector : public engine::Component, public IPlayerDamageSource {
 public:
  using Vec2 = engine::Vec2;
  using Vec3 = engine::Vec3;
  using Quat = engine::Quat;

  virtual void StartAttacking() {}
  virtual void StopAttacking() {}
  virtual void StopAndDespawn();
  virtual void UpdateTransform(Vec3 position, Quat rotation, Vec3 localScale);
  DamageType GetDamageType() const override { return DamageType::Physical; }
  virtual float GetOriginalDamage() const = 0;  // before it is shared among what it touches of one target
  float GetWeakSpotDamage(const engine::Object* owner) const override;

  CardUpgradeInfoBase* CardUpgradeInfo() const { return cardUpgradeInfo_; }
  const std::string& WeaponId() const;
  float EnvironmentForceAmount() const { return environmentForceAmount_; }
  Vec2 Position() const { return object().worldPosition().xy(); }

  void onConfigure() override;

 protected:
  friend void describe(engine::Type<MeleeHitDetector>& type);
  float cardDamage() const;
  bool isFlesh(const engine::Object& owner) const { return fleshMask_.has(owner.layer()); }
  Vec2 hitPositionOn(const engine::Collider& collider) const;  // where the blow lands on it

  engine::Only<AudioController> audioController_;
  engine::Collider* detectionCollider_ = nullptr;
  engine::Only<KTV::InteractablesInfo> interactablesInfo_;
  engine::LayerMask fleshMask_;
  float weakSpotDamageMultiplier_ = 1;
  float environmentForceAmount_ = 1;
  CardUpgradeInfoBase* cardUpgradeInfo_ = nullptr;
  CameraShakeConfig* cameraShakeConfig_ = nullptr;
  std::string fleshHitSound_;
};
void describe(engine::Type<MeleeHitDetector>& type);

}  // namespace KTV
