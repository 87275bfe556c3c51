#pragma once

#include "app/Game.h"
#include "engine/core/System.h"

// Marks parts of the tutorial as done as soon as the game core takes a save.
class SaveSeed : public engine::System {
 public:
  explicit SaveSeed(Game::Save save) : save_(save) {}
  void onDraw() override;

 private:
  Game::Save save_;
  bool isDone_ = false;
};
