#pragma once

#include "engine/core/Component.h"
#include "engine/core/Only.h"
#include "game/framework/Types.h"
#include "game/player/hits/ReactingTarget.h"

namespace engine {
class Body;
}

namespace KTV {

class BulletBase;
class EnvironmentHitIntervals;
class InteractablesInfo;
class MeleeHitDetector;

// A prop that is pushed about by whatever the player hits it with, and takes no harm. On weak devices it stands still
// and shots pass through it. Each attempt at a level finds it back in its place.
class EnvironmentInteractable : public engine::Component, public ReactingTarget {
 public:
  engine::Object& Transform() const override { return object(); }
  void ExtractRandomPoint(VFXReactionPoint& point) const override;
  KTV::InteractableType InteractableType() const override { return KTV::InteractableType::EnvironmentInteractable; }
  bool IsArmored() const override { return false; }
  bool IsAlive() const override { return true; }
  bool IsPenetrable() const override { return true; }
  bool IgnoreIsPenetrable() const override { return true; }

  bool OnBulletHit(Bullet& bullet, Vec2 hitPosition, Vec2 hitDirection) override;
  void OnMeleeHit(MeleeHitDetectorPerHit& detector, Vec2 hitPosition) override;
  void OnChainHitUpdate(MeleeHitDetectorPerSecond& detector, Vec2 hitPosition, engine::Quat hitRotation,
                        DamageType damageType) override;
  void OnExplosion(ExplosionBase& explosion, Vec2 hitPosition, Vec2 hitDirection, DamageType damageType) override;

  void onConfigure() override;
  void onCreate() override;
  void onEnable() override;
  void onDisable() override;
  void onDestroy() override;

 protected:
  friend void describe(engine::Type<EnvironmentInteractable>& type);
  virtual void OnGameInitialization();
  virtual void OnHit(Vec2 force, Vec2 hitPosition, float forceMultiplier);

  engine::Body* shootableRigidbody_ = nullptr;
  engine::Collider* shootableCollider_ = nullptr;
  bool standsStill_ = false;  // on this device

 private:
  void push(const BulletBase& source, Vec2 hitPosition, Vec2 direction);
  void push(const MeleeHitDetector& source, Vec2 hitPosition);

  engine::Only<KTV::InteractablesInfo> interactablesInfo_;
  engine::Only<EnvironmentHitIntervals> hitIntervals_;
  engine::Vec3 initialLocalPosition_;
  engine::Quat initialRotation_;
  double previousSpawnTime_ = -1;  // until then, what keeps hitting doesn't push again
};
void describe(engine::Type<EnvironmentInteractable>& type);

}  // namespace KTV
