#pragma once

#include <memory>
#include <string>

#include "engine/core/Math.h"
#include "engine/core/System.h"

namespace engine {

class DrawList;
class Texture;

// Draws what the cameras see into the window, or into memory when there is none.
class Renderer : public System {
 public:
  enum class Mode {
    Window,   // the game's
    Memory,   // a real context without a display: tests and pictures
    Nothing,  // no context: drawables are not asked, sizes of pictures and texts still hold
  };
  struct Options {
    Mode mode = Mode::Window;
    int width = 1280, height = 720;  // of the window, in pixels
    bool fullScreen = false;
    bool rasterise = true;  // off: everything is submitted, the chip draws nothing (benchmarks)
  };
  explicit Renderer(Options options);
  ~Renderer() override;
  static Renderer* get();  // none without one

  Vec2 screenSize() const;  // pixels
  void resize(int width, int height);
  void savePicture(const std::string& pngFile);  // of the last frame drawn

  Color ambient() const;  // what 2D lights add to
  void setAmbient(Color color);

  void onStart() override;
  void onDraw() override;
  void onStop() override;

 private:
  struct State;
  std::unique_ptr<State> state_;
};

}  // namespace engine
