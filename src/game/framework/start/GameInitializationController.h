#pragma once

#include "engine/core/Component.h"
#include "game/framework/Types.h"

namespace KTV {

// Hands worlds and cards to the game core, connects it to the screens, fills the first pools behind black, and decides
// where the player begins.
class GameInitializationController : public engine::Component {
 public:
  void OnAllScreensClosedComplete();
  void onCreate() override;
  void onStart() override;

 private:
  friend void describe(engine::Type<GameInitializationController>& type);
  engine::Routine initialize();
  void InitializeGCoreCallbacks();
  void TransitionToGameScene();
  static void InitStore(UIInstanceMain& main);

  UIInstanceMain* uiInstanceMain_ = nullptr;
  KTV::UIInstancePermanent* UIInstancePermanent_ = nullptr;
  UIInstancePlayerStatus* uiInstancePlayerStatus_ = nullptr;
  UICurrencyUpdaterData* uICurrencyUpdaterData_ = nullptr;
  PlayerSkinControllerInfo* playerSkinControllerInfo_ = nullptr;
  RunningTutorialsInfo* runningTutorialsInfo_ = nullptr;
  SceneTransitionController* sceneTransitionController_ = nullptr;
  SceneInfoController* sceneInfoController_ = nullptr;
  LevelController* levelController_ = nullptr;
  GameController* gameController_ = nullptr;
  CameraStatistics* cameraStatistics_ = nullptr;
  PlayerStats* playerStats_ = nullptr;
  AudioController* audioController_ = nullptr;
  PoolsCreator* poolsCreator_ = nullptr;
  UIMessageControllerAccess* uiMessageControllerAccess_ = nullptr;
  BoosterController* boosterController_ = nullptr;
  UIDeepLinkController* deepLinkController_ = nullptr;
  SpawnDatabase* spawnDatabase_ = nullptr;
  UIFacebookRequestHelper* fbRequestHelper_ = nullptr;
  bool hasCreatedInitialPools_ = false;
};

}  // namespace KTV
