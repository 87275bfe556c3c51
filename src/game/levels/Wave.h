/*
 * Keeps a wave's configuration and the state of its current run side by side. The configuration is
 * bound to fields by describe, Initialize ties the wave to a level, and Spawn then sets the
 * counters as it goes. The number of enemies left is derived from three counters and not stored,
 * so these must be cleared together.
 */
#pragma once

#include "base/Handle.h"
#include "engine/core/Routine.h"
#include "game/enemies/IEnemyKillListener.h"
#include "game/framework/Types.h"
#include "game/levels/SpawnSettings.h"

namespace KTV {

// When a wave may start.
enum class WaveSpawnCondition {
  // The number itself is used: divided by 100, it is the share that must be killed.
  Percentage0 = 0,
  Percentage25 = 25,
  Percentage50 = 50,
  Percentage75 = 75,
  Percentage100 = 100,  // killed of the last
  // Also used as a number, the most enemies that may be left. 1 to 5 don't collide with the
  // percentages.
  EnemiesLeft1 = 1,
  EnemiesLeft2,
  EnemiesLeft3,
  EnemiesLeft4,
  EnemiesLeft5,  // at most, of all earlier waves
  // From here on the values merely tell the conditions apart.
  DuringPreviousWave = 9000,
  AllWavesCompleted = 10000,
  AllWavesCompletedWithTimeout = 10500,
  Trigger = 11000,  // the player has passed a wave trigger
};
void describe(engine::Enum<WaveSpawnCondition>& names);

// A group of enemies that come together. Its enemies tell it of their deaths.
class Wave : public base::Referable, public IEnemyKillListener {
 public:
  static constexpr float MIN_SPAWN_DELAY_VARIATION = 0.75f;
  static constexpr float MAX_SPAWN_DELAY_VARIATION = 1.25f;
  // Seconds, counted from the end of the previous wave's spawning.
  static constexpr float SPAWN_CONDITION_TIMEOUT = 10.0f;

  Wave() = default;
  explicit Wave(const Wave& source);  // its configuration
  void Initialize(KTV::Level* level, float baseLevelDifficultyRatioOverride, int shuffleSeed,
                  float timeScaleOverrideAdditive);
  void Reset();

  bool IsSpawnConditionMet(const std::vector<Wave*>& allWaves, int previousWaveIndex,
                           KTV::WaveTriggersInfo& waveTriggersInfo, bool& isWaitingForTrigger);
  static bool AreAllWavesComplete(const std::vector<Wave*>& allWaves, int previousWaveIndex);
  // Brings its enemies, on the level's host. `allWaves` stays good as long as the routine runs.
  engine::Routine Spawn(const std::vector<Wave*>* allWaves, int previousWaveIndex);
  // Leaves an ordered wave as it is.
  void TryShuffleSpawnSettingsIndices();

  KTV::WaveSpawnCondition WaveSpawnCondition() const { return waveSpawnCondition_; }
  float InitialSpawnDelay() const { return initialSpawnDelay_; }
  float SpawnDuration() const { return spawnDuration_; }
  const std::vector<KTV::SpawnSettings>& SpawnSettings() const { return spawnSettings_; }

  // With 8 planned, 2 additional and 7 killed, the total is 10 and EnemiesLeft gives 3.
  int TotalEnemiesCount() const { return enemiesToSpawnCount_ + additionallySpawnedCount_; }
  int EnemiesLeft() const { return TotalEnemiesCount() - killedEnemiesCount_; }
  float CurrentKillProgressPercentage() const;  // a fraction
  bool IsSingleEnemyWave() const;
  float LastSpawnedEnemyHealthPercentage() const;
  float TotalWaveHealth();
  bool IsSpawning() const { return isSpawning_; }
  int KilledEnemiesCount() const { return killedEnemiesCount_; }
  float KilledEnemiesTotalHealth() const { return killedEnemiesTotalHealth_; }
  bool IsInitialized() const { return isInitialized_; }
  float BaseLevelDifficultyRatio() const { return baseLevelDifficultyRatio_; }
  float TimeScaleOverrideAdditive() const { return timeScaleOverrideAdditive_; }
  float CachedTotalWaveHealth() const { return cachedTotalWaveHealth_; }

  void OnEnemyKilled(EnemyAsset& enemy, EnemySpawnSource enemySpawnSource) override;
  void OnAdditionalEnemiesSpawned(int additionalCount) override;

 private:
  friend void describe(engine::Type<Wave>& type);
  void buildSpawnOrder();
  EnemyController* spawnAt(size_t position);  // in the spawn order; may be none
  KTV::WaveSpawnCondition waveSpawnCondition_ = KTV::WaveSpawnCondition::Percentage0;
  float initialSpawnDelay_ = 0;
  // The whole span of an ordinary wave, but the pause between spawns for a companion. Spawn sets
  // it to 0 for an ordinary wave of fewer than two slots.
  float spawnDuration_ = 0;
  bool isOrdered_ = false;
  std::vector<KTV::SpawnSettings> spawnSettings_;

  bool isInitialized_ = false;
  // Must be set before Spawn, IsSingleEnemyWave or TotalWaveHealth, which need it for spawn
  // counts.
  KTV::Level* level_ = nullptr;
  float baseLevelDifficultyRatio_ = 1;
  float timeScaleOverrideAdditive_ = 1;
  // Negative means a shuffle without a seed.
  int shuffleSeed_ = -1;
  // Indices into spawnSettings_, one for each slot, gaps included.
  std::vector<int> spawnSettingsIndices_;
  int emptySpawnSettingIndicesCount_ = 0;
  int enemiesToSpawnCount_ = 0;
  int killedEnemiesCount_ = 0;
  int additionallySpawnedCount_ = 0;
  float killedEnemiesTotalHealth_ = 0;
  float cachedTotalWaveHealth_ = 0;
  bool isSpawning_ = false;
  // Game time; 0 before and during spawning.
  double spawnCompleteTime_ = 0;
  // Emptied when that enemy is killed or a later slot brings none.
  base::Ref<EnemyController> lastSpawnedEnemy_;
};
void describe(engine::Type<Wave>& type);

}  // namespace KTV
