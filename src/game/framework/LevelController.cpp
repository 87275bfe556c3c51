/*
 * Picks the current world and level, runs a campaign or tutorial level to its end and chooses its
 * music. CacheEnabledWorlds has to come before Initialize, which numbers the cached worlds, and
 * UpdateCurrentLevel before StartCurrentLevel. Two flags tell which kind of level is running;
 * completing and failing read them to decide between saved progress with a game-over event and the
 * callbacks of the tutorial. Ending a level that isn't running throws.
 */
#include "game/framework/LevelController.h"

#include <stdexcept>

#include "GCore/core/GCore.h"
#include "GCore/core/ICard.h"
#include "base/Log.h"
#include "engine/core/Type.h"
#include "game/enemies/EnemyAsset.h"
#include "game/enemies/EnemyAssetType.h"
#include "game/enemies/SpawnedEnemiesInfo.h"
#include "game/framework/AudioController.h"
#include "game/framework/BoosterController.h"
#include "game/framework/GameController.h"
#include "game/framework/SlowMotionController.h"
#include "game/framework/analytics/DuskmarrowAnalytics.h"
#include "game/framework/scenes/SceneTransitionController.h"
#include "game/levels/DynamicPlayerBarriersInfo.h"
#include "game/levels/GameplayStats.h"
#include "game/levels/Level.h"
#include "game/levels/LevelAssets.h"
#include "game/levels/WaveTriggersInfo.h"
#include "game/levels/tutorial/TutorialController.h"
#include "game/player/Inventory.h"
#include "game/player/PlayerStats.h"
#include "game/player/weapons/WeaponBase.h"
#include "ui/level/UIMessageController.h"

namespace KTV {

void describe(engine::Type<LevelController>& type) {
  using T = LevelController;
  type.field("worlds", &T::worlds_).required();
  type.field("arenaWorld", &T::arenaWorld_).required();
  type.field("challengesWorld", &T::challengesWorld_).required();
  type.field("tryWorld", &T::tryWorld_).required();
  type.field("endlessWorld", &T::endlessWorld_).required();
  type.field("defenseWorld", &T::defenseWorld_).required();
  type.field("boostersPlaylist", &T::boostersPlaylist_);
}
static engine::Registered<LevelController> registered;

// --- worlds and levels ---

void LevelController::CacheEnabledWorlds() {
  // The list points into worlds_, so it has to be built again if that vector ever changes.
  enabledWorlds_.clear();
  for (World& world : worlds_) {
    if (world.IsEnabled()) enabledWorlds_.push_back(&world);
  }
}

void LevelController::Initialize() {
  // One count goes through the enabled worlds in turn, while each special world below starts from
  // 0 again.
  int total = 0;
  for (int i = 0; i < static_cast<int>(enabledWorlds_.size()); ++i) {
    enabledWorlds_[static_cast<size_t>(i)]->Initialize(i, total);
  }
  for (World* world : {&arenaWorld_, &challengesWorld_, &tryWorld_, &endlessWorld_, &defenseWorld_}) {
    total = 0;
    world->Initialize(0, total);
  }
  currentWorld_ = nullptr;
  for (World* world : enabledWorlds_) {
    // The last unlocked world wins: with the first two of three unlocked, it is the second. With
    // none it stays null.
    if (!world->IsLocked()) currentWorld_ = world;
  }
  currentLevel_ = nullptr;
}

void LevelController::UpdateCurrentLevel(World* world, Level* level) {
  base::Log::info("UPDATE CURRENT LEVEL: " + std::to_string(level->LevelTotalIndex()));
  currentWorld_ = world;
  currentLevel_ = level;
  if (level->AltLevel() && kvlib::GCore::get().getCampaignDifficulty() != CampaignDifficulty::Normal) {
    // The other version of the level takes over the binder before it becomes current, since the
    // world's id and the progress are reached through the current level.
    level->AltLevel()->setBinder(level->LevelBinderInterface());
    currentLevel_ = level->AltLevel();
  }
  // Choosing a level sets it back to its first wave, so another start wave has to be set after
  // this call.
  currentLevel_->SetStartWaveIndex(0);
}

World* LevelController::GetWorldById(const std::string& worldId) {
  std::vector<World*> all = enabledWorlds_;
  all.insert(all.end(), {&arenaWorld_, &challengesWorld_, &tryWorld_, &endlessWorld_, &defenseWorld_});
  for (World* world : all) {
    if (world->getId() == worldId) return world;
  }
  return nullptr;
}

World* LevelController::WorldOfCurrentLevel() {
  // Asks by the level's binder, so a current level needs one here. The result is null if no
  // enabled or special world has that id.
  return currentLevel_ ? GetWorldById(currentLevel_->LevelBinderInterface()->getWorldId()) : currentWorld_;
}

// --- the run ---

void LevelController::StartCurrentLevel(engine::Component& host) {
  // Set before the level starts, because CompleteCurrentLevel throws when neither flag is set.
  isPlayingCurrentLevel_ = true;
  currentLevel_->StartLevel(
      host, [this] { CompleteCurrentLevel(); }, false);
  PlayLevelAmbientSound();
}

void LevelController::StartTutorialLevel(Level& level, engine::Component& host, std::function<void()> completeAction,
                                         std::function<void(EnemyAsset* lastHitBy)> failAction) {
  currentTutorialLevel_ = &level;
  tutorialLevelCompleteAction_ = std::move(completeAction);
  tutorialLevelFailAction_ = std::move(failAction);
  isPlayingTutorialLevel_ = true;
  // Both kinds of level end in the same method, which tells them apart by the flags. No music is
  // started for a tutorial level.
  level.StartLevel(
      host, [this] { CompleteCurrentLevel(); }, true);
}

void LevelController::CompleteCurrentLevel() {
  UIMessageControllerAccess()->Instance()->HideGoForwardImage();
  if (WeaponBase* weapon = PlayerStats::Instance()->Inventory()->CurrentWeapon())
    weapon->SetHasPendingAutomaticReload(false);
  if (isPlayingCurrentLevel_) {
    // The flag falls before the events, so a listener that asks finds the level ended, and a
    // second completion isn't saved again.
    isPlayingCurrentLevel_ = false;
    // Saved before the event, so that its listeners find the result and, where it moves on, the
    // next world.
    SaveCompletedLevelProgress();
    GameController()->TriggerOnGameOverWon(false);
  } else if (isPlayingTutorialLevel_) {
    // The state is cleared before the action runs; done afterwards it would wipe out the tutorial
    // level that the action may have started.
    currentTutorialLevel_ = nullptr;
    isPlayingTutorialLevel_ = false;
    if (const auto next = tutorialLevelCompleteAction_) next();  // a copy: it may start the next tutorial level
  } else {
    throw std::logic_error("Not playing a level");
  }
}

void LevelController::SaveCompletedLevelProgress() {
  // Read before EndLevel, as a win may make the level complete.
  const bool wasComplete = currentLevel_->IsComplete();
  currentLevel_->EndLevel(true, GetStarsCount());
  // Indices count from 0: of 10 levels the one with index 9 is the last, 9 + 1 == 10.
  const bool isLast = currentLevel_->LevelIndex() + 1 == static_cast<int>(currentWorld_->Levels().size());
  if (wasComplete || !isLast) return;
  auto world = std::find(enabledWorlds_.begin(), enabledWorlds_.end(), currentWorld_);
  // Only the first win of a world's last level gets here. The last enabled world has no next one
  // and a special world isn't in the list, so in both cases the current world stays.
  if (world != enabledWorlds_.end() && std::next(world) != enabledWorlds_.end()) currentWorld_ = *std::next(world);
}

void LevelController::SaveFailedLevelProgress() { currentLevel_->EndLevel(false, 0); }

int LevelController::GetStarsCount() const {
  const float health = PlayerStats::Instance()->CurrentHealthPercentage();
  if (health >= THREE_STARS_THRESHOLD) return 3;
  // A won level gives at least one star, however low the health is.
  return health >= TWO_STARS_THRESHOLD ? 2 : 1;
}

void LevelController::FailCurrentLevel(EnemyAsset* lastHitByEnemy) {
  if (isPlayingCurrentLevel_) {
    isPlayingCurrentLevel_ = false;
    SaveFailedLevelProgress();
    GameController()->TriggerOnGameOverLost(false);
    SceneTransitionController()->OnGameOverLost(lastHitByEnemy);
  } else if (isPlayingTutorialLevel_) {
    const bool isSpider =
        lastHitByEnemy && lastHitByEnemy->EnemyAssetType() == EnemyAssetType::DEPRECATED_BossSpider01TutorialEncounter;
    // Has to come before the level is cleared below, as the report needs it.
    if (!isSpider) DuskmarrowAnalytics::Instance()->OnTutorialDeath(*currentTutorialLevel_, lastHitByEnemy);
    // Cleared before the event and the action, so that either may start the tutorial level anew.
    currentTutorialLevel_ = nullptr;
    isPlayingTutorialLevel_ = false;
    GameController()->TriggerOnGameOverLost(true);
    if (const auto next = tutorialLevelFailAction_) next(lastHitByEnemy);
  } else if (runningTutorialsInfo_->RunningTutorialsCount() > 0) {  // by an enemy that one of its steps brought
    GameController()->TriggerOnGameOverLost(true);
    runningTutorialsInfo_->FailRunningSteps();
  } else {
    throw std::logic_error("Not playing a level");
  }
}

// --- music ---

void LevelController::PlayLevelAmbientSound() {
  // Music of the boosters goes first; if it was started, the level's own must not replace it.
  if (TryPlayBoosterSound()) return;
  std::string playlist = currentLevel_->PlayAmbientPlaylist();
  // Only an empty name falls back to the world's playlist. A level that names NO_PLAYLIST keeps
  // it, and so doesn't get the world's music.
  if (playlist.empty()) playlist = currentWorld_->PlayAmbientPlaylist();
  AudioController()->ActivateWorldAmbientSound(playlist, currentLevel_->PlaylistIsNonInterrupted());
}

// Company makes a fight of its own: two boosters or more, one of them a companion.
bool LevelController::TryPlayBoosterSound() {
  const std::string& own = currentLevel_->PlayAmbientPlaylist();
  const auto isPlaylist = [](const std::string& name) {
    return !name.empty() && name != KTV::AudioController::NO_PLAYLIST;
  };
  // A boss level with a playlist of its own keeps it, whatever boosters are active.
  if (currentLevel_->LevelType() == LevelType::Boss && isPlaylist(own)) return false;
  int count = 0;
  bool hasCompanion = false;
  for (KTV::BoosterController::CardData* booster : BoosterController()->ActiveBoosters()) {
    const std::string id = booster->getId();
    const bool isCompanion = id == KTV::BoosterController::DRONE || id == KTV::BoosterController::TURRET ||
                             id == KTV::BoosterController::ROBOT;
    // Vehicles count for nothing here. Vest and drone make 2 with a companion and get the music;
    // vest and speed make 2 without one, and drone and tank only 1, so neither pair does.
    if (isCompanion || id == KTV::BoosterController::VEST || id == KTV::BoosterController::SPEED) ++count;
    hasCompanion |= isCompanion;
  }
  if (count < 2 || !hasCompanion || !isPlaylist(boostersPlaylist_)) return false;
  AudioController()->ActivateNonInteruptedWorldAmbientSound(boostersPlaylist_);
  return true;
}

}  // namespace KTV
