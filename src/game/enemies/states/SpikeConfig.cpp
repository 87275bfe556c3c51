/*
 * Lays out one row of strikes from the boss's side across the player, then turns some entries into
 * gaps. Positions come first and gaps replace them in place, so the row keeps its length and
 * order, on which the neighbour checks depend. Randomness comes from shared generators, so equal
 * arguments can give different rows.
 */
#include "game/enemies/states/SpikeConfig.h"

#include <algorithm>
#include <cmath>

#include "base/Random.h"
#include "engine/core/Type.h"
#include "game/framework/helpers/RandomUtils.h"

namespace KTV {

void describe(engine::Type<SpikeConfig>& type) {
  type.field("variance", &SpikeConfig::variance);
  type.field("spikeStrikeZoneWidth", &SpikeConfig::spikeStrikeZoneWidth);
  type.field("spikeVisualZoneWidth", &SpikeConfig::spikeVisualZoneWidth);
  type.field("evenSpread", &SpikeConfig::evenSpread);
  type.field("safeZones", &SpikeConfig::safeZones);
  type.field("minDistanceFromPlayer", &SpikeConfig::minDistanceFromPlayer);
  type.field("safeZoneEvenSideSpread", &SpikeConfig::safeZoneEvenSideSpread);
  type.field("safeZoneMinFromBoss", &SpikeConfig::safeZoneMinFromBoss);
  type.field("safeZoneMinDistanceFromPlayer", &SpikeConfig::safeZoneMinDistanceFromPlayer);
  type.field("safeZoneMaxDistanceFromPlayer", &SpikeConfig::safeZoneMaxDistanceFromPlayer);
}

// Overwrites the whole entry, x included: test z before using a position.
const engine::Vec3 GAP{1, 1, 1};
static bool isGap(engine::Vec3 entry) { return entry.z >= 0.1f; }

std::vector<engine::Vec3> SpikeConfig::GetStrikePositions(float playerX, float bossX, float thresholdX,
                                                          float offsetFromBoss) const {
  base::MersenneTwister& random = base::sharedRandom();
  const float along = thresholdX - bossX >= 0 ? 1.0f : -1.0f;
  float x = playerX - along * minDistanceFromPlayer;
  if (offsetFromBoss >= 0) {
    const float beforeBoss = bossX + along * offsetFromBoss;
    // The start is whichever lies farther along: with the player at 10, reach 7, boss at 0 and
    // offset 4, it is 4 rather than 3.
    x = along > 0 ? std::max(x, beforeBoss) : std::min(x, beforeBoss);
  }
  x += along * variance * random.range(0.0f, 1.0f);
  std::vector<engine::Vec3> row;
  // The minimum keeps a width of 0 from looping forever.
  const float step = std::max(spikeVisualZoneWidth, 0.1f);
  for (; std::abs(x - playerX) <= minDistanceFromPlayer; x += along * step) row.push_back({x, 0});
  // The row is empty if the start is already beyond the player's reach; there would be nothing to
  // pick a gap from.
  if (evenSpread || row.empty()) return row;

  bool hasGap = false;
  float side = random.range(0.0f, 1.0f) < 0.5f ? -1.0f : 1.0f;
  for (int i = 0; i < safeZones; ++i) {
    const float away = random.range(safeZoneMinDistanceFromPlayer, safeZoneMaxDistanceFromPlayer);
    float gap = playerX + side * away;
    const bool isBeyondEnd = side == along && (side < 0 ? gap < thresholdX : gap > thresholdX);
    const bool isNearBoss = side != along && std::abs(gap - bossX) < safeZoneMinFromBoss;
    // Mirrored around the player: with the player at 10 and the threshold at 12, a gap at 14 moves
    // to 6.
    if (isBeyondEnd || isNearBoss) gap = playerX - side * away;
    hasGap |= placeGap(row, gap);
    side = safeZoneEvenSideSpread ? -side : RandomUtils::GetBoolRandomValue() ? 1.0f : -1.0f;
  }
  // Guarantees a gap even if safeZones is 0 or no wanted gap met a strike.
  if (!hasGap) RandomUtils::GetRandomElement(row) = GAP;
  return row;
}

// A gap doesn't grow to the right, but it may join two others.
bool SpikeConfig::placeGap(std::vector<engine::Vec3>& row, float x) const {
  // Takes the first match in row order, not the nearest.
  const auto found = std::find_if(row.begin(), row.end(),
                                  [&](engine::Vec3 entry) { return std::abs(entry.x - x) <= spikeStrikeZoneWidth; });
  if (found == row.end()) return false;
  const bool isAfterGap = found != row.begin() && isGap(*(found - 1));
  const bool isBeforeGap = found + 1 != row.end() && isGap(*(found + 1));
  // With a gap at index 2, index 3 is refused unless 4 is a gap too; index 1 is accepted.
  if (isAfterGap && !isBeforeGap) return false;
  *found = GAP;
  return true;
}

}  // namespace KTV
