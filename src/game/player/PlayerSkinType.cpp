/*
 * Pairs the skin types with the text names by which the engine knows them, each spelled like its
 * enumerator.
 */
#include "game/player/PlayerSkinType.h"

namespace KTV {

void describe(engine::Enum<PlayerSkinType>& names) {
  using T = PlayerSkinType;
  names.value("Brann", T::Brann).value("Mech", T::Mech).value("PickupTruck", T::PickupTruck).value("Tank", T::Tank);
  names.value("Rivu", T::Rivu).value("Ram", T::Ram).value("Biff", T::Biff).value("K47", T::K47);
  names.value("Berta", T::Berta).value("Vaska", T::Vaska);
}

}  // namespace KTV
