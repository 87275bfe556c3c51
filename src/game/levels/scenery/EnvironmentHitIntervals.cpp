/*
 * Turns two parallel lists from the asset into a lookup from damage type to seconds between
 * pushes. The map is built in onCreate, and GetHitInterval reads only that map.
 */
#include "game/levels/scenery/EnvironmentHitIntervals.h"

#include "engine/core/Type.h"

namespace KTV {

void describe(engine::Type<EnvironmentHitIntervals>& type) {
  type.field("defaultHitInterval", &EnvironmentHitIntervals::defaultHitInterval_);
  type.field("damageType", &EnvironmentHitIntervals::damageType_);
  type.field("hitInterval", &EnvironmentHitIntervals::hitInterval_);
}
static engine::Registered<EnvironmentHitIntervals> registered;

void EnvironmentHitIntervals::onCreate() {
  missTimeByType_.clear();
  // Lists of unequal length leave the map empty, so every type gets the default.
  if (damageType_.size() != hitInterval_.size()) return;
  // For a type listed twice, emplace keeps the first interval.
  for (size_t i = 0; i < damageType_.size(); ++i) missTimeByType_.emplace(damageType_[i], hitInterval_[i]);
}

float EnvironmentHitIntervals::GetHitInterval(DamageType damageType) const {
  auto found = missTimeByType_.find(damageType);
  return found == missTimeByType_.end() ? defaultHitInterval_ : found->second;
}

}  // namespace KTV
