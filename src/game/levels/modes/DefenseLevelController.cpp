/*
 * Keeps an endless level supplied with waves and fits the music to them. StartEndlessLevel draws
 * the first lots and begins to listen for events. From then on a starting wave may call for
 * another lot, and the first wave of a lot may set off a sting. Two tweens hold the delayed sound
 * steps, so that stop can cancel them when the game is won, lost or started again.
 */
#include "game/levels/modes/DefenseLevelController.h"

#include "GCore/core/MissionState.h"
#include "engine/core/Type.h"
#include "game/framework/AudioController.h"
#include "game/framework/EventsController.h"
#include "game/levels/Level.h"
#include "game/levels/LevelAssets.h"

namespace KTV {

void describe(engine::Type<DefenseLevelController>& type) {
  using T = DefenseLevelController;
  type.part(&T::draw_);
  type.field("worldAmbientSound", &T::worldAmbientSound_);
  type.field("introSound", &T::introSound_);
  type.field("newWaveSound", &T::newWaveSound_);
}
static engine::Registered<DefenseLevelController> registered;

void DefenseLevelController::StartEndlessLevel(Level& level) {
  waveIndexToPlaySound_.clear();
  endlessLevel_ = &level;
  introSoundPlayed_ = false;
  const std::shared_ptr<kvlib::MissionState> mission = level.LevelBinderInterface()->getMissionState();
  draw_.Start(mission ? mission->seed : 0);
  level.SetEndlessWaves({});
  // Five draws, not five waves, as one collection can hold several.
  for (int i = 0; i < PRELOAD_WAVES_COUNT; ++i) addNewEndlessLevelWaves();

  using T = DefenseLevelController;
  stop();  // a replay begins while the last run still listens
  EventsController::OnGameStarted.add(base::method<&T::OnGameStarted>(this));
  EventsController::OnWaveStarted.add(base::method<&T::OnWaveStarted>(this));
  EventsController::OnGameOverWon.add(base::method<&T::OnGameOver>(this));
  EventsController::OnGameOverLost.add(base::method<&T::OnGameOver>(this));
}

void DefenseLevelController::stop() {
  introSoundPlayed_ = false;
  intro_.kill();  // else the level's music would begin in the hub
  sting_.kill();
  using T = DefenseLevelController;
  EventsController::OnGameStarted.remove(base::method<&T::OnGameStarted>(this));
  EventsController::OnWaveStarted.remove(base::method<&T::OnWaveStarted>(this));
  EventsController::OnGameOverWon.remove(base::method<&T::OnGameOver>(this));
  EventsController::OnGameOverLost.remove(base::method<&T::OnGameOver>(this));
}

// --- waves ---

void DefenseLevelController::addNewEndlessLevelWaves() {
  const EndlessWaveDraw::Drawn drawn = draw_.Next();
  if (drawn.collection->Waves().empty()) return;
  for (const Wave& source : drawn.collection->Waves()) {
    auto wave = std::make_unique<Wave>(source);
    wave->Initialize(endlessLevel_, drawn.ratio, draw_.Seed(), drawn.additive);
    endlessLevel_->AddEndlessWave(std::move(wave));
  }
  // The size after adding is the index of the next wave to come: once waves 0 to 2 are in, the
  // next lot begins at 3. Index 0 is never marked, so the first lot has no sting.
  waveIndexToPlaySound_.insert(static_cast<int>(endlessLevel_->Waves().size()));  // of the next lot
}

void DefenseLevelController::OnWaveStarted(Wave&) {
  const int index = endlessLevel_->CurrentWaveIndex();
  // The mark is erased first, so it is used up even when the intro or another sting keeps this one
  // from playing.
  if (waveIndexToPlaySound_.erase(index) && introSoundPlayed_ && !inNewWaveState_) playNewWaveSound();
  // The current wave is counted too: with 10 waves, index 6 leaves 4 and brings a new lot.
  if (static_cast<int>(endlessLevel_->Waves().size()) - index <= MIN_WAVES_COUNT) addNewEndlessLevelWaves();
}

// --- sounds ---

void DefenseLevelController::OnGameStarted() {
  // A sting killed by stop() can't clear this flag, and left set it would silence the later ones.
  inNewWaveState_ = false;
  intro_ = engine::callAfter(INTRO_DELAY, [this] {
    const float length = audioController_->PlaySoundGroup(introSound_).length();
    // Takes the place of the first tween, so stop() can kill whichever step is pending.
    intro_ = engine::callAfter(length, [this] {
      introSoundPlayed_ = true;
      audioController_->ActivateWorldAmbientSound(worldAmbientSound_, false);
    });
    intro_.owner(*this).unscaled();
  });
  intro_.owner(*this).unscaled();
}

void DefenseLevelController::playNewWaveSound() {
  inNewWaveState_ = true;
  audioController_->DeactivateDefensePlaylistController();
  const float length = audioController_->PlaySoundGroup(newWaveSound_).length();
  sting_ = engine::callAfter(length, [this] {
    inNewWaveState_ = false;
    audioController_->ResumeDefencePlaylistController();
  });
  sting_.owner(*this).unscaled();
}

}  // namespace KTV
