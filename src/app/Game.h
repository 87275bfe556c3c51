#pragma once

#include <memory>
#include <optional>
#include <string>

#include "base/FolderLock.h"
#include "base/Roots.h"
#include "engine/core/App.h"
#include "engine/ui/Edges.h"

// The whole game: its services in their order, its first scene, and the game core's end before theirs.
class Game {
 public:
  enum class Picture {
    Window,
    Memory,   // drawn, but without a display
    Nothing,  // not drawn at all
  };
  // What a new player's save begins with, for looking at a later part of the game.
  enum class Save {
    AsItIs,
    FirstLevel,  // through the controls tutorial: goes straight into the first level
    Returning,   // through the first levels as well: begins on the home screen
  };
  struct Options {
    std::string content = base::gamePath("content");
    std::string extraContent;  // a test's own, looked in first
    std::string data;          // the player's folder; empty: a new player, forgotten at the end
    Picture picture = Picture::Window;
    bool drawsUnseen = false;  // in memory: also frames that nobody saves
    Save save = Save::AsItIs;
    int width = 1280, height = 720;
    bool fullScreen = false;
    engine::Edges covered;  // of the screen, by a notch and the like, in pixels
  };

  explicit Game(const Options& options);
  ~Game();

  engine::App& app() { return *app_; }
  void run();                                         // until the player quits
  void play(float seconds, float frame = 1.0f / 60);  // as fast as it can, on a clock that was taken over

 private:
  std::optional<base::FolderLock> folderLock_;
  std::unique_ptr<engine::App> app_;
};
