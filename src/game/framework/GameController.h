#pragma once

#include "engine/core/Asset.h"
#include "engine/core/Only.h"
#include "game/framework/GameState.h"
#include "game/framework/Types.h"
#include "game/framework/scenes/LongWait.h"

namespace KTV {

// Keeps the state of the game and tells of its changes in a fixed order. Loads the level's hero before it announces
// that the level is to be set up.
class GameController : public engine::Asset {
 public:
  KTV::GameState GameState() const { return gameState_; }

  void TriggerOnGameHubLoaded();
  void TriggerOnGameInitialization();  // outside the tutorial its events come once the hero is loaded, a frame later
  void TriggerOnGameStarted();
  void TriggerOnGameOverLost(bool isTutorial);
  void TriggerOnGameOverWon(bool isTutorial);
  void TriggerOnAnyGameStateChanged();
  void TriggerOnCherenEkran();  // the screen has become black

  PlayerSkinType GetPlayerSkinForCurrentLevel() const;
  void UnloadSkinIfNeeded();

 private:
  void announceInitialization();

  engine::Only<SceneInfoController> sceneInfoController_;
  engine::Only<BoosterController> boosterController_;
  engine::Only<PlayerSkinControllerInfo> playerSkinControllerInfo_;
  KTV::GameState gameState_ = KTV::GameState::AppLoading;
  bool shouldUnloadSkinOnDestroy_ = false;
  LongWait wait_;
};

}  // namespace KTV
