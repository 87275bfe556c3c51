// How a level is played: its waves one after another, the way forward, its end.
#include "GCore/core/EndLevelResult.h"
#include "base/Rounding.h"
#include "engine/tween/Tween.h"
#include "game/enemies/EnemyAsset.h"
#include "game/enemies/EnemyController.h"
#include "game/enemies/SpawnedEnemiesInfo.h"
#include "game/framework/AudioController.h"
#include "game/framework/EventsController.h"
#include "game/framework/GameController.h"
#include "game/framework/LevelController.h"
#include "game/framework/TimeController.h"
#include "game/levels/DynamicPlayerBarriersInfo.h"
#include "game/levels/GameplayStats.h"
#include "game/levels/Level.h"
#include "game/levels/WaveTriggersInfo.h"
#include "game/levels/modes/LevelObjectiveBase.h"
#include "game/levels/tutorial/TutorialController.h"
#include "game/levels/tutorial/TutorialTypes.h"
#include "game/player/Inventory.h"
#include "game/player/PlayerSkinType.h"
#include "game/player/PlayerStats.h"
#include "game/player/weapons/WeaponBase.h"
#include "ui/level/FingerTutorialData.h"
#include "ui/level/UIMessageController.h"

namespace KTV {

namespace {

constexpr float CHALLENGE_OPENING = 5;
constexpr float COMPLETE_SOUND_DELAY = 4;  // real seconds

LevelController& controller() { return *LevelController::Instance(); }

void setPendingAutoReload(bool pending) {
  if (WeaponBase* weapon = PlayerStats::Instance()->Inventory()->CurrentWeapon())
    weapon->SetHasPendingAutomaticReload(pending);
}

}  // namespace

// Prepares the waves and the clock, then leaves the play to the routine. The restart flag must be
// cleared before that routine starts, because it decides on the opening pause of a challenge.
void Level::StartLevel(engine::Component& spawnController, Action levelCompleteAction, bool isTutorial) {
  Reset();
  hasRestartedChallengeWaves_ = false;
  startLevelTime_ = TimeController::GameTime();
  spawnController.start(run(&spawnController, std::move(levelCompleteAction)));
  // A tutorial run isn't announced to the game core, so it can start without a binder.
  if (!isTutorial) levelBinderInterface_->startLevel();
}

void Level::Reset() {
  for (Wave* wave : Waves()) wave->Reset();
}

bool Level::IsAnyWaveSpawning() const {
  for (const Wave* wave : allWaves_) {
    if (wave->IsSpawning()) return true;
  }
  return false;
}

bool Level::IsFightWon() {
  const std::vector<Wave*>& waves = Waves();
  // The index is that of the last wave begun, and -1 before the first one when the run starts at
  // 0. With 5 waves this can hold only from index 4 on.
  return currentWaveIndex_ + 1 == static_cast<int>(waves.size()) && Wave::AreAllWavesComplete(waves, currentWaveIndex_);
}

// The arguments are taken by value because the routine outlives the call to StartLevel; references
// would dangle after its first wait.
engine::Routine Level::run(base::Ref<engine::Component> spawnController, Action levelCompleteAction) {
  const std::vector<Wave*>& waves = Waves();
  // A level without waves ends here and never calls levelCompleteAction.
  if (waves.empty()) co_return;
  WaveTriggersInfo& triggers = *controller().WaveTriggersInfo();

  for (;;) {  // a challenge whose waves are cleared before its objective is met has them again
    isWaitingForTrigger_ = false;
    // With no value set, the next UpdateDynamicBarriers acts whether the way is to be open or
    // closed.
    isWayForwardOpen_.reset();
    hasCompletedAllWaves_ = false;
    baseLevelDifficultyRatio_ = 1;
    // One before the first wave, since the loop raises the index when a wave begins: a start index
    // of 2 gives 1 here, and waves[2] comes first.
    currentWaveIndex_ = startWaveIndex_ - 1;
    int arenaAllWavesCompletedCount = 0;

    if (levelType_ == LevelType::Challenge && !hasRestartedChallengeWaves_) {
      co_await engine::seconds(CHALLENGE_OPENING);
      // The clock starts again so that the pause doesn't count towards CurrentDuration. A repeated
      // round of a challenge skips both, and its time runs on.
      startLevelTime_ = TimeController::GameTime();
    } else if (levelType_ == LevelType::TryWeapon || levelType_ == LevelType::TryTrooper) {
      float duration = 0;
      controller().UIMessageControllerAccess()->Instance()->ShowGameplayTimer(duration);
      co_await engine::seconds(duration);
      startLevelTime_ = TimeController::GameTime();
    }

    // The size is read on each pass, so a wave that AddEndlessWave appends during the run still
    // gets its turn.
    while (currentWaveIndex_ + 1 < static_cast<int>(waves.size())) {
      Wave& wave = *waves[static_cast<size_t>(currentWaveIndex_ + 1)];
      while (!wave.IsSpawnConditionMet(waves, currentWaveIndex_, triggers, isWaitingForTrigger_)) {
        UpdateDynamicBarriers(false);
        co_await engine::nextFrame();
        // When this is true the level has already been completed in there, so the routine must end
        // at once; going on would complete it a second time.
        if (TryCompleteObjective(levelCompleteAction)) co_return;
      }
      if (hasAutoAimTutorial_ && startTutorialWaveIndex_ == currentWaveIndex_ + 1) showRapidTapHint(true);
      ++currentWaveIndex_;
      EventsController::TriggerOnWaveStarted(wave);

      const double spawnTime = TimeController::GameTime() + wave.InitialSpawnDelay();
      // Waits frame by frame instead of in one go, so that the barriers and the objective are
      // still looked after during the delay.
      while (spawnTime > TimeController::GameTime()) {
        UpdateDynamicBarriers(false);
        co_await engine::nextFrame();
        if (TryCompleteObjective(levelCompleteAction)) co_return;
      }
      // Only waves with this condition are counted: if waves 0 and 3 have it, their messages say 1
      // and 2. The objective needs no check during this wait, as arena levels have none.
      if (levelType_ == LevelType::Arena && wave.WaveSpawnCondition() == WaveSpawnCondition::AllWavesCompleted) {
        float duration = 0;
        controller().UIMessageControllerAccess()->Instance()->ShowGameplayMessageWave(++arenaAllWavesCompletedCount,
                                                                                      duration);
        setPendingAutoReload(true);
        co_await engine::seconds(duration + UIMessageController::ARENA_INIT_MESSAGE_DELAY);
        setPendingAutoReload(false);
      }
      // Set before the spawning starts, so that DifficultyRatio already speaks for this wave.
      baseLevelDifficultyRatio_ = wave.BaseLevelDifficultyRatio();
      // Spawning is a routine of its own, so the loop can look at the next wave while this one is
      // still coming. As the index has been raised, subtracting 1 names the same previous wave
      // that the spawn condition was given.
      spawnController->start(wave.Spawn(&waves, currentWaveIndex_ - 1));
      UpdateDynamicBarriers(false);
      co_await engine::nextFrame();
      if (TryCompleteObjective(levelCompleteAction)) co_return;
    }

    // All waves have come. The end.
    const SpawnedEnemiesInfo& enemies = *controller().SpawnedEnemiesInfo();
    bool isCleared = false;
    while (!isCleared) {
      co_await engine::nextFrame();
      if (TryCompleteObjective(levelCompleteAction)) co_return;
      // Between two spawns the field can be empty for a moment, which must not pass for the end.
      if (IsAnyWaveSpawning()) continue;
      // The flag lets this happen once per round, though the loop may go on for many frames until
      // the fallen have left the list.
      if (!hasCompletedAllWaves_ && enemies.AreAllEnemiesDead()) {
        hasCompletedAllWaves_ = true;
        controller().DynamicPlayerBarriersInfo()->DisableAllBarriers();
        if (levelType_ != LevelType::Challenge) playCompleteSound(COMPLETE_SOUND_DELAY);  // that one goes on
      }
      // With the pickup truck the level doesn't wait for the field to empty; it is over as soon as
      // nothing spawns any more.
      isCleared = playerSkin_ == PlayerSkinType::PickupTruck || enemies.SpawnedEnemiesCount() == 0;
    }
    if (levelType_ != LevelType::Challenge) break;
    co_await engine::nextFrame();
    hasRestartedChallengeWaves_ = true;
    // The top of the loop resets only the level's own state, so the waves have to be made ready
    // for another round here.
    Reset();
  }

  // Where the scene has triggers, the player must still walk on to one. The pass is then used up,
  // so that 1 pending becomes 0.
  if (triggers.WaveTriggersCount() > 0) {
    isWaitingForTrigger_ = true;
    UpdateDynamicBarriers(true);
    const WaveTriggersInfo* passes = &triggers;
    co_await engine::waitUntil([passes] { return passes->PendingTriggersCount() > 0; });
    triggers.SetPendingTriggersCount(triggers.PendingTriggersCount() - 1);
    isWaitingForTrigger_ = false;
  }
  CompleteLevel(levelCompleteAction);
}

// By then a quick player may be back in the hub, whose music goes on.
void Level::playCompleteSound(float delay) {
  engine::callAfter(delay,
                    [this] {
                      if (controller().GameController()->GameState() == GameState::Hub) return;
                      audioController_->DeactivateAllAmbientSound();
                      audioController_->PlaySoundGroupAndForget(completeLevelSound_);
                    })
      .owner(*this)
      .unscaled();
}

// Asks the objective for its state on each call, so the run calls it once after each frame it
// waits. When the objective is met, this kills whoever is left, completes the level and returns
// true.
bool Level::TryCompleteObjective(const Action& levelCompleteAction) {
  LevelObjectiveBase* objective = LevelObjective();
  if (!objective || !objective->IsCompleteUpdate()) return false;
  const std::vector<EnemyAsset*> enemies = controller().SpawnedEnemiesInfo()->SpawnedEnemies();  // they leave it
  for (EnemyAsset* enemy : enemies) {
    EnemyController* living = enemy->AttachedEnemyController();
    if (living && living->IsAlive()) living->SuddenDeath();
  }
  // No delay here, and no second sound: the end of the waves stays silent in a challenge.
  playCompleteSound(0);
  CompleteLevel(levelCompleteAction);
  return true;
}

void Level::CompleteLevel(const Action& levelCompleteAction) {
  controller().DynamicPlayerBarriersInfo()->OpenWayForward();
  levelCompleteAction();
}

void Level::UpdateDynamicBarriers(bool isLast) {
  const KTV::TutorialControllerInfo* info = TutorialControllerInfo();
  const TutorialController* tutorial = info ? info->TutorialController() : nullptr;
  if (tutorial && !tutorial->IsComplete()) return;  // its steps move the barriers
  // Called each frame, but goes on only when the state changes, so messages and barriers aren't
  // triggered over and over. An optional without a value equals neither true nor false, which lets
  // the first call through.
  if (isWayForwardOpen_ == isWaitingForTrigger_) return;
  isWayForwardOpen_ = isWaitingForTrigger_;
  DynamicPlayerBarriersInfo& barriers = *controller().DynamicPlayerBarriersInfo();
  UIMessageController& messages = *controller().UIMessageControllerAccess()->Instance();
  if (isWaitingForTrigger_) {
    // The wave to come is meant: a stop index of 3 hides the hint when the way opens after wave 2.
    if (hasAutoAimTutorial_ && stopTutorialWaveIndex_ == currentWaveIndex_ + 1) showRapidTapHint(false);
    barriers.OpenWayForward();
    messages.ShowGoForwardImage(isLast);
  } else {
    barriers.CloseWayForward();
    messages.HideGoForwardImage();
  }
  setPendingAutoReload(isWaitingForTrigger_);
}

void Level::showRapidTapHint(bool show) const {
  constexpr auto MESSAGE = TutorialMessageType::TapShootRapidly;
  constexpr auto PART = FingerTutorialData::TutorialHelperPart::TH_PART_TAP_SHOOT_RAPIDLY;
  UIMessageController& messages = *controller().UIMessageControllerAccess()->Instance();
  if (show) {
    messages.ShowTutorialGlava();
    messages.ShowTutorialMessage(MESSAGE);
    fingerTutorialData_->StartTutorialHelper(PART);
  } else {
    messages.HideTutorialGlava();
    messages.HideTutorialMessage(MESSAGE);
    fingerTutorialData_->StopTutorialHelper(PART);
  }
}

void Level::EndLevel(bool isCompleted, int starsCount) {
  const UIMessageController* messages = controller().UIMessageControllerAccess()->Instance();
  // The hint can still be showing if the level ends before the wave that would hide it.
  if (hasAutoAimTutorial_ && messages->InTutorialGlavaState()) showRapidTapHint(false);
  WeaponBase* weapon = PlayerStats::Instance()->Inventory()->CurrentWeapon();
  // Only the weapon in hand at the end counts; without one the accuracy is reported as 0.
  const int hitPercentage = weapon ? controller().GameplayAccuracyStats()->GetAccuracy(weapon->getId()) : 0;
  // Turns a fraction into whole percent: 0.756 becomes 76.
  const int remainingHealth = base::roundEven(PlayerStats::Instance()->CurrentHealthPercentage() * 100);
  levelBinderInterface_->endLevelPhaseOne(
      isCompleted, starsCount, hitPercentage, base::roundEven(CurrentDuration()), remainingHealth,
      controller().GameplayAimInputStats()->GetAutoAimPercentage(),
      base::roundEven(controller().GameplayEndlessWalkDistanceStats()->WalkRightDistance()));
}

// Second half of the ending: EndLevel hands over the figures, and this passes on who wants the
// result. Both need a bound level.
void Level::SetEndLevelResultCallback(std::function<void(std::shared_ptr<kvlib::EndLevelResult>)> callback) {
  levelBinderInterface_->endLevelPhaseTwo(std::move(callback));
}

}  // namespace KTV
