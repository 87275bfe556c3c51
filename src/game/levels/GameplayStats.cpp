/*
 * Keeps the figures of a play: accuracy and kills by weapon, the share of automatic aim, and the
 * progress through endless and defense levels. The first three collect counts or durations and
 * work out a result when asked. The other two take the length of a stage from the level when the
 * game starts, then report each checkpoint to the level as it is reached and set the next.
 */
#include "game/levels/GameplayStats.h"

#include <algorithm>
#include <cmath>
#include <numeric>

#include "base/Rounding.h"
#include "engine/core/Type.h"
#include "game/framework/LevelController.h"
#include "game/framework/TimeController.h"
#include "game/levels/Level.h"
#include "game/player/PlayerStats.h"

namespace KTV {

static engine::Registered<GameplayAccuracyStats> registeredAccuracy;
static engine::Registered<GameplayAimInputStats> registeredAim;
static engine::Registered<GameplayKillStats> registeredKills;
static engine::Registered<GameplayEndlessWalkDistanceStats> registeredDistance;
static engine::Registered<GameplayDefenseDurationStats> registeredDuration;

namespace {

int countOf(const GameplayStatsBase::CountByIds& counts, const std::string& id) {
  // An id that was never counted gives 0 and gets no entry by being asked for.
  auto it = counts.find(id);
  return it == counts.end() ? 0 : it->second;
}

// Without the test, a weapon that never fired would divide by zero; it gets 0 instead. 1 of 3
// gives 33, 2 of 3 gives 67.
int percent(float part, float whole) { return whole > 0 ? base::roundEven(part / whole * 100) : 0; }

// Null also stands for a level without a binder, so callers can use LevelBinderInterface() without
// asking again.
Level* levelOfType(LevelType type) {
  Level* level = LevelController::Instance()->CurrentLevel();
  return level && level->LevelType() == type && level->HasLevelBinderInterface() ? level : nullptr;
}

float playerX() { return PlayerStats::Instance()->PlayerTransform()->worldPosition().x; }

}  // namespace

void GameplayStatsBase::IncrementCount(CountByIds& countByIds, const std::string& id) {
  if (!id.empty()) ++countByIds[id];
}

// --- accuracy ---

void GameplayAccuracyStats::AddNewShot(const std::string& weaponId) {
  IncrementCount(shotsCountByWeaponIds_, weaponId);
}

void GameplayAccuracyStats::AddNewHit(const std::string& weaponId, double shotTime) {
  // A shot is known by its time, so one that strikes three enemies adds a single hit. Times are
  // compared exactly: each hit of a shot has to come with the very same value.
  if (weaponId.empty() || std::find(shotTimes_.begin(), shotTimes_.end(), shotTime) != shotTimes_.end()) return;
  shotTimes_.push_back(shotTime);
  IncrementCount(hitsCountByWeaponIds_, weaponId);
}

int GameplayAccuracyStats::GetAccuracy(const std::string& weaponId) const {
  return percent(static_cast<float>(countOf(hitsCountByWeaponIds_, weaponId)),
                 static_cast<float>(countOf(shotsCountByWeaponIds_, weaponId)));
}

void GameplayAccuracyStats::OnGameInitialization() {
  shotsCountByWeaponIds_.clear();
  hitsCountByWeaponIds_.clear();
}

void GameplayAccuracyStats::OnUpdate() {
  // A time is kept only to recognize further hits of its shot. Removal stops at the first time
  // that is recent enough, so an older one behind it stays until that one goes.
  const double forgotten = TimeController::GameTime() - CLEAN_UP_SHOTS_AFTER_TIME;
  while (!shotTimes_.empty() && shotTimes_.front() <= forgotten) shotTimes_.pop_front();
}

// --- aim ---

int GameplayAimInputStats::GetAutoAimPercentage() const {
  // Both are durations: 3 seconds with automatic aim and 1 without give 75.
  return percent(totalAutoAimInputDuration_, totalAutoAimInputDuration_ + totalAimInputDuration_);
}

void GameplayAimInputStats::OnGameInitialization() { totalAimInputDuration_ = totalAutoAimInputDuration_ = 0; }

void GameplayAimInputStats::OnUpdate() {
  const InputInformation& input = PlayerStats::Instance()->InputInformation();
  // Frames without fire input count for neither side, so the result is a share of the firing time,
  // not of the whole play.
  if (!input.HasFireInput()) return;
  (input.HasAutoAimInput() ? totalAutoAimInputDuration_ : totalAimInputDuration_) += TimeController::DeltaTime();
}

// --- kills ---

void GameplayKillStats::AddNewKill(const std::string& weaponId) { IncrementCount(killsCountByWeaponIds_, weaponId); }
int GameplayKillStats::GetKillCount(const std::string& weaponId) const {
  return countOf(killsCountByWeaponIds_, weaponId);
}
int GameplayKillStats::GetAllKillsCount() const {
  // Kills reported with an empty weapon id were never counted, so they are missing from this sum
  // too.
  return std::accumulate(killsCountByWeaponIds_.begin(), killsCountByWeaponIds_.end(), 0,
                         [](int sum, const auto& entry) { return sum + entry.second; });
}

// --- endless: metres ---

float GameplayEndlessWalkDistanceStats::GameStartPositionX() const { return gameStartPositionX_ - startWalkDistance; }
// The start is shifted left by startWalkDistance, which is thereby already walked when the game
// begins. Starting at 50 with a shift of 10, the player has covered 15 when he stands at 55.
// Walking back lessens it.
float GameplayEndlessWalkDistanceStats::WalkRightDistance() const { return playerX() - GameStartPositionX(); }

void GameplayEndlessWalkDistanceStats::OnGameStarted() {
  gameStartPositionX_ = playerX();
  // In other levels both values stay untouched, and OnUpdate returns before it would use them.
  if (Level* level = levelOfType(LevelType::Endless)) {
    nextCheckpointDistanceX_ = checkpointSizeX_ = level->LevelBinderInterface()->getProgressLen();
  }
}

void GameplayEndlessWalkDistanceStats::OnUpdate() {
  Level* level = levelOfType(LevelType::Endless);
  if (!level || WalkRightDistance() < static_cast<float>(nextCheckpointDistanceX_)) return;
  level->LevelBinderInterface()->setProgressRange(nextCheckpointDistanceX_);
  // Moves on by one checkpoint a frame at most. With a size of 100, a jump to 250 reports 100 in
  // this frame and 200 in the next, then waits for 300.
  nextCheckpointDistanceX_ += checkpointSizeX_;
}

// --- defense: seconds ---

void GameplayDefenseDurationStats::OnGameStarted() {
  if (Level* level = levelOfType(LevelType::Defense)) {
    nextCheckpointTime_ = checkpointDuration_ = level->LevelBinderInterface()->getProgressLen();
  }
}

void GameplayDefenseDurationStats::OnUpdate() {
  Level* level = levelOfType(LevelType::Defense);
  if (!level || level->CurrentDuration() < static_cast<float>(nextCheckpointTime_)) return;
  level->LevelBinderInterface()->setProgressRange(nextCheckpointTime_);
  // Counts on from the old target, not from the current duration, so delays don't add up: with
  // stages of 30 seconds, a frame at 30.4 still leaves the next checkpoint at 60.
  nextCheckpointTime_ += checkpointDuration_;
}

}  // namespace KTV
