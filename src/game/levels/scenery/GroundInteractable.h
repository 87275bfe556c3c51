#pragma once

#include "engine/core/Component.h"
#include "engine/core/Only.h"
#include "game/framework/Types.h"
#include "game/levels/IInteractable.h"
#include "game/levels/IVFXReactionActor.h"

namespace KTV {

class DamageSourceVFXReactions;
class InteractablesInfo;

// The ground of a level: stops shots and throws up dust.
class GroundInteractable : public engine::Component,
                           public IVFXReactionActor,
                           public IByPlayerShootable,
                           public IByPlayerChainHittable {
 public:
  using Vec2 = engine::Vec2;
  void ForceOffsetGroundColliderX(float offsetX);

  engine::Object& Transform() const override { return object(); }
  void ExtractRandomPoint(VFXReactionPoint& point) const override;
  KTV::InteractableType InteractableType() const override { return KTV::InteractableType::Ground; }
  engine::Object& OwnerObject() const override { return object(); }
  bool IsArmored() const override { return true; }
  bool IsAlive() const override { return false; }
  bool IsPenetrable() const override { return false; }
  bool IgnoreIsPenetrable() const override { return false; }

  bool OnBulletHit(Bullet& bullet, Vec2 hitPosition, Vec2 hitDirection) override;
  void OnChainHitStarted(MeleeHitDetectorPerSecond& detector, Vec2 hitPosition, DamageType damageType) override;
  void OnChainHitEnded(MeleeHitDetectorPerSecond& detector, DamageType damageType) override;
  void OnChainHitUpdate(MeleeHitDetectorPerSecond& detector, Vec2 hitPosition, engine::Quat hitRotation,
                        DamageType damageType) override;

  void onEnable() override;
  void onDisable() override;

 private:
  friend void describe(engine::Type<GroundInteractable>& type);
  engine::Only<KTV::InteractablesInfo> interactablesInfo_;
  engine::Collider* groundCollider_ = nullptr;
  engine::Only<AudioController> audioController_;
  DamageSourceVFXReactions* damageVFXReactions_ = nullptr;
};

}  // namespace KTV
