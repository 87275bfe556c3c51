#pragma once

#include "ui/home/map/MapReward.h"

namespace KTV {

// Gold or crystals, with how much of it.
class MapRewardCurrency : public MapReward {
 public:
  void Initalize(Reward mapReward) override;
};
void describe(engine::Type<MapRewardCurrency>& type);

}  // namespace KTV
