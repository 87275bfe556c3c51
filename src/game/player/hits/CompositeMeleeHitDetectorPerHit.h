#pragma once

#include <vector>

#include "base/Event.h"
#include "engine/core/Component.h"

namespace KTV {

class MeleeHitDetectorPerHit;

// Several detectors that strike as one, like the jaws of a trap: together they hit each target once.
class CompositeMeleeHitDetectorPerHit : public engine::Component {
 public:
  base::Event<> OnDamageToEnemy;

  void StartAttacking();
  void StopAttacking();
  void ActivateDetectors(bool active);
  bool HasHit(const engine::Object& owner) const;

  void onEnable() override;
  void onDisable() override;

 private:
  friend void describe(engine::Type<CompositeMeleeHitDetectorPerHit>& type);
  void raiseDamageToEnemy() { OnDamageToEnemy.raise(); }
  std::vector<MeleeHitDetectorPerHit*> detectors_;
};

}  // namespace KTV
