#pragma once

#include "game/levels/IInteractable.h"
#include "game/levels/IVFXReactionActor.h"

namespace KTV {

class DamageSourceVFXReactions;

// Can be hit by whatever the player has, and shows it with the reactions below its object. What else happens is up to
// those that derive from it.
class ReactingTarget : public IVFXReactionActor,
                       public IByPlayerShootable,
                       public IByPlayerChainHittable,
                       public IByPlayerHittable,
                       public IByPlayerExplodable {
 public:
  using Vec2 = engine::Vec2;

  engine::Object& OwnerObject() const override { return Transform(); }
  bool OnBulletHit(Bullet& bullet, Vec2 hitPosition, Vec2 hitDirection) override;
  void OnMeleeHit(MeleeHitDetectorPerHit& detector, Vec2 hitPosition) override;
  void OnChainHitStarted(MeleeHitDetectorPerSecond& detector, Vec2 hitPosition, DamageType damageType) override;
  void OnChainHitEnded(MeleeHitDetectorPerSecond& detector, DamageType damageType) override;
  void OnChainHitUpdate(MeleeHitDetectorPerSecond& detector, Vec2 hitPosition, engine::Quat hitRotation,
                        DamageType damageType) override;
  Vec2 GetExplodeDirectionReferencePoint() const override { return Transform().worldPosition().xy(); }
  void OnExplosion(ExplosionBase& explosion, Vec2 hitPosition, Vec2 hitDirection, DamageType damageType) override;

 protected:
  void disposeEffects();  // when it leaves the level

  DamageSourceVFXReactions* damageVFXReactions_ = nullptr;  // may be none
};

}  // namespace KTV
