#pragma once

#include <gmock/gmock.h>

#include <functional>
#include <optional>
#include <set>
#include <string>
#include <vector>

#include "app/Game.h"
#include "engine/core/Math.h"
#include "game/framework/EventsController.h"
#include "tests/play/Hands.h"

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
  // Whether a screen of the hub is open and has come to rest, by the name of its object.
  static bool isOpen(const std::string& screen);
  // Where a finger would reach the buttons that are seen; not the one that ends the game.
  static std::vector<engine::Vec2> buttons();
  // The first button of that name that a finger reaches, below a thing called `place` if there is one.
  engine::Object* findButton(const std::string& button, const std::string& place = {});
  bool press(const std::string& button, const std::string& place = {});
  void tap(const std::string& name);  // in its middle; without a pointer he goes there and presses it
  void tap(engine::Object& object);
  // Taps what the tutorials of the hub point at, and anywhere when nothing can be done but look, until it holds.
  [[nodiscard]] bool followArrows(const std::string& what, const std::function<bool()>& holds);
  bool tapArrow();  // what the hub points at now, if it does
  // From any screen of the hub, such as the result of a level, through everything that it shows to the home screen.
  [[nodiscard]] bool goHome();
  // From the home screen over the map into the level that comes next, until it begins to load; and the next thing to do
  // on this way.
  [[nodiscard]] bool goOn();
  void stepOn();
  // What the game server says of an online level; none for the others.
  std::shared_ptr<kvlib::MissionState> missionOf(KTV::Level& level);
  // From the hub into any level, as the screens that lead there do it, until it is played.
  [[nodiscard]] bool enter(KTV::Level& level, std::shared_ptr<kvlib::MissionState> mission = nullptr);
  // "Move" and "Aim", which fires as well; (0, 0) ends it.
  void push(const std::string& stick, engine::Vec2 direction);
  // Plays the level as a plain player would, until its end: shoots at the nearest of the dead and goes on when none is
  // left. One who doesn't fight waits for his own end.
  [[nodiscard]] bool playLevel(bool fights = true);
  // Does what the hands of the controls tutorial show, until its scene is left. `isOver` may end it earlier.
  [[nodiscard]] bool followHints(const std::function<bool()>& isOver = {});
  // Into the build folder, under pictures/play/, if the game is drawn: with PLAY_PICTURES=1 in the environment.
  void savePicture(const std::string& name);
  void savePictureOnAllShapes(const std::string& name);  // of screens: desktop, phone, tablet and portrait

  float frameTime = 1.0f / 60;
  float leastHealth = 0;  // below which nothing hurts him while he plays a level
  void goBack() { hands_->goBack(); }
  void pause() { hands_->pause(); }
  void playWith(Hands::Kind kind);  // thumbs, until this says otherwise

  // "scene hub", "GameplayInitialization", "Gameplay", "wave", "black"... in their order.
  std::vector<std::string> events;
  std::vector<std::string> errors;
  std::vector<std::string> log;

 private:
  void listen();
  void note(std::string what) { events.push_back(std::move(what)); }
  std::unique_ptr<Game> game_;
  std::string scene_;
  std::optional<KTV::GameState> announced_;  // by its own event
  bool isDrawn_ = false;
  std::unique_ptr<Hands> hands_;
};
