#pragma once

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

 private:
  std::vector<base::Ref<SupportEquipmentBase>> spawnedSupports_;  // in order of their coming
};

}  // namespace KTV
