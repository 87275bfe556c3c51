#pragma once

namespace KTV {

// What the game as a whole is doing.
enum class GameState {
  AppLoading = 0,
  Hub = 1,
  GameplayInitialization = 2,
  Gameplay = 3,
  GameOverLost = 4,
  GameOverWon = 5,
};

}  // namespace KTV
