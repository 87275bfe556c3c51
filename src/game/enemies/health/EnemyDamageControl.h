/*
 * Holds what changes about an enemy's health while the config stays shared and constant.
 * EnemyDamageControl owns one CurrentBodyPartHealth per part type and passes hits to it; the part
 * records the result, from which the control updates the global health. Parts and global health
 * are separate figures, so an enemy can die with parts intact or lose parts and live on.
 */
#pragma once

#include <map>

#include "game/enemies/health/EnemyDamageConfig.h"
#include "game/player/DamageType.h"

namespace KTV {

// One part of one enemy's body: what is left of it, and what the last hit did.
class CurrentBodyPartHealth {
 public:
  void Initialize(const BodyPartHealth& bodyPart, bool preTorn, float globalDamageMultiplier);
  void OnHit(bool isArmored, float damage);
  // A part that can't be destroyed starts with 0 points or less and still counts as healthy.
  bool IsHealthy() const { return health_ > 0 || !canKill_; }
  // canTear_ is needed because a part that can't tear also has a tear health of 0 or less.
  bool IsTorn() const { return preTorn_ || (canTear_ && tearHealth_ <= 0); }

  float Health() const { return health_; }
  float TearHealth() const { return tearHealth_; }
  bool DetachedOnLastHit() const { return detachedOnLastHit_; }
  bool TornOnLastHit() const { return tornOnLastHit_; }
  float GlobalHealthCostOnLastHit() const { return globalHealthCostOnLastHit_; }

 private:
  // The control writes health_ and detachedOnLastHit_ directly when the whole enemy dies or is
  // prepared for a one-shot kill.
  friend class EnemyDamageControl;
  float health_ = 0, tearHealth_ = 0;
  bool detachedOnLastHit_ = false, tornOnLastHit_ = false;
  float globalHealthCostOnLastHit_ = 0;
  bool applyOverkillDamage_ = true, canKill_ = false, canTear_ = false, preTorn_ = false;
  // Points that the enemy loses for each point of damage to this part.
  float globalDamageMultiplier_ = 1;
};

// The health of one enemy: of each part of its body and as a whole.
class EnemyDamageControl {
 public:
  void Initialize(const EnemyDamageConfig& config);  // all as new

  // The returned reference points into the control's map: the next hit on that part changes it,
  // and Initialize makes it invalid.
  const CurrentBodyPartHealth& OnHit(const EnemyBodyPart& enemyBodyPart, const IPlayerDamageSource& damageSource);
  const CurrentBodyPartHealth& OnHit(const EnemyBodyPart& enemyBodyPart, float damage, DamageType damageType);
  const CurrentBodyPartHealth& OnForceDetach(const EnemyBodyPart& enemyBodyPart);
  void PrepareForOneShotKill();
  void SetCapOnHealthWithBias(float percent);                   // hits take no more from then on
  // A factor, not a percentage: 0.25 lets a quarter of physical damage through. Any value of 0 or
  // less switches the mode off.
  void SetReducedDamageModePercent(float reducedPercentCoef) {  // -1: off
    reducedDamageModePercent_ = reducedPercentCoef;
  }

  bool IsHealthy(InteractableType type) const;
  const CurrentBodyPartHealth& GetCurrentBodyPartHealth(InteractableType type) const;
  bool IsAlive(const EnemyDamageConfig& config) const;
  float CurrentGlobalHealth() const { return currentGlobalHealth_; }
  // Sets the global figure alone; the parts keep their points, and the cap isn't checked.
  void SetCurrentGlobalHealth(float health) { currentGlobalHealth_ = health; }
  float CurrentGlobalHealthPercent() const { return CurrentGlobalHealthPercent01() * 100; }
  float CurrentGlobalHealthPercent01() const;
  float CapOnHealth() const { return capOnHealth_; }
  float ReducedDamageModePercent() const { return reducedDamageModePercent_; }

 private:
  CurrentBodyPartHealth& part(InteractableType type);

  std::map<InteractableType, CurrentBodyPartHealth> currentHealth_;
  // The cap is in points, and 0 lets hits kill. Initialize resets all four, so a cap or reduced
  // mode must be set after it.
  float initialGlobalHealth_ = 0, currentGlobalHealth_ = 0, capOnHealth_ = 0, reducedDamageModePercent_ = -1;
};

}  // namespace KTV
