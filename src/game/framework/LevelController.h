/*
 * Keeps the worlds and remembers which world and level are current, as plain pointers that start
 * out null. The current level and a tutorial level are tracked apart, each with its own pointer
 * and playing flag; a tutorial also has two callbacks for its end. Other classes ask for this
 * state here, and SpawnController hands itself in as the host when a run starts.
 */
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

  static engine::Only<LevelController> Instance() { return {}; }

  // At the start of the game, in this order, with GCore::setWorldData() between them.
  void CacheEnabledWorlds();
  void Initialize();

  void UpdateCurrentLevel(World* world, Level* level);
  // `host` runs the level's routines.
  void StartCurrentLevel(engine::Component& host);
  // SpawnController forwards to this with itself as `host` and moves both callbacks in, so they
  // belong to this call and no longer to the caller.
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

  // Returns the live list, not a copy: a caller that keeps the reference sees later changes, and
  // must not loop over it while it is being filled.
  const std::vector<World*>& Worlds() const { return enabledWorlds_; }
  // The five special worlds are members, so these pointers are never null and stay good as long as
  // the controller does.
  World* ArenaWorld() { return &arenaWorld_; }
  World* ChallengesWorld() { return &challengesWorld_; }
  World* TryWorld() { return &tryWorld_; }
  World* EndlessWorld() { return &endlessWorld_; }
  World* DefenseWorld() { return &defenseWorld_; }
  World* CurrentWorld() const { return currentWorld_; }  // the next one as soon as all of its levels are won
  World* WorldOfCurrentLevel();                          // also after its end
  // Null until a level has been chosen, so callers test it first, as SpawnController does before
  // it starts a run.
  Level* CurrentLevel() const { return currentLevel_; }
  Level* CurrentTutorialLevel() const { return currentTutorialLevel_; }
  bool IsPlayingCurrentLevel() const { return isPlayingCurrentLevel_; }
  bool IsPlayingTutorialLevel() const { return isPlayingTutorialLevel_; }

  // Inside the class the method's name hides the class of the same name, which is why these return
  // types are written with KTV:: in front.
  engine::Only<KTV::GameController> GameController() const { return {}; }
  engine::Only<KTV::AudioController> AudioController() const { return {}; }
  engine::Only<KTV::SceneTransitionController> SceneTransitionController() const { return {}; }
  engine::Only<KTV::GameplayAccuracyStats> GameplayAccuracyStats() const { return {}; }
  engine::Only<KTV::GameplayAimInputStats> GameplayAimInputStats() const { return {}; }
  engine::Only<KTV::GameplayEndlessWalkDistanceStats> GameplayEndlessWalkDistanceStats() const { return {}; }
  engine::Only<KTV::SpawnedEnemiesInfo> SpawnedEnemiesInfo() const { return {}; }
  engine::Only<KTV::SlowMotionController> SlowMotionController() const { return {}; }
  engine::Only<KTV::UIMessageControllerAccess> UIMessageControllerAccess() const { return {}; }
  engine::Only<KTV::WaveTriggersInfo> WaveTriggersInfo() const { return {}; }
  engine::Only<KTV::DynamicPlayerBarriersInfo> DynamicPlayerBarriersInfo() const { return {}; }
  engine::Only<KTV::ArenaRewardsInfo> ArenaRewardsInfo() const { return {}; }
  engine::Only<KTV::BoosterController> BoosterController() const { return {}; }

 private:
  friend void describe(engine::Type<LevelController>& type);

  // A vector moves its elements when it grows, so the list must keep its size once somebody holds
  // a World* into it.
  std::vector<World> worlds_;
  World arenaWorld_, challengesWorld_, tryWorld_, endlessWorld_, defenseWorld_;
  engine::Only<RunningTutorialsInfo> runningTutorialsInfo_;
  std::string boostersPlaylist_ = "[No Playlist]";

  std::vector<World*> enabledWorlds_;
  World* currentWorld_ = nullptr;
  Level* currentLevel_ = nullptr;
  Level* currentTutorialLevel_ = nullptr;
  bool isPlayingCurrentLevel_ = false;
  bool isPlayingTutorialLevel_ = false;
  // Both callbacks start out empty, and calling an empty std::function throws
  // std::bad_function_call.
  std::function<void()> tutorialLevelCompleteAction_;
  std::function<void(EnemyAsset*)> tutorialLevelFailAction_;
};

}  // namespace KTV
