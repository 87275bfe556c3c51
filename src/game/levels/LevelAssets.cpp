/*
 * Describes four small assets to the engine and answers the lookups of two: the gold for an arena
 * index, and the link between troopers and the levels to try them in. That link is followed by id
 * towards the level and by the level's skin type back towards the skin.
 */
#include "game/levels/LevelAssets.h"

#include <stdexcept>

#include "engine/core/Type.h"
#include "game/framework/PlayerSkinController.h"
#include "game/levels/Level.h"

namespace KTV {

void describe(engine::Type<WavesCollection>& type) { type.field("waves", &WavesCollection::waves_); }
void describe(engine::Type<ArenaRewardsInfo>& type) {
  type.field("arenaGoldReward", &ArenaRewardsInfo::arenaGoldReward_);
}
void describe(engine::Type<TryLevelToCardLinker>& type) {
  type.field("tryTrooper03Level", &TryLevelToCardLinker::tryTrooper03Level_);
  type.field("tryTrooper05Level", &TryLevelToCardLinker::tryTrooper05Level_);
  type.field("tryTrooper07Level", &TryLevelToCardLinker::tryTrooper07Level_);
}
void describe(engine::Type<LevelTesterSettings>& type) {
  type.field("startWaveIndex", &LevelTesterSettings::StartWaveIndex);
}
static engine::Registered<WavesCollection> registeredCollection;
static engine::Registered<ArenaRewardsInfo> registeredRewards;
static engine::Registered<TryLevelToCardLinker> registeredLinker;
static engine::Registered<LevelTesterSettings> registeredTester;

int ArenaRewardsInfo::GetArenaGoldReward(int arenaIndex) const {
  // With three rewards, index 2 is the last valid one and 3 throws. A negative index must be
  // caught before the cast, which would make it huge.
  if (arenaIndex < 0 || arenaIndex >= static_cast<int>(arenaGoldReward_.size())) {
    throw std::runtime_error("no gold is set for arena level " + std::to_string(arenaIndex));
  }
  return arenaGoldReward_[static_cast<size_t>(arenaIndex)];
}

// Ids must match exactly. A known id still gives null when its level isn't configured.
Level* TryLevelToCardLinker::GetTryTrooperLevel(const std::string& trooperId) const {
  if (trooperId == "ram") return tryTrooper03Level_;
  if (trooperId == "k47") return tryTrooper05Level_;
  if (trooperId == "vaska") return tryTrooper07Level_;
  return nullptr;
}

// Gives the skin itself, not an id, or null when the controller has none of that type.
PlayerSkin* TryLevelToCardLinker::GetTrooperId(Level& level) const {
  const auto& skins = playerSkinControllerInfo_->PlayerSkinController()->PlayerSkinsByPlayerSkinTypes();
  auto it = skins.find(level.PlayerSkin());
  return it == skins.end() ? nullptr : it->second;
}

}  // namespace KTV
