#pragma once

#include <vector>

#include "engine/core/Asset.h"

namespace KTV {

// How hard the base strikes at each of its levels.
class UIDefenceData : public engine::Asset {
 public:
  int GetCurrentDefenceDMG(int level) const;
  int GetNextCurrentDefenceDMG(int level) const;  // what the next level adds; 0 at the last one

 private:
  friend void describe(engine::Type<UIDefenceData>& type);
  bool Knows(int level) const { return level >= 1 && level <= static_cast<int>(uiBaseDmg_.size()); }
  std::vector<float> uiBaseDmg_;  // from level 1 on
};

}  // namespace KTV
