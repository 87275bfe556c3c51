/*
 * Runs an endless level by game events. StartEndlessLevel seeds the wave draw, loads the first
 * waves and subscribes; game initialization lays two equal stretches of road, game start lets
 * signs and graves appear, and walking forward tops up waves and road when either runs short. Game
 * over unsubscribes and clears triggers and barriers, while signs and graves stay until the hub
 * loads. Signs and graves claim their places in one shared set, and spawned objects are kept in
 * deques with the oldest at the front.
 */
#include "game/levels/modes/EndlessLevelController.h"

#include "GCore/core/MissionState.h"
#include "base/Rounding.h"
#include "engine/core/Type.h"
#include "game/framework/EventsController.h"
#include "game/framework/camera/CameraStatistics.h"
#include "game/framework/pools/PoolManager.h"
#include "game/levels/DynamicPlayerBarrier.h"
#include "game/levels/GameplayStats.h"
#include "game/levels/Level.h"
#include "game/levels/LevelAssets.h"
#include "game/levels/SceneEnvironment.h"
#include "game/levels/WaveTrigger.h"
#include "game/levels/WaveTriggersInfo.h"
#include "game/levels/modes/GameplayScoreSign.h"
#include "game/player/PlayerMovementBoundsInfo.h"

namespace KTV {

void describe(engine::Type<EndlessLevelController>& type) {
  using T = EndlessLevelController;
  type.part(&T::draw_);
  type.field("waveTriggerPositionOffsetFromLeftLimit", &T::waveTriggerPositionOffsetFromLeftLimit_);
  type.field("endlessBossWaves", &T::endlessBossWaves_).required();
  type.field("waveTriggerPrefab", &T::waveTriggerPrefab_).required();
  type.field("dynamicPlayerBarrierPrefab", &T::dynamicPlayerBarrierPrefab_).required();
  type.field("spawnGameplayScoreGrave", &T::spawnGameplayScoreGrave_).required();
  type.field("tabelaPointStep", &T::tabelaPointStep_);
  type.field("gameplayScoreSignPrefab", &T::gameplayScoreSignPrefab_).required();
}
static engine::Registered<EndlessLevelController> registered;

namespace {

// Takes one object off the list and gives it back to the pool; a reference whose object is gone is
// just dropped. The list must not be empty.
template <class T>
void despawn(std::deque<engine::LifeRef<T>>& list, bool newest) {
  if (T* object = (newest ? list.back() : list.front()).get()) PoolManager::Despawn(object->object());
  newest ? list.pop_back() : list.pop_front();
}

template <class T>
void despawnAll(std::deque<engine::LifeRef<T>>& list) {
  while (!list.empty()) despawn(list, true);
}

}  // namespace

void EndlessLevelController::StartEndlessLevel(Level& level) {
  points_ = 0;
  gameStarted_ = false;
  endlessLevel_ = &level;
  const std::shared_ptr<kvlib::MissionState> mission = level.LevelBinderInterface()->getMissionState();
  // Without a mission the seed is 0, so such runs share one sequence of waves.
  draw_.Start(mission ? mission->seed : 0);
  spawnedObjectsData_.clear();
  // An earlier run may have ended far away: its right end and its passes are none of this one's.
  hasOffsetRightEndLimit_ = false;
  waveTriggersInfo_->SetPendingTriggersCount(0);

  level.SetEndlessWaves({});
  for (int i = 0; i < PRELOAD_WAVE_PAIRS_COUNT; ++i) addWavePair();

  using T = EndlessLevelController;
  stop();  // a replay begins while the last run still listens
  EventsController::OnGameStarted.add(base::method<&T::OnGameStarted>(this));
  EventsController::OnPlayerGoForward.add(base::method<&T::OnPlayerGoForward>(this));
  EventsController::OnGameOverWon.add(base::method<&T::OnGameOver>(this));
  EventsController::OnGameOverLost.add(base::method<&T::OnGameOver>(this));
  EventsController::OnGameInitialization.add(base::method<&T::OnGameInitialization>(this));
  // stop() leaves this handler in place, so it is taken off first, or a replay would add it twice.
  EventsController::OnGameHubLoaded.remove(base::method<&T::OnGameHubLoaded>(this));
  EventsController::OnGameHubLoaded.add(base::method<&T::OnGameHubLoaded>(this));
}

void EndlessLevelController::stop() {
  using T = EndlessLevelController;
  EventsController::OnGameStarted.remove(base::method<&T::OnGameStarted>(this));
  EventsController::OnPlayerGoForward.remove(base::method<&T::OnPlayerGoForward>(this));
  EventsController::OnGameOverWon.remove(base::method<&T::OnGameOver>(this));
  EventsController::OnGameOverLost.remove(base::method<&T::OnGameOver>(this));
  EventsController::OnGameInitialization.remove(base::method<&T::OnGameInitialization>(this));
  // From here on new road gets no signs, and scores that arrive are put aside instead of shown.
  gameStarted_ = false;
  clearSections();
}

// However the level ended: nothing of it stands in the next one.
void EndlessLevelController::OnGameHubLoaded() {
  EventsController::OnGameHubLoaded.remove(base::method<&EndlessLevelController::OnGameHubLoaded>(this));
  stop();
  ++run_;
  hasOffsetRightEndLimit_ = false;
  waitingScores_.clear();  // came after the player had fallen
  ResetSpawnedObjects();
}

// --- waves ---

// The tier's own wave opens the pair: it waits until the player has walked on.
void EndlessLevelController::addWavePair() {
  // Read before Next(), which may already move on to the following tier. There must be an entry
  // for each tier, as at() throws beyond the end.
  const WavesCollection& opening = *endlessBossWaves_.at(draw_.CurrentDifficultyIndex());
  const EndlessWaveDraw::Drawn drawn = draw_.Next();
  for (const WavesCollection* collection : {&opening, drawn.collection}) {
    auto wave = std::make_unique<Wave>(collection->Waves().at(0));
    wave->Initialize(endlessLevel_, drawn.ratio, draw_.Seed(), drawn.additive);
    endlessLevel_->AddEndlessWave(std::move(wave));
  }
}

void EndlessLevelController::OnPlayerGoForward() {
  const int waves = static_cast<int>(endlessLevel_->Waves().size());
  // With ten waves loaded, the first new pair comes at index 6, where 10 - 6 = 4. One call adds at
  // most one pair.
  if (waves - endlessLevel_->CurrentWaveIndex() <= MIN_WAVES_COUNT) addWavePair();
  if (waveTriggersInfo_->WaveTriggersCount() < 2) extendEndlessLevel();
}

// --- the road ---

void EndlessLevelController::OnGameInitialization() {
  const float left = playerMovementBoundsInfo_->LeftOuterLimitPositionX();
  // The flag says that the road was lengthened since StartEndlessLevel; the right end then goes
  // back to one stretch from the left. This must precede the measuring below: with limits 0 and
  // 50, one extension would otherwise make the length 100 instead of 50.
  if (std::exchange(hasOffsetRightEndLimit_, false)) {
    playerMovementBoundsInfo_->ForceMoveRightEnvironmentEndTransformPositionX(left + distanceBetweenEndLimites_);
  }
  clearSections();
  const float right = playerMovementBoundsInfo_->RightOuterLimitPositionX();
  distanceBetweenEndLimites_ = std::abs(left - right);
  spawnBarrier(left);
  spawnWaveTrigger(left + waveTriggerPositionOffsetFromLeftLimit_);
  spawnBarrier(right);
  extendEndlessLevel();
}

// Adds one stretch at the right end. With limits 0 and 50 and an offset of 10, initialization puts
// barriers at 0 and 50 and a trigger at 10; the first extension then moves the end to 100 and adds
// a trigger at 60 and a barrier at 100.
void EndlessLevelController::extendEndlessLevel() {
  const float right = playerMovementBoundsInfo_->RightOuterLimitPositionX();
  hasOffsetRightEndLimit_ = true;
  playerMovementBoundsInfo_->ForceMoveRightEnvironmentEndTransformPositionX(right + distanceBetweenEndLimites_);
  // Looked up before the new trigger is spawned, so the ground colliders get the x of the previous
  // stretch's trigger, 10 in that example.
  if (const WaveTrigger* newest = waveTriggers_.empty() ? nullptr : waveTriggers_.back().get()) {
    sceneEnvironmentInfo_->SceneEnvironment()->ForceOffsetGroundCollidersX(newest->object().worldPosition().x);
  }
  spawnWaveTrigger(right + waveTriggerPositionOffsetFromLeftLimit_);
  spawnBarrier(right + distanceBetweenEndLimites_);
  // The first extension leaves two triggers and three barriers, so both lists pass their limits
  // together at the third and lose their oldest from then on.
  if (waveTriggers_.size() > MAX_TRIGGERS) despawn(waveTriggers_, false);
  if (dynamicPlayerBarriers_.size() > MAX_BARRIERS) despawn(dynamicPlayerBarriers_, false);
  spawnScoreSigns();
}

void EndlessLevelController::spawnWaveTrigger(float x) {
  WaveTrigger& trigger = PoolManager::Spawn(*waveTriggerPrefab_, {x, 0});
  trigger.ForceInit();
  waveTriggers_.emplace_back(&trigger);
}

void EndlessLevelController::spawnBarrier(float x) {
  DynamicPlayerBarrier& barrier = PoolManager::Spawn(*dynamicPlayerBarrierPrefab_, {x, 0});
  barrier.ForceInit();
  dynamicPlayerBarriers_.emplace_back(&barrier);
}

void EndlessLevelController::clearSections() {
  despawnAll(waveTriggers_);
  despawnAll(dynamicPlayerBarriers_);
}

// --- signs and graves ---

void EndlessLevelController::OnGameStarted() {
  gameStarted_ = true;
  spawnScoreSigns();
  const Scores scores = std::exchange(waitingScores_, {});
  if (!scores.empty()) OnSpawnGraves(scores, &waitingAvatars_);
}

// Claims x and the metre on each side: 40 also blocks 39 and 41, while 42 is still free. Places
// stay claimed after their object is despawned, until the next StartEndlessLevel.
bool EndlessLevelController::take(int x) {
  if (spawnedObjectsData_.count(x)) return false;
  spawnedObjectsData_.insert({x - 1, x, x + 1});
  return true;
}

// Sets signs up to half a camera width beyond the right limit and keeps in points_ where to go on.
// With start 5, end 70 and step 20 it passes 5 without a sign, sets 20 at 25, 40 at 45 and 60 at
// 65, and leaves points_ at 80. The step has to be positive for the loop to end.
void EndlessLevelController::spawnScoreSigns() {
  if (!gameStarted_) return;
  const float start = gameplayEndlessWalkDistanceStats_->GameStartPositionX();
  const int end =
      static_cast<int>(playerMovementBoundsInfo_->RightOuterLimitPositionX() + cameraStatistics_->HalfWidth());
  for (int x = static_cast<int>(start + static_cast<float>(points_)); x <= end; x += tabelaPointStep_) {
    if (points_ != 0 && take(x)) {
      GameplayScoreSign& sign = PoolManager::Spawn(*gameplayScoreSignPrefab_, {static_cast<float>(x), 0});
      sign.Initalize(points_);
      sign.object().setScale(1);
      scoreSigns_.emplace_back(&sign);
    }
    points_ += tabelaPointStep_;
  }
  if (scoreSigns_.size() > MAX_SIGNS) despawn(scoreSigns_, false);
}

// The friends' scores are asked for as the level is started, and come when they come: before the player stands on the
// road they wait for him.
void EndlessLevelController::OnSpawnGraves(const Scores& scores, const AvatarsByKey* avatarData) {
  if (!gameStarted_) {
    waitingScores_ = scores;
    waitingAvatars_ = avatarData ? *avatarData : AvatarsByKey();
    return;
  }
  // Counted before the new graves are added. With 13 standing, the ten oldest sink and three stay;
  // the list forgets them at once, but they return to the pool only when hidden.
  if (graves_.size() > MAX_GRAVES) {
    for (size_t i = 0; i < MAX_GRAVES; ++i) {
      if (GameplayScoreGrave* grave = graves_.front().get()) {
        grave->Hide([](engine::Object& hidden) { PoolManager::Despawn(hidden); });
      }
      graves_.pop_front();
    }
  }
  for (const kvlib::FBScore& score : scores) spawnGrave(score, avatarData);
}

void EndlessLevelController::spawnGrave(const kvlib::FBScore& score, const AvatarsByKey* avatarData) {
  const float x = gameplayEndlessWalkDistanceStats_->GameStartPositionX() + static_cast<float>(score.score);
  if (!take(base::roundEven(x))) return;
  GameplayScoreGrave& grave = PoolManager::Spawn(*spawnGameplayScoreGrave_);
  // Has to run before the grave is moved, because it copies the container's world position into
  // setPosition and x would get in there too.
  grave.Initalize(score, avatarData);
  grave.object().setScale(1);
  grave.object().setWorldPosition({x, 0});
  graves_.emplace_back(&grave);
  grave.Show();
}

void EndlessLevelController::ResetSpawnedObjects() {
  despawnAll(graves_);
  despawnAll(scoreSigns_);
}

}  // namespace KTV
