#pragma once

#include "engine/core/Asset.h"
#include "game/framework/Types.h"
#include "game/levels/World.h"

namespace KTV {

// Knows the worlds, and which world and level are current. Starts a level's run and turns its end into stars, progress
// and the game's state.
class LevelController : public engine::Asset {
 public:
  static constexpr float THREE_STARS_THRESHOLD = 0.95f;
  static constexpr float TWO_STARS_THRESHOLD = 0.5f;

  static LevelController* Instance() { return instance_; }

  // At the start of the game, in this order, with GCore::setWorldData() between them.
  void CacheEnabledWorlds();
  void Initialize();

  void UpdateCurrentLevel(World* world, Level* level);
  // `host` runs the level's routines.
  void StartCurrentLevel(engine::Component& host);
  void StartTutorialLevel(Level& level, engine::Component& host, std::function<void()> completeAction,
                          std::function<void(EnemyAsset* lastHitBy)> failAction);
  void CompleteCurrentLevel();
  void FailCurrentLevel(EnemyAsset* lastHitByEnemy);  // may be none
  void SaveCompletedLevelProgress();
  void SaveFailedLevelProgress();
  int GetStarsCount() const;
  void PlayLevelAmbientSound();
  bool TryPlayBoosterSound();
  World* GetWorldById(const std::string& worldId);

  const std::vector<World*>& Worlds() const { return enabledWorlds_; }
  World* ArenaWorld() { return &arenaWorld_; }
  World* ChallengesWorld() { return &challengesWorld_; }
  World* TryWorld() { return &tryWorld_; }
  World* EndlessWorld() { return &endlessWorld_; }
  World* DefenseWorld() { return &defenseWorld_; }
  World* CurrentWorld() const { return currentWorld_; }  // the next one as soon as all of its levels are won
  World* WorldOfCurrentLevel();                          // also after its end
  Level* CurrentLevel() const { return currentLevel_; }
  Level* CurrentTutorialLevel() const { return currentTutorialLevel_; }
  bool IsPlayingCurrentLevel() const { return isPlayingCurrentLevel_; }
  bool IsPlayingTutorialLevel() const { return isPlayingTutorialLevel_; }

  KTV::GameController* GameController() const { return gameController_; }
  KTV::AudioController* AudioController() const { return audioController_; }
  KTV::SceneTransitionController* SceneTransitionController() const { return sceneTransitionController_; }
  KTV::GameplayAccuracyStats* GameplayAccuracyStats() const { return gameplayAccuracyStats_; }
  KTV::GameplayAimInputStats* GameplayAimInputStats() const { return gameplayAimInputStats_; }
  KTV::GameplayEndlessWalkDistanceStats* GameplayEndlessWalkDistanceStats() const {
    return gameplayEndlessWalkDistanceStats_;
  }
  KTV::SpawnedEnemiesInfo* SpawnedEnemiesInfo() const { return spawnedEnemiesInfo_; }
  KTV::SlowMotionController* SlowMotionController() const { return slowMotionController_; }
  KTV::UIMessageControllerAccess* UIMessageControllerAccess() const { return uiMessageControllerAccess_; }
  KTV::WaveTriggersInfo* WaveTriggersInfo() const { return waveTriggersInfo_; }
  KTV::DynamicPlayerBarriersInfo* DynamicPlayerBarriersInfo() const { return dynamicPlayerBarriersInfo_; }
  KTV::ArenaRewardsInfo* ArenaRewardsInfo() const { return arenaRewardsInfo_; }
  KTV::BoosterController* BoosterController() const { return boosterController_; }

  void onEnable() override;
  void onDisable() override;

 private:
  friend void describe(engine::Type<LevelController>& type);

  static inline LevelController* instance_ = nullptr;

  std::vector<World> worlds_;
  World arenaWorld_, challengesWorld_, tryWorld_, endlessWorld_, defenseWorld_;
  KTV::GameController* gameController_ = nullptr;
  KTV::AudioController* audioController_ = nullptr;
  KTV::SceneTransitionController* sceneTransitionController_ = nullptr;
  KTV::GameplayAccuracyStats* gameplayAccuracyStats_ = nullptr;
  KTV::GameplayAimInputStats* gameplayAimInputStats_ = nullptr;
  KTV::GameplayEndlessWalkDistanceStats* gameplayEndlessWalkDistanceStats_ = nullptr;
  KTV::SpawnedEnemiesInfo* spawnedEnemiesInfo_ = nullptr;
  KTV::SlowMotionController* slowMotionController_ = nullptr;
  KTV::UIMessageControllerAccess* uiMessageControllerAccess_ = nullptr;
  KTV::WaveTriggersInfo* waveTriggersInfo_ = nullptr;
  KTV::DynamicPlayerBarriersInfo* dynamicPlayerBarriersInfo_ = nullptr;
  KTV::ArenaRewardsInfo* arenaRewardsInfo_ = nullptr;
  KTV::BoosterController* boosterController_ = nullptr;
  RunningTutorialsInfo* runningTutorialsInfo_ = nullptr;
  std::string boostersPlaylist_ = "[No Playlist]";

  std::vector<World*> enabledWorlds_;
  World* currentWorld_ = nullptr;
  Level* currentLevel_ = nullptr;
  Level* currentTutorialLevel_ = nullptr;
  bool isPlayingCurrentLevel_ = false;
  bool isPlayingTutorialLevel_ = false;
  std::function<void()> tutorialLevelCompleteAction_;
  std::function<void(EnemyAsset*)> tutorialLevelFailAction_;
};

}  // namespace KTV
