/*
 * Makes the two vehicle speeds loadable as asset fields; each stays 0 unless the data sets it.
 */
#include "game/player/VehicleSpeedConfigurator.h"

#include "engine/core/Type.h"

namespace KTV {

void describe(engine::Type<VehicleSpeedConfigurator>& type) {
  type.field("tankSpeed", &VehicleSpeedConfigurator::tankSpeed_);
  type.field("mechSpeed", &VehicleSpeedConfigurator::mechSpeed_);
}
static engine::Registered<VehicleSpeedConfigurator> registered;

}  // namespace KTV
