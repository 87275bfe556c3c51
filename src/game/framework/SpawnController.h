#pragma once

#include "engine/core/Asset.h"
#include "engine/core/Component.h"
#include "engine/core/Only.h"
#include "game/framework/Types.h"

namespace KTV {

// Hosts the routines that run a level; all of them end with the level. One lives for the whole process.
class SpawnController : public engine::Component {
 public:
  void StartTutorialLevel(Level& level, std::function<void()> tutorialLevelCompleteAction,
                          std::function<void(EnemyAsset* lastHitBy)> tutorialLevelFailAction);
  void StopLevel();

  void onCreate() override;
  void onDestroy() override;

 private:
  void OnGameStarted();
  void OnGameOver(bool isTutorial);
  engine::Only<SpawnControllerInfo> spawnControllerInfo_;
};

// The way to the one SpawnController.
class SpawnControllerInfo : public engine::Asset {
 public:
  KTV::SpawnController* SpawnController() const { return spawnController_.get(); }
  void Init(KTV::SpawnController* spawnController) { spawnController_ = spawnController; }

 private:
  base::Ref<KTV::SpawnController> spawnController_;
};

}  // namespace KTV
