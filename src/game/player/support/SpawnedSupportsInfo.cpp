/*
 * Keeps a list of references to equipment that can still be set off, and a set with the names of
 * the kinds used. A reference turns empty when its object is destroyed, so counting and searching
 * skip such entries. Names are not removed here, so a kind stays marked as used after its
 * equipment has gone.
 */
#include "game/player/support/SpawnedSupportsInfo.h"

#include <algorithm>
#include <cmath>
#include <limits>

#include "engine/core/Type.h"
#include "game/player/support/SupportEquipmentBase.h"

namespace KTV {

static engine::Registered<SpawnedSupportsInfo> registered;

int SpawnedSupportsInfo::SpawnedSupportsCount() const {
  return static_cast<int>(std::count_if(spawnedSupports_.begin(), spawnedSupports_.end(),
                                        [](const auto& support) { return static_cast<bool>(support); }));
}

void SpawnedSupportsInfo::RegisterSupport(SupportEquipmentBase& support) {
  // Removing it first keeps the list free of duplicates, and moves a support that registers again
  // to the end.
  DeregisterSupport(support);
  spawnedSupports_.push_back(&support);
}

// Forgets the destroyed ones as well.
void SpawnedSupportsInfo::DeregisterSupport(const SupportEquipmentBase& support) {
  std::erase_if(spawnedSupports_, [&](const auto& each) { return !each || each == &support; });
}

// Each has the name of its template.
void SpawnedSupportsInfo::NoteUse(const SupportEquipmentBase& support) { usedKinds_.insert(support.object().name()); }
bool SpawnedSupportsInfo::HasBeenUsed(const SupportEquipmentBase& original) const {
  return usedKinds_.count(original.object().name()) > 0;
}

SupportEquipmentBase* SpawnedSupportsInfo::GetClosestSupport(float x) const {
  SupportEquipmentBase* closest = nullptr;
  float least = std::numeric_limits<float>::max();
  for (const auto& support : spawnedSupports_) {
    if (!support) continue;
    const float distance = std::abs(support->object().worldPosition().x - x);
    // On a tie the earlier entry stays: for x = 4 and supports at 2 and 6, the one registered
    // first is returned.
    if (distance >= least) continue;
    least = distance;
    closest = support.get();
  }
  return closest;
}

}  // namespace KTV
