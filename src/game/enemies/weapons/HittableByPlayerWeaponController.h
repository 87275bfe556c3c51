/*
 * Joins the pooled life of an enemy weapon with the hit callbacks of a target for the player. The
 * two meet in the current health, which a spawn fills, hits lower and IsAlive reads. Derived
 * weapons change the response to a hit in OnHitByPlayer and the end of the weapon in
 * OnWeaponDestroyed.
 */
#pragma once

#include "engine/core/Only.h"
#include "game/enemies/weapons/EnemyWeaponController.h"
#include "game/player/hits/ReactingTarget.h"

namespace KTV {

class IPlayerDamageSource;
class UIInstancePermanent;

// A weapon that the player can shoot, slash and blow up.
class HittableByPlayerWeaponController : public EnemyWeaponController, public ReactingTarget {
 public:
  using Vec2 = engine::Vec2;

  engine::Object& Transform() const override { return object(); }
  void ExtractRandomPoint(VFXReactionPoint& reactionPoint) const override;
  std::optional<engine::RayHit> GetRaycastHitOnRandomBodyPart() const override;

  engine::Object& OwnerObject() const override;  // its owner's, as long as that holds it
  bool IsArmored() const override { return isImmortal_; }
  bool IsPenetrable() const override { return isPenetrable_; }
  bool IgnoreIsPenetrable() const override { return false; }
  KTV::InteractableType InteractableType() const override { return KTV::InteractableType::EnemyAttack; }
  // Health replaces the base class's own flag here, so HasUsableColliders follows it as well.
  bool IsAlive() const override { return isImmortal_ || currentHealth_ > 0; }

  bool OnBulletHit(Bullet& bullet, Vec2 hitPosition, Vec2 hitDirection) override;
  void OnMeleeHit(MeleeHitDetectorPerHit& detector, Vec2 hitPosition) override;
  void OnChainHitUpdate(MeleeHitDetectorPerSecond& detector, Vec2 hitPosition, engine::Quat hitRotation,
                        DamageType damageType) override;
  void OnExplosion(ExplosionBase& explosion, Vec2 hitPosition, Vec2 hitDirection, DamageType damageType) override;

  float CurrentHealth() const { return currentHealth_; }

  void OnSpawn() override;
  void OnDespawn() override;

 protected:
  // The flag is true only for chain hits. An override must call this version, or the health no
  // longer drops.
  virtual void OnHitByPlayer(IPlayerDamageSource& damageSource, bool isDamagePerSecond);
  // Runs when a hit takes the health to zero or below; an override that does not discard leaves
  // the weapon in place, no longer alive.
  virtual void OnWeaponDestroyed() { Discard(); }

 private:
  friend void describe(engine::Type<HittableByPlayerWeaponController>& type);
  void updateHealth(const IPlayerDamageSource& damageSource);
  void showHealthBar();

  engine::Only<InteractablesInfo> interactablesInfo_;
  engine::Only<UIInstancePermanent> uiInstancePermanent_;
  bool isImmortal_ = false;
  float health_ = 0;
  bool isPenetrable_ = true;
  std::string hitByWeaponSound_;
  engine::LayerMask bodyPartLayers_;  // where a point on it is looked for
  // May stay below zero after the last hit, until the next spawn.
  float currentHealth_ = 0;
};
void describe(engine::Type<HittableByPlayerWeaponController>& type);

}  // namespace KTV
