/*
 * Moves the game from state to state. A change stores the new state first, then raises the event
 * of that state and last the general one, so listeners of both already read the new state.
 * Initialization alone can take time: it settles the boosters, picks the hero by them, has the
 * skin loaded and announces the state afterwards. Input is switched on when the level starts and
 * off when it is won or lost.
 */
#include "game/framework/GameController.h"

#include "engine/core/Type.h"
#include "game/framework/BoosterController.h"
#include "game/framework/EventsController.h"
#include "game/framework/LevelController.h"
#include "game/framework/PlayerSkinController.h"
#include "game/framework/TimeController.h"
#include "game/framework/scenes/SceneInfoController.h"
#include "game/levels/Level.h"
#include "game/player/PlayerSkinType.h"
#include "game/player/PlayerStats.h"
#include "game/player/gear/GearBase.h"

namespace KTV {

using State = KTV::GameState;

static engine::Registered<GameController> registered;

void GameController::TriggerOnGameHubLoaded() {
  gameState_ = State::Hub;
  EventsController::OnGameHubLoaded.raise();
  TriggerOnAnyGameStateChanged();
}

void GameController::TriggerOnGameInitialization() {
  // Has to come first, since the choice of the hero below asks which vehicles are active.
  boosterController_->UpdateActiveBoosters();
  if (sceneInfoController_->IsCurrentSceneTutorial()) {  // it keeps the hero that it has
    announceInitialization();
    return;
  }
  PlayerSkinController& skins = *playerSkinControllerInfo_->PlayerSkinController();
  const PlayerSkinType previous = skins.CurrentPlayerSkin()->PlayerSkinType();
  const PlayerSkinType wanted = GetPlayerSkinForCurrentLevel();
  // Worked out before the skin is set, while the previous one can still be compared. It is
  // compared with the skin that the check returns, which needn't be `wanted`.
  shouldUnloadSkinOnDestroy_ = previous != skins.CheckCurrentPlayerSkin(wanted).PlayerSkinType();
  // Begun before the loading is asked for, so that announceInitialization can end it however soon
  // the callback comes.
  wait_.For("the level's hero");
  skins.SetCurrentPlayerSkin(wanted, [this] {
    TimeController::ExecuteDelayedAction(this, base::method<&GameController::announceInitialization>(this));
  });
}

void GameController::announceInitialization() {
  // The tutorial comes here without having begun a wait.
  wait_.Over();
  gameState_ = State::GameplayInitialization;
  EventsController::OnGameInitialization.raise();
  TriggerOnAnyGameStateChanged();
}

// The mech goes before the tank, and both before the level's own hero. Without either vehicle
// there must be a current level.
PlayerSkinType GameController::GetPlayerSkinForCurrentLevel() const {
  if (boosterController_->IsBoosterActive(BoosterController::MECH)) return PlayerSkinType::Mech;
  if (boosterController_->IsBoosterActive(BoosterController::TANK)) return PlayerSkinType::Tank;
  return LevelController::Instance()->CurrentLevel()->PlayerSkin();
}

void GameController::TriggerOnGameStarted() {
  PlayerStats::Instance()->InputInformation().SetIsAllInputEnabled(true);
  gameState_ = State::Gameplay;
  EventsController::OnGameStarted.raise();
  TriggerOnAnyGameStateChanged();

  const Level* level = LevelController::Instance()->CurrentLevel();
  // The state and its events are complete by now; only the ultimate is left out, for a try level
  // or when there is no level.
  if (!level || level->LevelType() == LevelType::TryWeapon || level->LevelType() == LevelType::TryTrooper) return;
  const PlayerSkin* skin = playerSkinControllerInfo_->PlayerSkinController()->CurrentPlayerSkinForUltimateCheck();
  if (skin && skin->HasUltimate()) skin->Ultimate()->UpdateGameTameOnGameInit();
}

void GameController::TriggerOnGameOverLost(bool isTutorial) {
  PlayerStats::Instance()->InputInformation().SetIsAllInputEnabled(false);
  gameState_ = State::GameOverLost;
  EventsController::OnGameOverLost.raise(isTutorial);
  TriggerOnAnyGameStateChanged();
}

void GameController::TriggerOnGameOverWon(bool isTutorial) {
  PlayerStats::Instance()->InputInformation().SetIsAllInputEnabled(false);
  gameState_ = State::GameOverWon;
  EventsController::OnGameOverWon.raise(isTutorial);
  TriggerOnAnyGameStateChanged();
}

void GameController::TriggerOnAnyGameStateChanged() { EventsController::OnAnyGameStateChanged.raise(gameState_); }

void GameController::TriggerOnCherenEkran() {
  // The screen also turns black at other times, for instance on the way into a level; leftovers
  // are cleared only after a win or a loss.
  if (gameState_ == State::GameOverLost || gameState_ == State::GameOverWon) EventsController::TriggerOnCherenDespawn();
}

void GameController::UnloadSkinIfNeeded() {
  if (!shouldUnloadSkinOnDestroy_) return;
  // Cleared before the skin is let go, so that a further call does nothing until another
  // initialization sets it.
  shouldUnloadSkinOnDestroy_ = false;
  playerSkinControllerInfo_->PlayerSkinController()->CurrentPlayerSkin()->OnDeselectSkin();
}

}  // namespace KTV
