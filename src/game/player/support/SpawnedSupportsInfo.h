#pragma once

#include <set>
#include <string>
#include <vector>

#include "engine/core/Asset.h"

namespace KTV {

class SupportEquipmentBase;

// The support equipment of the level that still waits to be set off.
class SpawnedSupportsInfo : public engine::Asset {
 public:
  int SpawnedSupportsCount() const;
  void RegisterSupport(SupportEquipmentBase& support);
  void DeregisterSupport(const SupportEquipmentBase& support);
  SupportEquipmentBase* GetClosestSupport(float x) const;  // may be none
  const std::vector<base::Ref<SupportEquipmentBase>>& SpawnedSupports() const { return spawnedSupports_; }
  void NoteUse(const SupportEquipmentBase& support);
  bool HasBeenUsed(const SupportEquipmentBase& original) const;  // any of its kind, since the game was started

 private:
  std::vector<base::Ref<SupportEquipmentBase>> spawnedSupports_;  // in order of their coming
  std::set<std::string> usedKinds_;
};

}  // namespace KTV
