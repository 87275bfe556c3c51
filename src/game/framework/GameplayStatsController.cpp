/*
 * Hands the start-up, the start and the running frames of a level to each statistics object, in
 * the order of the list. It lives across scene loads and listens to static events, so what
 * onEnable adds onDisable has to remove; otherwise the events would go on calling a component that
 * is switched off. Pauses of the application go straight to the sound.
 */
#include "game/framework/GameplayStatsController.h"

#include "engine/core/Object.h"
#include "engine/core/Type.h"
#include "game/framework/AudioController.h"
#include "game/framework/EventsController.h"
#include "game/framework/GameController.h"
#include "game/levels/GameplayStats.h"

namespace KTV {

void describe(engine::Type<GameplayStatsController>& type) {
  type.field("gameplayStatsInstances", &GameplayStatsController::gameplayStatsInstances_).required();
}
static engine::Registered<GameplayStatsController> registered;

void GameplayStatsController::onCreate() { object().keepAcrossLoads(); }

void GameplayStatsController::onEnable() {
  EventsController::OnGameInitialization.add(base::method<&GameplayStatsController::OnGameInitialization>(this));
  EventsController::OnGameStarted.add(base::method<&GameplayStatsController::OnGameStarted>(this));
}

void GameplayStatsController::onDisable() {
  // Removal needs the same method and object as the adding, so the two lists have to be changed
  // together.
  EventsController::OnGameInitialization.remove(base::method<&GameplayStatsController::OnGameInitialization>(this));
  EventsController::OnGameStarted.remove(base::method<&GameplayStatsController::OnGameStarted>(this));
}

void GameplayStatsController::OnGameInitialization() {
  for (GameplayStatsBase* stats : gameplayStatsInstances_) stats->OnGameInitialization();
}

void GameplayStatsController::OnGameStarted() {
  for (GameplayStatsBase* stats : gameplayStatsInstances_) stats->OnGameStarted();
}

void GameplayStatsController::onFrame() {
  // Frames in the hub, during initialization and after the end of a level don't count.
  if (gameController_->GameState() != GameState::Gameplay) return;
  for (GameplayStatsBase* stats : gameplayStatsInstances_) stats->OnUpdate();
}

void GameplayStatsController::onPause(bool paused) { audioController_->OnApplicaitonPause(paused); }

}  // namespace KTV
