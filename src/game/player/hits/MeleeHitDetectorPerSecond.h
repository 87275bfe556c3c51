#pragma once

#include <set>
#include <vector>

#include "engine/core/Curve.h"
#include "engine/core/Only.h"
#include "game/framework/pools/ISpawnable.h"
#include "game/levels/IInteractable.h"
#include "game/player/hits/IHittableDespawnListener.h"
#include "game/player/hits/MeleeHitDetector.h"

namespace KTV {

// Hurts whatever is inside it for as long as it is there: flames, barbed wire, the front of a truck. Its targets are
// chained to it from the moment they enter until they leave, go or it is switched off.
class MeleeHitDetectorPerSecond : public MeleeHitDetector, public ISpawnable, public IHittableDespawnListener {
 public:
  DamageType GetDamageType() const override { return playerDamageType_; }
  float GetDamage(const engine::Object* owner) const override;  // of this frame
  float GetOriginalDamage() const override;
  void UpdateTransform(Vec3 position, Quat rotation, Vec3 localScale) override;

  virtual float GetKnockbackInstant(float enemyX) const;  // of this frame; above 0: to the right
  float KnockbackOverTime() const { return knockback_; }
  float KnockbackTimeScale() const { return knockbackTimeScale_; }
  float HittableTimeScale() const { return hittableTimeScale_; }  // how fast enemies move while they are chained
  bool HasAnyHittables() const { return !hittableCollidersByHittables_.empty(); }

  void OnSpawn() override {}
  void OnDespawn() override;
  void OnHittableDespawned(IByPlayerChainHittable& hittable) override { EndChainHit(hittable); }

  void onCreate() override;
  void onFrame() override;
  void onTriggerEnter(engine::Collider& collider) override;
  void onTriggerExit(engine::Collider& collider) override;
  void onDisable() override;

 protected:
  friend void describe(engine::Type<MeleeHitDetectorPerSecond>& type);
  struct Chained {
    base::Ref<IByPlayerChainHittable> hittable;
    base::Ref<engine::Collider> collider;  // with which it entered
  };
  virtual void StartChainHit(IByPlayerChainHittable& hittable, engine::Collider& collider);
  virtual void EndChainHit(IByPlayerChainHittable& hittable);
  virtual void UpdateChainHittable(IByPlayerChainHittable& hittable, engine::Collider* collider);
  const Chained* chained(const IByPlayerChainHittable& hittable) const;
  const std::vector<Chained>& allChained() const { return hittableCollidersByHittables_; }

  engine::Only<GameController> gameController_;
  DamageType playerDamageType_ = DamageType::Physical;
  std::vector<InteractableType> ignoreInteractableTypes_;
  float knockback_ = 1, knockbackDistance_ = 5, knockbackTimeScale_ = 0.8f;
  engine::Curve knockbackCurve_;  // over the distance from the player
  float hittableTimeScale_ = 1;
  bool isScaledWhenRotated_ = false;
  float verticalRotationScale_ = 1.5f;

 private:
  bool bleeds(const IByPlayerChainHittable& hittable) const;
  std::vector<Chained> hittableCollidersByHittables_, hittableCollidersByHittablesTemp_;
  std::set<InteractableType> ignoreInteractableTypesLookup_;
  int fleshHits_ = 0;
};
void describe(engine::Type<MeleeHitDetectorPerSecond>& type);

}  // namespace KTV
