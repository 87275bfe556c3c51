#pragma once

#include <memory>
#include <string>

#include "engine/core/Math.h"
#include "engine/core/System.h"

namespace engine {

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
    bool rasterise = true;   // off: everything is submitted, the chip draws nothing (benchmarks)
    bool onlySaved = false;  // in memory: draws nothing but the frames that are saved
  };
  // Throws when there is no display or no driver, with the remedy.
  explicit Renderer(Options options);
  ~Renderer() override;
  static Renderer* get();  // none without one

  Vec2 screenSize() const;  // pixels
  void resize(int width, int height);
  void switchFullScreen();
  void savePicture(const std::string& pngFile);  // of the last frame drawn

  // The light that reaches everything, white unless the scene says else. Sorting layers and objects' layers can be
  // without it (content/rendering.json5), materials can shine by themselves.
  Color ambient() const;
  void setAmbient(Color color);

  void onEvents() override;
  void onDraw() override;
  void onPause(bool paused) override;

 private:
  struct State;
  void takeSize(int width, int height);
  void build();
  std::unique_ptr<State> state_;
};

}  // namespace engine
