/*
 * Ties a level's routines to the game's events: the start event launches the current level with
 * this component as host, and either end event stops what it hosts. Tutorial levels come in
 * through a direct call but use the same host, so they stop the same way.
 */
#include "game/framework/SpawnController.h"

#include "engine/core/Object.h"
#include "engine/core/Type.h"
#include "game/framework/EventsController.h"
#include "game/framework/LevelController.h"

namespace KTV {

static engine::Registered<SpawnController> registered;
static engine::Registered<SpawnControllerInfo> registeredInfo;

void SpawnController::onCreate() {
  object().keepAcrossLoads();
  spawnControllerInfo_->Init(this);
  EventsController::OnGameStarted.add(base::method<&SpawnController::OnGameStarted>(this));
  EventsController::OnGameOverWon.add(base::method<&SpawnController::OnGameOver>(this));
  EventsController::OnGameOverLost.add(base::method<&SpawnController::OnGameOver>(this));
}

void SpawnController::onDestroy() {
  // Mirrors onCreate one for one, so that no event keeps a delegate to a destroyed component.
  EventsController::OnGameStarted.remove(base::method<&SpawnController::OnGameStarted>(this));
  EventsController::OnGameOverWon.remove(base::method<&SpawnController::OnGameOver>(this));
  EventsController::OnGameOverLost.remove(base::method<&SpawnController::OnGameOver>(this));
}

void SpawnController::OnGameStarted() {
  LevelController& levels = *LevelController::Instance();
  // The game may start without a current level; then nothing is launched.
  if (levels.CurrentLevel()) levels.StartCurrentLevel(*this);
}

// The flag is ignored because tutorial routines run on this host too.
void SpawnController::OnGameOver(bool isTutorial) { StopLevel(); }

void SpawnController::StopLevel() { stopAll(); }

void SpawnController::StartTutorialLevel(Level& level, std::function<void()> tutorialLevelCompleteAction,
                                         std::function<void(EnemyAsset* lastHitBy)> tutorialLevelFailAction) {
  LevelController::Instance()->StartTutorialLevel(level, *this, std::move(tutorialLevelCompleteAction),
                                                  std::move(tutorialLevelFailAction));
}

}  // namespace KTV
