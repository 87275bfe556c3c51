#pragma once

#include "engine/core/Asset.h"
#include "engine/core/Only.h"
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

  engine::Only<KTV::GameController> GameController() const { return gameController_; }
  engine::Only<KTV::AudioController> AudioController() const { return audioController_; }
  engine::Only<KTV::SceneTransitionController> SceneTransitionController() const { return sceneTransitionController_; }
  engine::Only<KTV::GameplayAccuracyStats> GameplayAccuracyStats() const { return gameplayAccuracyStats_; }
  engine::Only<KTV::GameplayAimInputStats> GameplayAimInputStats() const { return gameplayAimInputStats_; }
  engine::Only<KTV::GameplayEndlessWalkDistanceStats> GameplayEndlessWalkDistanceStats() const {
    return gameplayEndlessWalkDistanceStats_;
  }
  engine::Only<KTV::SpawnedEnemiesInfo> SpawnedEnemiesInfo() const { return spawnedEnemiesInfo_; }
  KTV::SlowMotionController* SlowMotionController() const { return slowMotionController_; }
  engine::Only<KTV::UIMessageControllerAccess> UIMessageControllerAccess() const { return uiMessageControllerAccess_; }
  engine::Only<KTV::WaveTriggersInfo> WaveTriggersInfo() const { return waveTriggersInfo_; }
  engine::Only<KTV::DynamicPlayerBarriersInfo> DynamicPlayerBarriersInfo() const { return dynamicPlayerBarriersInfo_; }
  engine::Only<KTV::ArenaRewardsInfo> ArenaRewardsInfo() const { return arenaRewardsInfo_; }
  engine::Only<KTV::BoosterController> BoosterController() const { return boosterController_; }

  void onEnable() override;
  void onDisable() override;

 private:
  friend void describe(engine::Type<LevelController>& type);

  static inline LevelController* instance_ = nullptr;

  std::vector<World> worlds_;
  World arenaWorld_, challengesWorld_, tryWorld_, endlessWorld_, defenseWorld_;
  engine::Only<KTV::GameController> gameController_;
  engine::Only<KTV::AudioController> audioController_;
  engine::Only<KTV::SceneTransitionController> sceneTransitionController_;
  engine::Only<KTV::GameplayAccuracyStats> gameplayAccuracyStats_;
  engine::Only<KTV::GameplayAimInputStats> gameplayAimInputStats_;
  engine::Only<KTV::GameplayEndlessWalkDistanceStats> gameplayEndlessWalkDistanceStats_;
  engine::Only<KTV::SpawnedEnemiesInfo> spawnedEnemiesInfo_;
  KTV::SlowMotionController* slowMotionController_ = nullptr;
  engine::Only<KTV::UIMessageControllerAccess> uiMessageControllerAccess_;
  engine::Only<KTV::WaveTriggersInfo> waveTriggersInfo_;
  engine::Only<KTV::DynamicPlayerBarriersInfo> dynamicPlayerBarriersInfo_;
  engine::Only<KTV::ArenaRewardsInfo> arenaRewardsInfo_;
  engine::Only<KTV::BoosterController> boosterController_;
  engine::Only<RunningTutorialsInfo> runningTutorialsInfo_;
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
