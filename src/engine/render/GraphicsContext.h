#pragma once

#include <stdexcept>
#include <string>

struct SDL_Window;

namespace engine {

// The window and its OpenGL ES 3 context. There is one for the process: a later renderer takes over what is there, with
// all textures and programs.
class GraphicsContext {
 public:
  struct Options {
    bool inMemory = false;  // no display is needed and nothing is shown
    int width = 1280, height = 720;
    bool fullScreen = false;
  };
  // The graphics driver is missing or broken.
  struct NoDriver : std::runtime_error {
    using runtime_error::runtime_error;
  };
  // Throws a runtime_error that says what to do when there is no display, and a NoDriver.
  static void open(const Options& options);
  static bool isOpen();
  static void switchFullScreen();  // on, or off
  // There is no graphics chip: the processor draws. Portions.h says how it does that fast.
  static bool drawsOnProcessor();
  static SDL_Window* window();
  static void tidyMemory();  // now and then: what a busy moment has left empty goes back to the system
};

}  // namespace engine
