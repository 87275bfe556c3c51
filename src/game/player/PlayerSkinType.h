#pragma once

#include "engine/core/Content.h"

namespace KTV {

// The playable heroes and vehicles. The numbers are stored and compared.
enum class PlayerSkinType {
  Brann = 0,  // where a skin is asked for: the player's chosen trooper
  Mech = 1,
  PickupTruck = 100,
  Tank = 200,
  Rivu = 5000,
  Ram = 5100,
  Biff = 5200,
  K47 = 5300,
  Berta = 5400,
  Vaska = 5500,
};
void describe(engine::Enum<PlayerSkinType>& names);

}  // namespace KTV
