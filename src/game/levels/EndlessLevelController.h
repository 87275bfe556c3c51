#pragma once

#include "engine/core/Asset.h"
#include "game/framework/Types.h"

namespace KTV {

// Lengthens an endless level as the player walks on.
class EndlessLevelController : public engine::Asset {
 public:
  void StartEndlessLevel(Level& level);
  void ResetSpawnedObjects();  // the friends' graves and the distance signs
};

// Brings a defense level more and more waves.
class DefenseLevelController : public engine::Asset {
 public:
  void StartEndlessLevel(Level& level);
};

}  // namespace KTV
