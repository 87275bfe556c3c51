/*
 * Keeps the health of one enemy on two levels: points for each part and one global sum that
 * decides over life. A hit is reduced and limited by the enemy first, then taken by the part,
 * which works out what it costs the whole, and that cost is subtracted from the global health.
 * Initialize must come first, since it fills the map in which the parts are looked up. The outcome
 * of a hit stays in the part that took it, and callers read it from the returned reference.
 */
#include "game/enemies/health/EnemyDamageControl.h"

#include <algorithm>
#include <stdexcept>

#include "game/levels/EnemyBodyPart.h"
#include "game/player/shots/IPlayerDamageSource.h"

namespace KTV {

// --- one part ---

void CurrentBodyPartHealth::Initialize(const BodyPartHealth& bodyPart, bool preTorn, float globalDamageMultiplier) {
  *this = {};
  // The points are computed once here, so a later change of difficulty doesn't reach an enemy
  // already set up.
  health_ = bodyPart.Health();
  tearHealth_ = bodyPart.TearHealth();
  canKill_ = health_ > 0;
  canTear_ = tearHealth_ > 0;
  applyOverkillDamage_ = bodyPart.applyOverkillDamage;
  preTorn_ = preTorn;
  globalDamageMultiplier_ = globalDamageMultiplier;
}

void CurrentBodyPartHealth::OnHit(bool isArmored, float damage) {
  // Cleared before the early return, so that a hit without effect doesn't report the outcome of
  // the one before.
  detachedOnLastHit_ = tornOnLastHit_ = false;
  globalHealthCostOnLastHit_ = 0;
  if (isArmored || !canKill_ || health_ <= 0) return;
  health_ -= damage;
  globalHealthCostOnLastHit_ = globalDamageMultiplier_ * damage;
  detachedOnLastHit_ = health_ <= 0;
  // health_ is zero or negative here, so adding it takes the excess off again: 30 points left, a
  // hit of 50 and a multiplier of 1 give 50 - 20 = 30.
  if (health_ <= 0 && !applyOverkillDamage_) globalHealthCostOnLastHit_ += health_;
  // Tearing counts the same damage on its own account. Once it is used up this block is skipped,
  // so only the hit that crosses zero reports a tear.
  if (tearHealth_ > 0 && !preTorn_) {
    tearHealth_ -= damage;
    tornOnLastHit_ = canTear_ && tearHealth_ <= 0;
  }
}

// --- the whole enemy ---

void EnemyDamageControl::Initialize(const EnemyDamageConfig& config) {
  currentHealth_.clear();
  const std::vector<BodyPartHealth>& parts = config.BodyHealth();
  if (parts.empty() || parts.front().type != InteractableType::EnemyCore) {
    throw std::invalid_argument("EnemyDamageConfig (" + config.name() +
                                ") should always have an EnemyCore at the top.");
  }
  // The enemy's global health is that of its core, not the config's total.
  initialGlobalHealth_ = currentGlobalHealth_ = parts.front().Health();
  for (const BodyPartHealth& part : parts) {
    // Damage to an unarmoured head is scaled so that destroying it costs the enemy everything: a
    // core of 100 and a head of 25 give 4, and 25 points of damage then cost 100. The check for
    // positive health also keeps the division from zero.
    const bool isBareHead = part.type == InteractableType::EnemyHead && !part.isArmored && part.Health() > 0;
    currentHealth_[part.type].Initialize(part, false, isBareHead ? currentGlobalHealth_ / part.Health() : 1);
  }
  capOnHealth_ = 0;
  reducedDamageModePercent_ = -1;
}

CurrentBodyPartHealth& EnemyDamageControl::part(InteractableType type) {
  auto it = currentHealth_.find(type);
  if (it != currentHealth_.end()) return it->second;
  throw std::out_of_range("an enemy has no health for its part '" + engine::Enum<InteractableType>::nameOf(type) + "'");
}

const CurrentBodyPartHealth& EnemyDamageControl::GetCurrentBodyPartHealth(InteractableType type) const {
  // The cast only shares the lookup, as part() changes nothing itself. Like it, this throws for a
  // type that the config doesn't list.
  return const_cast<EnemyDamageControl*>(this)->part(type);
}

const CurrentBodyPartHealth& EnemyDamageControl::OnHit(const EnemyBodyPart& enemyBodyPart,
                                                       const IPlayerDamageSource& damageSource) {
  const engine::Object& owner = enemyBodyPart.OwnerObject();
  const float damage =
      enemyBodyPart.WeakSpot() ? damageSource.GetWeakSpotDamage(&owner) : damageSource.GetDamage(&owner);
  return OnHit(enemyBodyPart, damage, damageSource.GetDamageType());
}

const CurrentBodyPartHealth& EnemyDamageControl::OnHit(const EnemyBodyPart& enemyBodyPart, float damage,
                                                       DamageType damageType) {
  // In reduced mode physical damage goes to the core wherever it lands: with 0.25, a hit of 40 on
  // an arm takes 10 from the core.
  const bool isReduced = damageType == DamageType::Physical && reducedDamageModePercent_ > 0;
  if (isReduced) damage *= reducedDamageModePercent_;
  CurrentBodyPartHealth& hit = part(isReduced ? InteractableType::EnemyCore : enemyBodyPart.InteractableType());
  if (currentGlobalHealth_ <= capOnHealth_) return hit;
  // The part takes no more than what lies above the cap. Its multiplier can still raise the cost
  // beyond that, hence the max in the next step: 100 left, a cap of 50 and a head hit of 20 at 4
  // would leave 20, but 50 remain.
  hit.OnHit(enemyBodyPart.IsArmored(), std::min(damage, currentGlobalHealth_ - capOnHealth_));
  currentGlobalHealth_ = std::max(capOnHealth_, currentGlobalHealth_ - hit.globalHealthCostOnLastHit_);
  // The last hit breaks off the part it lands on, even one with points left: an arm of 50 hit when
  // the enemy has 20 left keeps 30 and is then set to 0.
  if (currentGlobalHealth_ <= 0) {
    hit.health_ = 0;
    if (!enemyBodyPart.IsArmored()) hit.detachedOnLastHit_ = true;
  }
  return hit;
}

const CurrentBodyPartHealth& EnemyDamageControl::OnForceDetach(const EnemyBodyPart& enemyBodyPart) {
  CurrentBodyPartHealth& detached = part(enemyBodyPart.InteractableType());
  // The damage is just what the part has left, and neither the cap nor the reduced mode applies.
  // An armoured or indestructible part costs nothing.
  detached.OnHit(enemyBodyPart.IsArmored(), detached.health_);
  currentGlobalHealth_ -= detached.globalHealthCostOnLastHit_;
  return detached;
}

void EnemyDamageControl::PrepareForOneShotKill() {
  for (auto& [type, part] : currentHealth_) {
    // Destroyed parts stay destroyed. Indestructible ones get the value too, but still can't be
    // killed, because canKill_ is unchanged.
    if (part.IsHealthy()) part.health_ = 0.1f;
  }
  currentGlobalHealth_ = 0.1f;
}

void EnemyDamageControl::SetCapOnHealthWithBias(float percent) {
  // Takes a percentage from 0 to 100 and stops a little below it: 50 with 200 points gives 99.98,
  // so the health can fall just under the half. The max keeps a percentage of 0 from giving a
  // negative cap.
  capOnHealth_ = std::max((percent - 0.01f) * initialGlobalHealth_ / 100, 0.0f);
}

float EnemyDamageControl::CurrentGlobalHealthPercent01() const {
  // Before Initialize the initial health is 0, and the check avoids dividing by it.
  return initialGlobalHealth_ > 0 ? currentGlobalHealth_ / initialGlobalHealth_ : 0;
}

bool EnemyDamageControl::IsHealthy(InteractableType type) const {
  // Before Initialize no part is healthy; after it, an unlisted type throws.
  return !currentHealth_.empty() && GetCurrentBodyPartHealth(type).IsHealthy();
}

bool EnemyDamageControl::IsAlive(const EnemyDamageConfig& config) const {
  if (currentGlobalHealth_ <= 0) return false;
  const std::vector<std::vector<InteractableType>>& deadly = config.BodyPartCombinations();
  // One combination without a healthy part is enough to kill. An empty combination therefore
  // counts as fulfilled at once, and one with an indestructible part never is.
  return std::none_of(deadly.begin(), deadly.end(), [&](const std::vector<InteractableType>& parts) {
    return std::none_of(parts.begin(), parts.end(), [&](InteractableType type) { return IsHealthy(type); });
  });
}

}  // namespace KTV
