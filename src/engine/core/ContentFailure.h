#pragma once

#include <string>

namespace engine {

// Why content could not be read, for who has to tell the player that he can't go on. The log has it all.
struct ContentFailure {
  static inline std::string asset;  // the first broken file of the shared assets; empty: all are well
  static inline std::string scene;  // the last scene that could not be loaded

  // Runs it, and remembers what it throws.
  template <class F>
  static void remember(std::string& place, F&& call) {
    try {
      call();
    } catch (const std::exception& error) {
      place = error.what();
      throw;
    }
  }
};

}  // namespace engine
