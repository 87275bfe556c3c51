/*
 * Reads a world's configuration, numbers its levels and hands them to the game core as interface
 * pointers.
 */
#include "game/levels/World.h"

#include "engine/core/Type.h"
#include "game/levels/Level.h"
#include "game/levels/SimulatedRun.h"

namespace KTV {

void describe(engine::Type<World>& type) {
  type.field("id", &World::id_).required();
  type.field("displayName", &World::displayName_);
  type.field("displayNameShort", &World::displayNameShort_);
  type.field("displayActName", &World::displayActName_);
  type.field("playAmbientPlaylist", &World::playAmbientPlaylist_);
  type.field("isEnabled", &World::isEnabled_);
  type.field("levels", &World::levels_);
}

std::vector<kvlib::LevelInterface*> World::getLevels() { return {levels_.begin(), levels_.end()}; }

void World::startSimulation(int levelIndex, int hitPercentage) {
  // An index out of range throws here, through at().
  SimulatedRun::start(*this, *levels_.at(static_cast<size_t>(levelIndex)), hitPercentage);
}

// The total runs on from one world to the next: starting at 10, three levels take 10, 11 and 12
// and leave 13. An AltLevel gets the same numbers as its level and doesn't raise the total.
void World::Initialize(int worldIndex, int& totalLevelCount) {
  worldIndex_ = worldIndex;
  for (int i = 0; i < static_cast<int>(levels_.size()); ++i) {
    Level& level = *levels_[static_cast<size_t>(i)];
    level.Initialize(i, totalLevelCount);
    if (level.AltLevel()) level.AltLevel()->Initialize(i, totalLevelCount);
    ++totalLevelCount;
  }
}

}  // namespace KTV
