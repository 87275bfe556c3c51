/*
 * Spawns a group of enemies over time, counts those alive or still to come, and decides from the
 * earlier waves when this one may begin. Initialize comes first, because spawn counts depend on
 * the level. Spawn turns the configured entries into a list of slots, shuffles it unless the wave
 * is ordered, and walks it with pauses. Enemies report back through OnEnemyKilled and
 * OnAdditionalEnemiesSpawned, and later waves read the resulting counters in IsSpawnConditionMet.
 */
#include "game/levels/Wave.h"

#include <stdexcept>

#include "engine/core/Format.h"
#include "engine/core/Type.h"
#include "game/enemies/EnemyAsset.h"
#include "game/enemies/EnemyController.h"
#include "game/enemies/health/EnemyDamageControl.h"
#include "game/framework/TimeController.h"
#include "game/framework/helpers/RandomUtils.h"
#include "game/levels/Level.h"
#include "game/levels/SpawnDatabase.h"
#include "game/levels/WaveTriggersInfo.h"

namespace KTV {

using Condition = KTV::WaveSpawnCondition;

void describe(engine::Enum<Condition>& names) {
  names.value("Percentage0", Condition::Percentage0).value("Percentage25", Condition::Percentage25);
  names.value("Percentage50", Condition::Percentage50).value("Percentage75", Condition::Percentage75);
  names.value("Percentage100", Condition::Percentage100);
  names.value("EnemiesLeft1", Condition::EnemiesLeft1).value("EnemiesLeft2", Condition::EnemiesLeft2);
  names.value("EnemiesLeft3", Condition::EnemiesLeft3).value("EnemiesLeft4", Condition::EnemiesLeft4);
  names.value("EnemiesLeft5", Condition::EnemiesLeft5);
  names.value("DuringPreviousWave", Condition::DuringPreviousWave);
  names.value("AllWavesCompleted", Condition::AllWavesCompleted);
  names.value("AllWavesCompletedWithTimeout", Condition::AllWavesCompletedWithTimeout);
  names.value("Trigger", Condition::Trigger);
}

void describe(engine::Type<Wave>& type) {
  type.field("waveSpawnCondition", &Wave::waveSpawnCondition_);
  type.field("initialSpawnDelay", &Wave::initialSpawnDelay_);
  type.field("spawnDuration", &Wave::spawnDuration_);
  type.field("isOrdered", &Wave::isOrdered_);
  type.field("spawnSettings", &Wave::spawnSettings_).required();
}

// Copies the configuration alone. Level, counters and spawn order start from their defaults, so a
// copy needs its own Initialize before Spawn.
Wave::Wave(const Wave& source)
    : base::Referable(),
      waveSpawnCondition_(source.waveSpawnCondition_),
      initialSpawnDelay_(source.initialSpawnDelay_),
      spawnDuration_(source.spawnDuration_),
      isOrdered_(source.isOrdered_),
      spawnSettings_(source.spawnSettings_) {}

void Wave::Initialize(KTV::Level* level, float baseLevelDifficultyRatioOverride, int shuffleSeed,
                      float timeScaleOverrideAdditive) {
  level_ = level;
  baseLevelDifficultyRatio_ = baseLevelDifficultyRatioOverride;
  shuffleSeed_ = shuffleSeed;
  timeScaleOverrideAdditive_ = timeScaleOverrideAdditive;
  isInitialized_ = true;
}

// The spawn order and its gap count both stay. They belong together, and Spawn builds them only
// while the order is empty.
void Wave::Reset() {
  lastSpawnedEnemy_ = nullptr;
  spawnCompleteTime_ = 0;
  additionallySpawnedCount_ = 0;
  killedEnemiesTotalHealth_ = 0;
  enemiesToSpawnCount_ = 0;
  killedEnemiesCount_ = 0;
  cachedTotalWaveHealth_ = 0;
  isSpawning_ = false;
}

// --- when it may start ---

bool Wave::IsSpawnConditionMet(const std::vector<Wave*>& allWaves, int previousWaveIndex,
                               KTV::WaveTriggersInfo& waveTriggersInfo, bool& isWaitingForTrigger) {
  isWaitingForTrigger = false;
  if (waveSpawnCondition_ == Condition::Trigger) {
    if (waveTriggersInfo.PendingTriggersCount() > 0) {
      // Uses up one pass, so that one pass starts one wave. A caller that gets true must start the
      // wave, or the pass is lost.
      waveTriggersInfo.SetPendingTriggersCount(waveTriggersInfo.PendingTriggersCount() - 1);
      return true;
    }
    const bool areAllComplete = AreAllWavesComplete(allWaves, previousWaveIndex);
    // With no trigger left to pass, the wave would wait for good, so it comes once the earlier
    // ones are complete.
    if (waveTriggersInfo.WaveTriggersCount() == 0) return areAllComplete;
    isWaitingForTrigger = areAllComplete;
    return false;
  }
  if (previousWaveIndex < 0) return true;
  const Wave& previous = *allWaves[static_cast<size_t>(previousWaveIndex)];
  switch (waveSpawnCondition_) {
    case Condition::EnemiesLeft1:
    case Condition::EnemiesLeft2:
    case Condition::EnemiesLeft3:
    case Condition::EnemiesLeft4:
    case Condition::EnemiesLeft5: {
      // The condition's own number is the limit: EnemiesLeft2 is met with 1 and 1 left in two
      // earlier waves, but not with 2 and 1.
      int left = 0;
      for (int i = 0; i <= previousWaveIndex; ++i) left += allWaves[static_cast<size_t>(i)]->EnemiesLeft();
      return left <= static_cast<int>(waveSpawnCondition_);
    }
    case Condition::Percentage0:
    case Condition::Percentage25:
    case Condition::Percentage50:
    case Condition::Percentage75:
    case Condition::Percentage100: {
      const float part = static_cast<float>(waveSpawnCondition_) / 100.0f;
      // A kill count says nothing about a lone enemy until he is dead, so his health is used:
      // Percentage75 needs it at 0.25 or less.
      if (previous.IsSingleEnemyWave()) return previous.LastSpawnedEnemyHealthPercentage() <= 1 - part;
      // A total of zero passes at once and is kept out of the division. With 10 enemies,
      // Percentage75 is met at 8 kills (0.8) but not at 7 (0.7).
      return previous.TotalEnemiesCount() == 0 || previous.CurrentKillProgressPercentage() >= part;
    }
    case Condition::DuringPreviousWave:
      return true;
    case Condition::AllWavesCompletedWithTimeout:
      // A time of 0 means that spawning hasn't finished. If it finished at 100, this wave may come
      // from 110 on, even with enemies left.
      if (!previous.isSpawning_ && previous.spawnCompleteTime_ > 0 &&
          TimeController::GameTime() >= previous.spawnCompleteTime_ + SPAWN_CONDITION_TIMEOUT) {
        return true;
      }
      return AreAllWavesComplete(allWaves, previousWaveIndex);
    case Condition::AllWavesCompleted:
      return AreAllWavesComplete(allWaves, previousWaveIndex);
    case Condition::Trigger:
      break;
  }
  throw std::invalid_argument(
      engine::format("Unknown {0}: {1}", "waveSpawnCondition", static_cast<int>(waveSpawnCondition_)));
}

// With an index of -1 there is nothing to wait for, and the answer is true.
bool Wave::AreAllWavesComplete(const std::vector<Wave*>& allWaves, int previousWaveIndex) {
  for (int i = 0; i <= previousWaveIndex; ++i) {
    if (allWaves[static_cast<size_t>(i)]->EnemiesLeft() > 0) return false;
  }
  return true;
}

// --- spawning ---

void Wave::TryShuffleSpawnSettingsIndices() {
  if (isOrdered_) return;
  if (shuffleSeed_ < 0) {
    RandomUtils::Shuffle(spawnSettingsIndices_);
  } else {
    RandomUtils::ShuffleSeeded(spawnSettingsIndices_, shuffleSeed_);
  }
}

// Writes each entry's index once per spawn: counts of 2 and 1 give 0, 0, 1. Gaps get slots too and
// are tallied apart.
void Wave::buildSpawnOrder() {
  for (int i = 0; i < static_cast<int>(spawnSettings_.size()); ++i) {
    const KTV::SpawnSettings& entry = spawnSettings_[static_cast<size_t>(i)];
    const int count = entry.GetSpawnCount(*level_);
    if (entry.IsGap()) emptySpawnSettingIndicesCount_ += count;
    if (count > 0) spawnSettingsIndices_.insert(spawnSettingsIndices_.end(), static_cast<size_t>(count), i);
  }
}

EnemyController* Wave::spawnAt(size_t position) {
  const int entry = spawnSettingsIndices_[position];
  EnemyController* enemy = spawnSettings_[static_cast<size_t>(entry)].Spawn(*level_, *this);
  lastSpawnedEnemy_ = enemy;
  return enemy;
}

engine::Routine Wave::Spawn(const std::vector<Wave*>* allWaves, int previousWaveIndex) {
  isSpawning_ = true;
  spawnCompleteTime_ = 0;
  if (spawnSettingsIndices_.empty()) buildSpawnOrder();
  const size_t count = spawnSettingsIndices_.size();
  // Gaps take up time, but nobody dies for them; counted in, they would keep EnemiesLeft above
  // zero. Three slots with one gap make 2 enemies.
  enemiesToSpawnCount_ = static_cast<int>(count) - emptySpawnSettingIndicesCount_;
  TryShuffleSpawnSettingsIndices();

  const bool isCompanion = waveSpawnCondition_ == Condition::DuringPreviousWave;
  if (!isCompanion && count < 2) spawnDuration_ = 0;
  // For a companion the duration is itself the pause between spawns. Otherwise it is spread over
  // the intervals: 5 slots in 8 seconds give 2 seconds, which the variation turns into 1.5 to 2.5.
  const float spawnDelay =
      isCompanion ? spawnDuration_ : (count < 2 ? 0 : spawnDuration_ / static_cast<float>(count - 1));
  const auto variation = [] {
    return base::sharedRandom().range(MIN_SPAWN_DELAY_VARIATION, MAX_SPAWN_DELAY_VARIATION);
  };

  const Wave* previousWave = nullptr;  // the one that it accompanies
  // Passes over other companions on the way back, so several in a row accompany the same wave.
  for (int i = previousWaveIndex; isCompanion && i >= 0 && !previousWave; --i) {
    const Wave* wave = (*allWaves)[static_cast<size_t>(i)];
    if (wave->waveSpawnCondition_ != Condition::DuringPreviousWave) previousWave = wave;
  }

  if (previousWave && count > 0) {
    // How many will come depends on how long the other wave lasts, so the total starts at zero and
    // grows with each enemy that appears.
    enemiesToSpawnCount_ = 0;
    for (size_t position = 0; previousWave->EnemiesLeft() > 0;) {
      if (spawnAt(position)) ++additionallySpawnedCount_;
      if (++position == count) {
        position = 0;
        TryShuffleSpawnSettingsIndices();
        co_await TimeController::GetNewTimedWait(initialSpawnDelay_);
      }
      co_await TimeController::GetNewTimedWait(spawnDelay * variation());
    }
  } else {
    for (size_t position = 0; position < count; ++position) {
      spawnAt(position);
      // This pause follows the last slot too, so the wave still counts as spawning for that long.
      co_await TimeController::GetNewTimedWait(spawnDelay * variation());
    }
  }
  isSpawning_ = false;
  spawnCompleteTime_ = TimeController::GameTime();
}

// --- how it is doing ---

float Wave::CurrentKillProgressPercentage() const {
  return static_cast<float>(killedEnemiesCount_) / static_cast<float>(TotalEnemiesCount());
}

bool Wave::IsSingleEnemyWave() const {
  return spawnSettings_.size() == 1 && spawnSettings_.front().GetSpawnCount(*level_) == 1;
}

float Wave::LastSpawnedEnemyHealthPercentage() const {
  const EnemyController* enemy = lastSpawnedEnemy_.get();
  return enemy && enemy->IsAlive() ? enemy->DamageControl().CurrentGlobalHealthPercent01() : 0;
}

float Wave::TotalWaveHealth() {
  // A total of 0 isn't taken as cached and is worked out again.
  if (cachedTotalWaveHealth_ > 0) return cachedTotalWaveHealth_;
  for (const KTV::SpawnSettings& entry : spawnSettings_) {
    const EnemyAssetType type = entry.GetEnemyAssetType();
    if (type == EnemyAssetType::NONE) continue;
    cachedTotalWaveHealth_ += SpawnDatabase::Instance()->GetAssetConfig(type).DamageConfig()->TotalHealth() *
                              static_cast<float>(entry.GetSpawnCount(*level_));
  }
  return cachedTotalWaveHealth_;
}

void Wave::OnEnemyKilled(EnemyAsset& enemy, EnemySpawnSource enemySpawnSource) {
  ++killedEnemiesCount_;
  // A kill from another source counts as a kill but adds no health, as TotalWaveHealth covers the
  // configured entries alone.
  if (enemySpawnSource == EnemySpawnSource::Wave) {
    killedEnemiesTotalHealth_ +=
        SpawnDatabase::Instance()->GetAssetConfig(enemy.EnemyAssetType()).DamageConfig()->TotalHealth();
  }
  if (enemy.AttachedEnemyController() && lastSpawnedEnemy_ == enemy.AttachedEnemyController()) {
    lastSpawnedEnemy_ = nullptr;
  }
}

void Wave::OnAdditionalEnemiesSpawned(int additionalCount) { additionallySpawnedCount_ += additionalCount; }

}  // namespace KTV
