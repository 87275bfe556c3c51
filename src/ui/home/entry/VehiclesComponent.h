#pragma once

#include "engine/core/Component.h"
#include "ui/framework/Types.h"

namespace KTV {

class BoosterAccessTile;

// The two vehicles beside each other.
class VehiclesComponent : public engine::Component {
 public:
  void InitializeVehiclesInfo();
  BoosterAccessTile* VehicleTankTile() const { return vehicleTankTile_; }
  BoosterAccessTile* VehicleMechTile() const { return vehicleMechTile_; }

 private:
  friend void describe(engine::Type<VehiclesComponent>& type);
  BoosterAccessTile *vehicleTankTile_ = nullptr, *vehicleMechTile_ = nullptr;
};

}  // namespace KTV
