#pragma once

namespace KTV {

// How the player is doing. The parts are of what is full.
struct PlayerHealthInfo {
  float Health = 0, HealthPercentage = 0;
  float Vest = 0, VestPercentage = 0;
  float MechArmor = 0, MechArmorPercentage = 0;
};

}  // namespace KTV
