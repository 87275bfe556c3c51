/*
 * Declares a lamp that reacts to the player's shots and explosions through two separate
 * interfaces. It takes no damage and plays no effects: a hit does nothing but push its body.
 */
#pragma once

#include "engine/core/Component.h"
#include "engine/core/Only.h"
#include "game/framework/Types.h"
#include "game/levels/IInteractable.h"

namespace engine {
class Body;
}

namespace KTV {

class BulletBase;
class InteractablesInfo;

// A lamp on a chain: shots and explosions set it swinging.
class PhysicsLight : public engine::Component, public IByPlayerShootable, public IByPlayerExplodable {
 public:
  using Vec2 = engine::Vec2;
  // The larger x share turns most hits into a sideways swing rather than a lift.
  static constexpr float FORCE_MULTIPLIER[] = {30, 10};  // along x and y

  KTV::InteractableType InteractableType() const override { return KTV::InteractableType::PhysicsLight; }
  engine::Object& OwnerObject() const override { return object(); }
  bool IsArmored() const override { return true; }
  bool IsAlive() const override { return false; }
  // Penetrable although armored; the two answers are independent of each other.
  bool IsPenetrable() const override { return true; }
  bool IgnoreIsPenetrable() const override { return true; }
  bool OnBulletHit(Bullet& bullet, Vec2 hitPosition, Vec2 hitDirection) override;
  // Measured from the component's own object, not from lightRigidbody_, which may sit on a child
  // and swing away from it.
  Vec2 GetExplodeDirectionReferencePoint() const override { return object().worldPosition().xy(); }
  void OnExplosion(ExplosionBase& explosion, Vec2 hitPosition, Vec2 hitDirection, DamageType damageType) override;

  void onEnable() override;
  void onDisable() override;

 private:
  friend void describe(engine::Type<PhysicsLight>& type);
  // Takes the base class, so bullets and explosions share one formula.
  void push(const BulletBase& source, Vec2 hitPosition, Vec2 direction);
  engine::Body* lightRigidbody_ = nullptr;
  // Serves as the key for both registrations, so it must stay the same while the component is
  // enabled.
  engine::Collider* bodyCollider_ = nullptr;
  engine::Only<KTV::InteractablesInfo> interactablesInfo_;
};

}  // namespace KTV
