#pragma once

#include <span>

#include "game/player/hits/ReactingTarget.h"

namespace KTV {

class InteractablesInfo;

// The side of traps and tanks that the player sets off by hitting them with whatever he has. Shots fly on through them.
class ShootableEquipment : public ReactingTarget {
 public:
  void ExtractRandomPoint(VFXReactionPoint& point) const override;
  KTV::InteractableType InteractableType() const override { return InteractableType::SupportEquipment; }
  bool IsArmored() const override { return true; }
  bool IsPenetrable() const override { return true; }
  bool IgnoreIsPenetrable() const override { return true; }
  bool OnBulletHit(Bullet& bullet, Vec2 hitPosition, Vec2 hitDirection) override;
  void OnChainHitStarted(MeleeHitDetectorPerSecond& detector, Vec2 hitPosition, DamageType damageType) override;
  void OnMeleeHit(MeleeHitDetectorPerHit& detector, Vec2 hitPosition) override;
  void OnExplosion(ExplosionBase& explosion, Vec2 hitPosition, Vec2 hitDirection, DamageType damageType) override;

 protected:
  virtual void OnHit(engine::Vec3 hitPosition) = 0;  // also again, when it was set off already
  virtual std::span<engine::Collider* const> colliders() const = 0;
  void enter(InteractablesInfo& interactables);  // among what can be hit, while it is switched on
  void leave(InteractablesInfo& interactables);
};

}  // namespace KTV
