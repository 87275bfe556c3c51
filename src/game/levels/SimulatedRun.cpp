#include "game/levels/SimulatedRun.h"

#include "engine/core/Assets.h"
#include "engine/core/Object.h"
#include "engine/core/Time.h"
#include "engine/core/Type.h"
#include "game/framework/GameController.h"
#include "game/framework/LevelController.h"
#include "game/framework/scenes/SceneTransitionController.h"
#include "ui/framework/UIInstanceMain.h"
#include "ui/framework/UIInstancePlayerStatus.h"

namespace KTV {

using engine::Assets;

static engine::Registered<SimulatedRun> registered;

void SimulatedRun::start(World& world, Level& level, int hitPercentage) {
  engine::Object& host = engine::Object::create("SimulatedRun");
  host.keepAcrossLoads();
  SimulatedRun& run = host.add<SimulatedRun>();
  run.world_ = &world;
  run.level_ = &level;
  run.player_.emplace(1, AutomaticPlayer::Skill{.aim = static_cast<float>(hitPercentage) / 100});
}

void SimulatedRun::onFrame() {
  const GameState state = Assets::only<GameController>()->GameState();
  if (stage_ == Stage::Waits) {
    if (state == GameState::Hub && isAtRest()) enter();
    return;
  }
  if (stage_ == Stage::Enters) {
    if (state != GameState::Gameplay) return;
    stage_ = Stage::Plays;
    player_->begin();
  }
  if (state != GameState::Gameplay) {
    player_->end();
    return object().destroy();
  }
  time_ += engine::Time::delta();
  if (time_ > MOST_SECONDS) return LevelController::Instance()->FailCurrentLevel(nullptr);
  if (time_ < nextTick_) return;
  nextTick_ += AutomaticPlayer::TICK;
  player_->act();
}

// The hub, or the result of the run before, has come up completely.
bool SimulatedRun::isAtRest() {
  const UIScreenManagerMain* screens = Assets::only<UIInstanceMain>()->Manager();
  const ScreenManagerBase* status = Assets::only<UIInstancePlayerStatus>()->Manager();
  return screens && status && screens->GetScreenOnTop() && !screens->IsAnyScreenAnimating() &&
         !status->IsAnyScreenAnimating();
}

void SimulatedRun::enter() {
  stage_ = Stage::Enters;
  Assets::only<UIInstanceMain>()->Manager()->CloseAllScreensAndClearQueue({});
  Assets::only<UIInstancePlayerStatus>()->Manager()->CloseAllScreensAndClearQueue({});
  LevelController::Instance()->UpdateCurrentLevel(world_, level_);
  Assets::only<SceneTransitionController>()->OnLevelSelected(*level_);
}

}  // namespace KTV
