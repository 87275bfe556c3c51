#pragma once

#include "engine/core/Asset.h"

namespace KTV {

// How much faster than on foot the player is in a vehicle, as the menus say it: in percent.
class VehicleSpeedConfigurator : public engine::Asset {
 public:
  int TankSpeed() const { return tankSpeed_; }
  int MechSpeed() const { return mechSpeed_; }

 private:
  friend void describe(engine::Type<VehicleSpeedConfigurator>& type);
  int tankSpeed_ = 0, mechSpeed_ = 0;
};

}  // namespace KTV
