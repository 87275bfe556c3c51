#pragma once

#include <vector>

#include "engine/core/Content.h"
#include "engine/core/Math.h"

namespace KTV {

// One row of strikes around the player, with gaps to dodge into.
struct SpikeConfig {
  float variance = 1;                  // by how much the whole row may be shifted
  float spikeStrikeZoneWidth = 1;      // how near to a wanted gap a strike must be to be left out
  float spikeVisualZoneWidth = 2;      // from one strike to the next
  bool evenSpread = false;             // no gap at all
  int safeZones = 0;                   // gaps to try for; one there is always
  float minDistanceFromPlayer = 7;     // how far the row reaches to both sides of the player
  bool safeZoneEvenSideSpread = true;  // gaps on the player's sides by turns
  float safeZoneMinFromBoss = 7;
  float safeZoneMinDistanceFromPlayer = 0, safeZoneMaxDistanceFromPlayer = 5;

  // From where the boss stands, across the player, towards `thresholdX`. An entry whose z isn't 0 is a gap. With a
  // negative offset the row starts beside the player, wherever the boss is.
  std::vector<engine::Vec3> GetStrikePositions(float playerX, float bossX, float thresholdX,
                                               float offsetFromBoss) const;

 private:
  bool placeGap(std::vector<engine::Vec3>& row, float x) const;
};
void describe(engine::Type<SpikeConfig>& type);

}  // namespace KTV
