#pragma once

#include "ui/home/map/MapReward.h"

namespace KTV {

class MapRewardBooster : public MapReward {
 public:
  void Initalize(Reward mapReward) override;

 private:
  friend void describe(engine::Type<MapRewardBooster>& type);
  CardTileInfo* cardTileInfo_ = nullptr;
};

}  // namespace KTV
