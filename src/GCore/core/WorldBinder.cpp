#include "GCore/core/WorldBinder.h"

#include "GCore/core/GCore.h"
#include "GCore/core/ICard.h"
#include "GCore/core/InventoryInternal.h"
#include "GCore/core/LevelBinder.h"
#include "GCore/core/WorldData.h"
#include "GCore/core/WorldInterface.h"
#include "base/Log.h"
#include "engine/core/Format.h"

namespace kvlib {

namespace {

constexpr int FIRST_MONETIZATION_WORLD = 2;
constexpr int MONETIZATION_LEVELS[] = {4, 4, 3, 3, 2, 1, 1, 1};  // of the worlds from there on

}  // namespace

WorldBinder::WorldBinder(WorldBinder* previousCampaignWorld, int index, WorldInterface& world, Services services)
    : index_(index), worldInt_(world), services_(services) {
  worldInt_.setBinder(this);

  bool locked = false;
  for (LevelInterface* each : worldInt_.getLevels()) {
    const int i = static_cast<int>(levels_.size());
    levels_.push_back(std::make_unique<LevelBinder>(*this, i, *each, services));
    LevelBinder* level = levels_.back().get();
    if (i == 0) locked = isLocked();
    // A world that was won before it got this level: it is open like the others.
    if (level->isCampaignLevel() && isComplete() && level->isLocked()) services.worldData.unlock(level->getDataKey());

    if (!level->isEventLevel()) {
      if (!locked && !level->isLocked()) newestLevel_ = level;
    } else if (i == 0) {
      newestLevel_ = level;
    } else if (i == 1) {
      if (level->isComplete()) {
        newestLevel_ = nullptr;
      } else if (newestLevel_ && newestLevel_->isComplete()) {
        newestLevel_ = level;
      }
    } else if (!newestLevel_ && !level->isComplete()) {
      newestLevel_ = level;
    }
  }

  if (isCampaignWorld()) {
    previousWorld_ = previousCampaignWorld;
    if (previousWorld_) {
      prevWorldLevelsCount_ = previousWorld_->prevWorldLevelsCount_ + static_cast<int>(previousWorld_->levels_.size());
    }
  } else {
    index_ = 0;
    if (!newestLevel_ && !levels_.empty() && levels_.back()->isEventLevel()) newestLevel_ = levels_.back().get();
  }
}

WorldBinder::~WorldBinder() = default;

bool WorldBinder::isLocked() {
  if (!levels_.empty() && levels_.front()->isEventLevel()) return levels_.front()->isLocked();
  return index_ != 0 && services_.worldData.isLocked(getDataKey());
}

bool WorldBinder::isComplete() { return services_.worldData.isComplete(getDataKey()); }
bool WorldBinder::isSeen() { return index_ == 0 || services_.worldData.getSeen(getDataKey()); }
void WorldBinder::setSeen() { services_.worldData.setSeen(getDataKey()); }
bool WorldBinder::isCampaignWorld() { return !levels_.empty() && levels_.front()->isCampaignLevel(); }
std::string WorldBinder::getId() { return worldInt_.getId(); }
void WorldBinder::unlock() { services_.worldData.unlock(getDataKey()); }
void WorldBinder::complete() { services_.worldData.complete(getDataKey()); }

std::vector<LevelBinderInterface*> WorldBinder::getUnlockedAndUnseenLevels() {
  std::vector<LevelBinderInterface*> result;
  for (const auto& level : levels_) {
    if (!level->isLocked() && !level->isSeen()) result.push_back(level.get());
  }
  return result;
}

void WorldBinder::setLevelsSeen() {
  bool changed = false;
  for (const auto& level : levels_) {
    if (level->isLocked() || level->isSeen()) continue;
    level->setSeen();
    changed = true;
  }
  if (changed) services_.worldData.commit();
}

int WorldBinder::getMonetizationLevel() const {
  const int i = index_ - FIRST_MONETIZATION_WORLD;
  return i >= 0 && i < static_cast<int>(std::size(MONETIZATION_LEVELS)) ? MONETIZATION_LEVELS[i] : -1;
}

LevelBinder* WorldBinder::getNextLevel(LevelBinder& level) {
  const size_t next = static_cast<size_t>(level.getIndex()) + 1;
  return next < levels_.size() ? levels_[next].get() : nullptr;
}

WorldBinder* WorldBinder::getNextWorld() {
  if (!isCampaignWorld()) {
    throw std::runtime_error("There is no next world in non-campaign worlds. worldId: " + getId());
  }
  for (const auto& world : services_.core.getWorlds()) {
    if (world->index_ == index_ + 1) return world.get();
  }
  return nullptr;
}

void WorldBinder::startSimulation(LevelBinder& level, int hitPercentage) {
  base::Log::info(engine::format("=== Starting simulation for {0}, level: {1}, hit: {2}, difficulty ratio: {3}",
                                 getId(), level.getIndex(), hitPercentage, level.getDifficultyRatio()));
  if (ICard* weapon = services_.inventory.getEquippedWeapon()) {
    base::Log::info(engine::format("Weapon: {0}, level: {1}", weapon->getId(), weapon->getLevel()));
  }
  worldInt_.startSimulation(level.getIndex(), hitPercentage);
}

}  // namespace kvlib
