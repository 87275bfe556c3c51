/*
 * Decides how spawned enemies of one kind look: skin, speed, size, spawn distance, sorting path
 * and shade. Skins come from a random draw that avoids recent ones, and a level can remember its
 * first skin for later games. Sorting paths are handed out in descending steps and reused once
 * released, and the shade follows from the path. The database finds the configuration for a type,
 * trying its own entries, then its fallback, then the spawn database.
 */
#include "game/enemies/EnemyVisualConfiguration.h"

#include <algorithm>

#include "base/Random.h"
#include "engine/core/Type.h"
#include "game/framework/EventsController.h"
#include "game/framework/LevelController.h"
#include "game/framework/PlayerSkinController.h"
#include "game/levels/SpawnDatabase.h"
#include "game/player/PlayerSkinType.h"

namespace KTV {

void describe(engine::Type<EnemyVisualConfiguration>& type) {
  using T = EnemyVisualConfiguration;
  type.field("skins", &T::skins_).required();
  type.field("minimumDiversity", &T::minimumDiversity_);
  type.field("useUniqueSkinForLevel", &T::useUniqueSkinForLevel_);
  type.field("sortingPathFrom", &T::sortingPathFrom_);
  type.field("sortingPathStep", &T::sortingPathStep_);
  type.field("useTimeVariation", &T::useTimeVariation_);
  type.field("timeScale", &T::timeScale_);
  type.field("useSizeVariation", &T::useSizeVariation_);
  type.field("sizeScale", &T::sizeScale_);
  type.field("useSpawnDistanceVariation", &T::useSpawnDistanceVariation_);
  type.field("spawnDistance", &T::spawnDistance_);
}
void describe(engine::Type<EnemyVisualDatabase>& type) {
  using T = EnemyVisualDatabase;
  type.field("shadeStep", &T::shadeStep_);
  type.field("maxShadeMultiplier", &T::maxShadeMultiplier_);
  type.field("minShadeMultiplier", &T::minShadeMultiplier_);
  type.field("fallbackDatabase", &T::fallbackDatabase_);
  type.field("spawnConfigurations", &T::spawnConfigurations_);
}
static engine::Registered<EnemyVisualConfiguration> registered;
static engine::Registered<EnemyVisualDatabase> registeredDatabase;

static float vary(float by) { return base::sharedRandom().range(-1.0f, 1.0f) * by; }

void EnemyVisualConfiguration::onEnable() {
  EventsController::OnGameInitialization.add(base::method<&EnemyVisualConfiguration::OnGameInitialization>(this));
}

void EnemyVisualConfiguration::onDisable() {
  EventsController::OnGameInitialization.remove(base::method<&EnemyVisualConfiguration::OnGameInitialization>(this));
}

// skinIdxByLevel_ is kept on purpose of the lookup in GetSkin: with ignoreSkinLevels_ emptied,
// each level's remembered skin can be used once more.
void EnemyVisualConfiguration::OnGameInitialization() {
  ignoreSkinLevels_.clear();
  usedSkins_.clear();
}

float EnemyVisualConfiguration::TimeScale() const {
  return timeScale_ + (useTimeVariation_ ? vary(VARIATION_TIME_SCALE) : 0) + timeScaleAdditive_;
}

float EnemyVisualConfiguration::SizeScale() const {
  return sizeScale_ + (useSizeVariation_ ? vary(VARIATION_SIZE_SCALE) : 0);
}

// The variation is a share of the distance itself, unlike those of time and size, which are fixed
// amounts. Each call draws anew, so a caller that needs a steady value must keep it.
float EnemyVisualConfiguration::SpawnDistance() const {
  const PlayerSkin* skin = playerSkinControllerInfo_->PlayerSkinController()->CurrentPlayerSkin();
  const bool isTruck = skin->PlayerSkinType() == PlayerSkinType::PickupTruck;
  return spawnDistance_ + (useSpawnDistanceVariation_ ? vary(spawnDistance_ * VARIATION_SPAWN_DISTANCE) : 0) +
         (isTruck ? VARIATION_SPAWN_DISTANCE_PICKUP_TRUCK : 0);
}

int EnemyVisualConfiguration::GetNextSkinIdx() {
  const int count = static_cast<int>(skins_.size());
  if (count < 2) return 0;
  int index = base::sharedRandom().range(0, count);
  if (minimumDiversity_ <= 0) return index;
  if (static_cast<int>(usedSkins_.size()) < count) {
    // Steps down to the nearest unused skin, wrapping at 0. With 3 skins, diversity 2 and 0 and 2
    // used, a draw of 0 moves to 2 and then to 1; the history becomes 2, 1. The size check above
    // guarantees a free index, without which this loop would not end.
    while (std::find(usedSkins_.begin(), usedSkins_.end(), index) != usedSkins_.end())
      index = (index + count - 1) % count;
  } else {
    usedSkins_.clear();
  }
  usedSkins_.push_back(index);
  if (static_cast<int>(usedSkins_.size()) > minimumDiversity_) usedSkins_.pop_front();
  return index;
}

const std::string& EnemyVisualConfiguration::GetSkin() {
  int index = 0;
  const Level* level = LevelController::Instance()->CurrentLevel();
  auto remembered = skinIdxByLevel_.find(level);
  if (!useUniqueSkinForLevel_) {
    index = GetNextSkinIdx();
  } else if (remembered != skinIdxByLevel_.end() && !ignoreSkinLevels_.count(level)) {
    index = remembered->second;
    usedSkins_.push_back(index);
    ignoreSkinLevels_.insert(level);
  } else {
    index = GetNextSkinIdx();
    // An existing entry is left as it is, so the level keeps the first skin ever drawn for it.
    skinIdxByLevel_.emplace(level, index);
    ignoreSkinLevels_.insert(level);
  }
  return skins_.at(static_cast<size_t>(index));
}

// Released paths go out again first, oldest first. Otherwise, from 100 with a step of 10, the
// results are 100, 90, 80. A negative currentPath_ starts again at sortingPathFrom_.
int EnemyVisualConfiguration::GetNextPath() {
  if (!freePaths_.empty()) {
    const int path = freePaths_.front();
    freePaths_.pop_front();
    return path;
  }
  currentPath_ = currentPath_ < 0 ? sortingPathFrom_ : currentPath_ - sortingPathStep_;
  return currentPath_;
}

void EnemyVisualConfiguration::ReleasePath(int path) {
  if (path >= 0) freePaths_.push_back(path);
}

engine::Color EnemyVisualConfiguration::CalculateShade(int pathId, float shadeStep, float minShadeMultiplier,
                                                       float maxShadeMultiplier) const {
  // From 100 with a step of 10, path 80 is 2 steps down; with a shade step of 0.1 and a maximum of
  // 1 the shade is 0.8. The step must not be zero.
  const float steps = static_cast<float>(sortingPathFrom_ - pathId) / static_cast<float>(sortingPathStep_);
  const float shade = std::max(minShadeMultiplier, maxShadeMultiplier - steps * shadeStep);
  return {shade, shade, shade, 1};
}

EnemyVisualConfiguration* EnemyVisualDatabase::GetEnemyVisualConfiguration(EnemyAssetType type) const {
  auto it = spawnConfigurations_.find(type);
  if (it != spawnConfigurations_.end()) return it->second;
  // Only the last database in the chain asks SpawnDatabase. The chain must not lead back to
  // itself, or the search for an unlisted type would not end.
  if (fallbackDatabase_) return fallbackDatabase_->GetEnemyVisualConfiguration(type);
  const SpawnDatabaseEnemyAssetConfig* kind = SpawnDatabase::Instance()->FindKind(type);
  return kind ? kind->looks : nullptr;
}

}  // namespace KTV
