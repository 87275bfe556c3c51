/*
 * Starts the game on a clock taken over from the process and moves it on by a sixtieth of a second
 * per frame. The waiting methods run frames until a condition holds, so a caller goes from hub to
 * level to fight and back in that order. Clock, log and shared random numbers belong to the whole
 * process, so two of these must not live at once.
 */
#pragma once

#include <time.h>

#include <memory>
#include <stdexcept>

#include "app/Game.h"
#include "base/Clock.h"
#include "base/Log.h"
#include "base/Random.h"
#include "engine/core/Assets.h"
#include "game/enemies/EnemyController.h"
#include "game/enemies/EnemyVisualConfiguration.h"
#include "game/framework/GameController.h"
#include "game/framework/LevelController.h"
#include "game/framework/scenes/SceneTransitionController.h"
#include "game/levels/Level.h"
#include "game/levels/SpawnDatabase.h"
#include "game/levels/World.h"
#include "ui/framework/UIInstanceMain.h"

// The whole game of a returning player, with a clock of its own: every run is the same.
class TimedGame {
 public:
  explicit TimedGame(Game::Options options) {
    // Clock and random seed are set before the game is made, so that its start already runs on
    // them. The save is overwritten whatever the caller passed.
    base::Log::mute(true);
    base::Clock::takeOver(1.8e9);
    base::seedSharedRandom(5);
    options.save = Game::Save::Returning;
    game_ = std::make_unique<Game>(std::move(options));
  }
  ~TimedGame() {
    // The game has to go while the clock is still taken over; left to the member's own
    // destruction, it would outlive the release.
    game_.reset();
    base::Clock::release();
    base::Log::mute(false);
  }

  void frame() { game_->app().frame(1.0f / 60); }
  template <class Condition>
  void until(Condition holds) {
    // 3600 frames are one minute of game time. The condition is asked before each frame, so one
    // that already holds costs none.
    for (int i = 0; i < 60 * 60; ++i) {
      if (holds()) return;
      frame();
    }
    throw std::runtime_error("the game hangs on its way");
  }
  void untilHub() {
    until([] {
      const KTV::ScreenManagerBase* hub = engine::Assets::only<KTV::UIInstanceMain>()->Manager();
      return hub && hub->OpenScreensCount() > 0 && !hub->IsAnyScreenAnimating();
    });
  }
  // From the hub to a level of a part of the country, until its scenery stands.
  void enterLevel(size_t part = 0, size_t level = 0) {
    KTV::LevelController& levels = *KTV::LevelController::Instance();
    KTV::World& world = *levels.Worlds().at(part);
    // The level must be made current first, because the next line hands on what CurrentLevel()
    // returns.
    levels.UpdateCurrentLevel(&world, world.Levels().at(level));
    engine::Assets::only<KTV::SceneTransitionController>()->OnLevelSelected(*levels.CurrentLevel());
    until([] { return state() == KTV::GameState::GameplayInitialization; });
  }
  void untilFight() {
    until([] { return state() == KTV::GameState::Gameplay; });
  }
  void leaveLevel() {
    // Lets a caller leave right after enterLevel(), which stops before the fight has begun.
    untilFight();
    KTV::LevelController::Instance()->FailCurrentLevel(nullptr);
    until([] { return state() == KTV::GameState::Hub; });
  }
  static KTV::GameState state() { return engine::Assets::only<KTV::GameController>()->GameState(); }

  static void send(KTV::EnemyAssetType kind, float x) {
    KTV::SpawnDatabase::Instance()
        ->SpawnEnemy(kind, engine::Vec3(x, 0))
        ->Initialize(nullptr, KTV::EnemySpawnSource::Wave,
                     KTV::LevelController::Instance()->CurrentLevel()->VisualDatabase(),
                     KTV::WeakSpotPosition::Default);
  }

  static double processorSeconds() {
    // Counts the processor time of all threads of the process, so time spent asleep doesn't show.
    timespec time{};
    clock_gettime(CLOCK_PROCESS_CPUTIME_ID, &time);
    return static_cast<double>(time.tv_sec) + static_cast<double>(time.tv_nsec) * 1e-9;
  }

 private:
  std::unique_ptr<Game> game_;
};
