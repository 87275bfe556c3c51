/*
 * A map reward that finds the picture for its booster through the shared card tile info.
 */
#pragma once

#include "engine/core/Only.h"
#include "ui/home/map/MapReward.h"

namespace KTV {

class MapRewardBooster : public MapReward {
 public:
  void Initalize(Reward mapReward) override;

 private:
  friend void describe(engine::Type<MapRewardBooster>& type);
  engine::Only<CardTileInfo> cardTileInfo_;
};

}  // namespace KTV
