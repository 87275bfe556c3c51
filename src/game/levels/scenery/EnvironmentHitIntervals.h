#pragma once

#include <map>
#include <vector>

#include "engine/core/Asset.h"
#include "game/player/DamageType.h"

namespace KTV {

// How often what keeps hitting a prop pushes it.
class EnvironmentHitIntervals : public engine::Asset {
 public:
  float GetHitInterval(DamageType damageType) const;  // seconds; below 0: in every frame
  void onCreate() override;

 private:
  friend void describe(engine::Type<EnvironmentHitIntervals>& type);
  float defaultHitInterval_ = -1;
  std::vector<DamageType> damageType_;
  std::vector<float> hitInterval_;  // one for each of them
  std::map<DamageType, float> missTimeByType_;
};

}  // namespace KTV
