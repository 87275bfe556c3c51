/*
 * Holds the tutorial steps that act on the level around the player: scenery, sound, barriers,
 * recorded progress, the pace of time, fades and a whole level played as one step. The simple ones
 * make a single call in act. The others start something that ends later and pass on a callback
 * that completes the step, so StartStep returns long before the step is over. Such callbacks are
 * tied to the step still running, as an abandoned step must not be completed by a late answer. The
 * level objective also needs its pools and its level prepared before it starts.
 */
#include "game/levels/tutorial/TutorialLevelSteps.h"

#include "GCore/core/GCore.h"
#include "engine/core/EnumNames.h"
#include "engine/core/Template.h"
#include "engine/core/Type.h"
#include "game/enemies/EnemyAsset.h"
#include "game/framework/AudioController.h"
#include "game/framework/GameController.h"
#include "game/framework/SpawnController.h"
#include "game/framework/TimeController.h"
#include "game/framework/pools/PoolsCreator.h"
#include "game/framework/scenes/SceneTransitionController.h"
#include "game/levels/DynamicPlayerBarriersInfo.h"
#include "game/levels/Level.h"
#include "game/levels/SceneEnvironment.h"
#include "game/player/PlayerControllerBase.h"
#include "game/player/PlayerStats.h"

namespace KTV {

void describe(engine::Enum<DuskmarrowAnalytics::TutorialStep>& names) { engine::nameAsInCode(names); }

void describe(engine::Type<TutorialChangeEnvironmentStep>& type) {
  type.base<TutorialStepBase>();
  // act dereferences the template without a test, so the field must be filled.
  type.field("sceneEnvironment", &TutorialChangeEnvironmentStep::sceneEnvironment_).required();
}
void describe(engine::Type<TutorialAudioStep>& type) {
  type.base<TutorialStepBase>();
  type.field("playlist", &TutorialAudioStep::playlist_);
}
void describe(engine::Type<TutorialBarriersStep>& type) { type.base<TutorialStepBase>(); }
// The three barrier steps have no data of their own and differ only in the call they make in act.
void describe(engine::Type<TutorialCloseForwardDynamicBarriersStep>& type) { type.base<TutorialBarriersStep>(); }
void describe(engine::Type<TutorialOpenForwardDynamicBarriersStep>& type) { type.base<TutorialBarriersStep>(); }
void describe(engine::Type<TutorialDisableDynamicBarriersStep>& type) { type.base<TutorialBarriersStep>(); }
void describe(engine::Type<TutorialCompleteTutorialPartStep>& type) {
  type.base<TutorialStepBase>();
  // The default, None, names no part, so the data must give one.
  type.field("tutorialPartToComplete", &TutorialCompleteTutorialPartStep::tutorialPartToComplete_).required();
}
void describe(engine::Type<TutorialAnalyticsCompleteStep>& type) {
  type.base<TutorialStepBase>();
  type.field("tutorialStep", &TutorialAnalyticsCompleteStep::tutorialStep_).required();
}
void describe(engine::Type<TutorialSetTimeScaleStep>& type) {
  using T = TutorialSetTimeScaleStep;
  type.base<TutorialStepBase>();
  type.field("startTimeScale", &T::startTimeScale_);
  type.field("targetTimeScale", &T::targetTimeScale_);
  type.field("delay", &T::delay_);
  type.field("duration", &T::duration_);
  type.field("ease", &T::ease_);
  type.field("limitPlayerPosition", &T::limitPlayerPosition_);
  type.field("playerPositionXLimit", &T::playerPositionXLimit_);
}
void describe(engine::Type<TutorialFadeStep>& type) {
  type.base<TutorialStepBase>();
  // Only the two fade-out steps read this flag; the fade-in steps inherit it without using it.
  type.field("showInBetweenDayMessage", &TutorialFadeStep::showInBetweenDayMessage_);
}
void describe(engine::Type<TutorialLevelLostFadeInStep>& type) { type.base<TutorialFadeStep>(); }
void describe(engine::Type<TutorialLevelLostFadeOutStep>& type) { type.base<TutorialFadeStep>(); }
void describe(engine::Type<TutorialLevelWonFadeInStep>& type) { type.base<TutorialFadeStep>(); }
void describe(engine::Type<TutorialLevelWonFadeOutStep>& type) { type.base<TutorialFadeStep>(); }
void describe(engine::Type<TutorialCompleteLevelObjective>& type) {
  using T = TutorialCompleteLevelObjective;
  type.base<TutorialStepBase>();
  type.field("level", &T::level_).required();
  type.field("completeStepIfKilledByEnemyType", &T::completeStepIfKilledByEnemyType_);
}
// Registers the concrete steps only. TutorialBarriersStep and TutorialFadeStep are described as
// shared bases but have no object here.
static engine::Registered<TutorialChangeEnvironmentStep> registeredEnvironment;
static engine::Registered<TutorialAudioStep> registeredAudio;
static engine::Registered<TutorialCloseForwardDynamicBarriersStep> registeredClose;
static engine::Registered<TutorialOpenForwardDynamicBarriersStep> registeredOpen;
static engine::Registered<TutorialDisableDynamicBarriersStep> registeredDisable;
static engine::Registered<TutorialCompleteTutorialPartStep> registeredPart;
static engine::Registered<TutorialAnalyticsCompleteStep> registeredAnalytics;
static engine::Registered<TutorialSetTimeScaleStep> registeredTimeScale;
static engine::Registered<TutorialLevelLostFadeInStep> registeredLostIn;
static engine::Registered<TutorialLevelLostFadeOutStep> registeredLostOut;
static engine::Registered<TutorialLevelWonFadeInStep> registeredWonIn;
static engine::Registered<TutorialLevelWonFadeOutStep> registeredWonOut;
static engine::Registered<TutorialCompleteLevelObjective> registeredLevel;

void TutorialChangeEnvironmentStep::act() {
  // The present scenery is looked up and destroyed before the new one is made, so the lookup
  // cannot find the newcomer. There may be none yet.
  if (SceneEnvironment* present = sceneEnvironmentInfo_->SceneEnvironment()) present->object().destroy();
  engine::instantiate(*sceneEnvironment_);
}

void TutorialAudioStep::act() {
  // Sound is optional: without an audio controller the step does nothing.
  if (audioController_) audioController_->ActivateNonInteruptedWorldAmbientSound(playlist_);
}

void TutorialCloseForwardDynamicBarriersStep::act() { dynamicPlayerBarriersInfo_->CloseWayForward(); }
void TutorialOpenForwardDynamicBarriersStep::act() { dynamicPlayerBarriersInfo_->OpenWayForward(); }
void TutorialDisableDynamicBarriersStep::act() { dynamicPlayerBarriersInfo_->DisableAllBarriers(); }

void TutorialCompleteTutorialPartStep::act() { KTV::Complete(tutorialPartToComplete_); }

void TutorialAnalyticsCompleteStep::act() { DuskmarrowAnalytics::Instance()->OnTutorialStepComplete(tutorialStep_); }

// --- time ---

void TutorialSetTimeScaleStep::StartStep() {
  TutorialStepBase::StartStep();
  // Captures nothing and writes a static value, so the pace it sets is shared by the whole game
  // and outlasts this step.
  const auto set = [](float scale) { TimeController::SlowMotionTimeScale = scale; };
  // Runs on unscaled time, because the tween changes the pace of time itself and would otherwise
  // stretch its own delay and duration. With the defaults it waits 1 second, then goes from 1 to
  // 0.5 within 0.25 seconds, about 1.25 real seconds in all.
  tween_ = engine::tweenValue(startTimeScale_, targetTimeScale_, duration_, set).ease(ease_).delay(delay_).unscaled();
  // On completion the target pace stays in force. Returning to normal takes another step, for
  // example one from 0.5 to 1.
  tween_.owner(*this).onComplete(whileRunning([this] { CompleteStep(); }));
}

void TutorialSetTimeScaleStep::LateUpdateStep() {
  if (!limitPlayerPosition_) return;
  PlayerControllerBase& player = *PlayerStats::Instance()->Player();
  // Only the right side is limited: with a limit of 5, a player at 5.3 is put back to 5 and one at
  // 4 keeps his x. The other coordinate is written as 0 each time, even when x is within the
  // limit.
  player.SetPosition({std::min(player.Position().x, playerPositionXLimit_), 0});
}

void TutorialSetTimeScaleStep::AbandonStep() {
  // The tween is stopped first, so that it cannot overwrite the pace restored on the next line. A
  // step that is no longer running leaves the pace alone.
  tween_.kill();
  if (isRunning()) TimeController::SlowMotionTimeScale = startTimeScale_;  // it may have slowed down half way
  TutorialStepBase::AbandonStep();
}

// --- fades ---

bool TutorialFadeStep::isLost() const { return gameController_->GameState() == GameState::GameOverLost; }

void TutorialLevelLostFadeInStep::StartStep() {
  TutorialStepBase::StartStep();
  // With no lost level there is nothing to fade, and the step completes within its own start. The
  // base StartStep has to come first, so that a started step is completed.
  if (!isLost()) return CompleteStep();
  sceneTransitionController_->OnTutorialLevelLostFadeIn(whileRunning([this] { CompleteStep(); }));
}

void TutorialLevelLostFadeOutStep::StartStep() {
  TutorialStepBase::StartStep();
  // Tests the state anew instead of relying on the fade-in. If the state has changed between the
  // two, this one is passed over.
  if (!isLost()) return CompleteStep();
  sceneTransitionController_->OnTutorialLevelLostFadeOut(showInBetweenDayMessage_,
                                                         whileRunning([this] { CompleteStep(); }));
}

void TutorialLevelWonFadeInStep::StartStep() {
  TutorialStepBase::StartStep();
  // Unlike the lost fades, the won ones do not look at the game state: they play whenever the
  // script reaches them.
  sceneTransitionController_->OnTutorialLevelWonFadeIn(whileRunning([this] { CompleteStep(); }));
}

void TutorialLevelWonFadeOutStep::StartStep() {
  TutorialStepBase::StartStep();
  sceneTransitionController_->OnTutorialLevelWonFadeOut(showInBetweenDayMessage_,
                                                        whileRunning([this] { CompleteStep(); }));
}

// --- a level within the tutorial ---

void TutorialCompleteLevelObjective::CreatePools(PoolsCreator& poolsCreator, Action done) {
  // The level's own pools are needed here, and done is handed on, so the creator reports when they
  // are ready.
  poolsCreator.CreatePools(*level_, std::move(done));
}

void TutorialCompleteLevelObjective::Initialize(TutorialController& controller) {
  TutorialStepBase::Initialize(controller);
  // The level is initialised with the tutorial, ahead of StartStep, which hands the same level to
  // the spawn controller.
  level_->Initialize(-1, -1);
}

void TutorialCompleteLevelObjective::StartStep() {
  TutorialStepBase::StartStep();
  // Two outcomes are handed over: the first callback completes the step at once, the second leaves
  // the decision to onFailed.
  spawnControllerInfo_->SpawnController()->StartTutorialLevel(*level_, whileRunning([this] { CompleteStep(); }),
                                                              [this](const EnemyAsset* lastHitBy) {
                                                                // A loss reported after the step has stopped running
                                                                // is dropped, so it can neither complete nor fail
                                                                // it.
                                                                if (isRunning()) onFailed(lastHitBy);
                                                              });
}

void TutorialCompleteLevelObjective::onFailed(const EnemyAsset* lastHitBy) {
  const EnemyAssetType wanted = completeStepIfKilledByEnemyType_;
  // NONE means that no defeat is scripted, so every loss fails the step. Otherwise the last hit
  // must come from exactly the wanted type: if that is X, falling to X completes the step, while
  // falling to Y, or to no known enemy, fails it. The null test has to stand before the type is
  // read.
  const bool isInTheScript = wanted != EnemyAssetType::NONE && lastHitBy && lastHitBy->EnemyAssetType() == wanted;
  isInTheScript ? CompleteStep() : FailStep();
}

}  // namespace KTV
