#pragma once

namespace engine {

// The main loop's side of loading scenes over several frames.
class SceneLoading {
 public:
  static void advance();  // once a frame
  static void reset();
};

}  // namespace engine
