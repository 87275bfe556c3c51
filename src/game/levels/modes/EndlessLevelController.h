#pragma once

#include <deque>
#include <set>

#include "GCore/core/FBScore.h"
#include "engine/core/Object.h"
#include "engine/core/Only.h"
#include "game/levels/modes/EndlessWaveDraw.h"
#include "game/levels/modes/GameplayScoreGrave.h"

namespace KTV {

class DynamicPlayerBarrier;
class GameplayScoreSign;
class WaveTrigger;

// Lengthens an endless level as the player walks on: more road, more waves, signs that count the metres, and graves
// where friends have fallen.
class EndlessLevelController : public engine::Asset {
 public:
  using Scores = std::vector<kvlib::FBScore>;

  void StartEndlessLevel(Level& level);
  void OnSpawnGraves(const Scores& scores, const AvatarsByKey* avatarData);  // may come at any time
  int Run() const { return run_; }  // tells whether what was asked for a run comes too late for it
  void ResetSpawnedObjects();       // the graves and the signs

 private:
  friend void describe(engine::Type<EndlessLevelController>& type);
  static constexpr int PRELOAD_WAVE_PAIRS_COUNT = 5;
  static constexpr int MIN_WAVES_COUNT = 4;
  static constexpr size_t MAX_TRIGGERS = 3, MAX_BARRIERS = 4, MAX_SIGNS = 5, MAX_GRAVES = 10;

  void OnGameInitialization();
  void OnGameStarted();
  void OnPlayerGoForward();
  void OnGameOver(bool isTutorial) { stop(); }
  void OnGameHubLoaded();
  void stop();
  void addWavePair();
  void extendEndlessLevel();
  void spawnWaveTrigger(float x);
  void spawnBarrier(float x);
  void clearSections();
  void spawnScoreSigns();
  void spawnGrave(const kvlib::FBScore& score, const AvatarsByKey* avatarData);
  bool take(int x);  // a place for a sign or a grave

  EndlessWaveDraw draw_;
  float waveTriggerPositionOffsetFromLeftLimit_ = 10;
  std::vector<WavesCollection*> endlessBossWaves_;  // by tier
  WaveTrigger* waveTriggerPrefab_ = nullptr;
  DynamicPlayerBarrier* dynamicPlayerBarrierPrefab_ = nullptr;
  engine::Only<WaveTriggersInfo> waveTriggersInfo_;
  engine::Only<PlayerMovementBoundsInfo> playerMovementBoundsInfo_;
  engine::Only<SceneEnvironmentInfo> sceneEnvironmentInfo_;
  engine::Only<CameraStatistics> cameraStatistics_;
  engine::Only<GameplayEndlessWalkDistanceStats> gameplayEndlessWalkDistanceStats_;
  GameplayScoreGrave* spawnGameplayScoreGrave_ = nullptr;
  int tabelaPointStep_ = 20;  // metres between two signs
  GameplayScoreSign* gameplayScoreSignPrefab_ = nullptr;

  Level* endlessLevel_ = nullptr;
  bool hasOffsetRightEndLimit_ = false;
  float distanceBetweenEndLimites_ = 0;
  std::deque<engine::LifeRef<WaveTrigger>> waveTriggers_;
  std::deque<engine::LifeRef<DynamicPlayerBarrier>> dynamicPlayerBarriers_;
  std::deque<engine::LifeRef<GameplayScoreSign>> scoreSigns_;
  std::deque<engine::LifeRef<GameplayScoreGrave>> graves_;
  std::set<int> spawnedObjectsData_;  // where signs and graves stand
  bool gameStarted_ = false;
  int run_ = 0;
  int points_ = 0;        // metres on the next sign
  Scores waitingScores_;  // of friends, until the player stands on the road
  AvatarsByKey waitingAvatars_;
};

}  // namespace KTV
