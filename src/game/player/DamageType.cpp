#include "game/player/DamageType.h"

namespace KTV {

void describe(engine::Enum<DamageType>& names) {
  using T = DamageType;
  names.value("Physical", T::Physical);
  names.value("Fire", T::Fire);
  names.value("Acid", T::Acid);
  names.value("Electric", T::Electric);
  names.value("BFG", T::BFG);
  names.value("VehicleRam", T::VehicleRam);
  names.value("BarbedWire", T::BarbedWire);
}

}  // namespace KTV
