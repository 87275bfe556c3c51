#pragma once

#include <vector>

#include "base/Event.h"
#include "game/player/hits/MeleeHitDetector.h"

namespace KTV {

class CompositeMeleeHitDetectorPerHit;

// Strikes each target once in a swing. What it touches of one target at the same time shares the damage. It strikes
// whatever enters it while its object is active, also between swings.
class MeleeHitDetectorPerHit : public MeleeHitDetector {
 public:
  base::Event<> OnDamageToEnemy;

  void StartAttacking() override;  // everybody may be hit again, also who stands there already
  void StopAttacking() override;
  float GetDamage(const engine::Object* owner) const override;
  float GetOriginalDamage() const override { return cardDamage(); }

  bool HasHit(const engine::Object& owner) const;  // or passed over, since the last StartAttacking()
  void SetCompositeDetector(CompositeMeleeHitDetectorPerHit* composite);

  void onEnable() override { struckBetweenSwings_.clear(); }
  void onFrame() override { AttackDetectedHittables(); }
  void onTriggerEnter(engine::Collider& collider) override;

 private:
  friend void describe(engine::Type<MeleeHitDetectorPerHit>& type);
  using Owners = std::vector<engine::LifeRef<engine::Object>>;
  struct Touched {
    engine::LifeRef<engine::Object> owner;
    std::vector<base::Ref<engine::Collider>> colliders;
  };
  void AttackDetectedHittables();
  void strike(const engine::Object& owner, size_t index, bool& hasMetFlesh);
  void note(engine::Collider& collider);
  void takeWhoStandsInside();

  std::vector<Touched> hittablesByObject_;  // since the last pass, in order of their coming; spare ones behind them
  size_t touched_ = 0;                      // how many are in use
  std::vector<base::Ref<engine::Collider>> foundInside_;  // whose entry was or will be told as well
  Owners alreadyHitObjects_, struckBetweenSwings_;
  base::Ref<CompositeMeleeHitDetectorPerHit> compositeDetector_;
  bool isAttacking_ = false, isDelivering_ = false;
};

}  // namespace KTV
