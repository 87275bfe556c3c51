#pragma once

#include <gmock/gmock.h>

#include <functional>
#include <string>
#include <vector>

#include "app/Game.h"
#include "game/framework/EventsController.h"

// The whole game for one test: without a window, on a clock that only the test moves, with a new player. It writes down
// what happens, and every error.
class GameRun {
 public:
  explicit GameRun(Game::Save save = Game::Save::AsItIs, Game::Options options = {});
  ~GameRun();

  void pass(float seconds);
  // Plays on until it holds; the test fails when that takes longer than `most` seconds of the game.
  [[nodiscard]] bool until(const std::string& what, const std::function<bool()>& holds, float most = 60);

  static std::string scene();
  static KTV::GameState state();
  // The uppermost active thing of that name in any interface; none when there is none.
  static engine::Object* find(const std::string& name);
  void tap(const std::string& name);  // as a finger does, in its middle
  void savePicture(const std::string& name);  // needs Game::Picture::Memory; lands in the build folder, under pictures/

  // "scene hub", "GameplayInitialization", "started", "wave", "won", "lost", "black"... in their order.
  std::vector<std::string> events;
  std::vector<std::string> errors;

 private:
  void listen();
  void note(std::string what) { events.push_back(std::move(what)); }
  std::unique_ptr<Game> game_;
  std::string scene_;
};
