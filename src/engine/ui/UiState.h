#pragma once

#include <vector>

#include "engine/ui/Edges.h"

namespace engine {

class Camera;
class Canvas;
class Graphic;
class Selectable;
class UiRect;

// What the parts of the interface know of each other. They enter and leave by themselves, also where no Ui runs.
struct UiState {
  struct Fade {
    Graphic* graphic;
    Color from, to;
    float time, duration;
  };

  static UiState& get();

  std::vector<Canvas*> canvases;         // in order of creation, also those switched off
  std::vector<UiRect*> turning;          // with other values for portrait screens
  std::vector<Selectable*> selectables;  // active ones
  std::vector<Fade> fades;
  Camera* camera = nullptr;
  Vec2 screen{1920, 1080};  // pixels
  Edges covered;            // pixels
};

}  // namespace engine
