#pragma once

#include "engine/render/Renderer.h"
#include "engine/ui/Ui.h"

// The screens on which everything is looked at: a window, a phone with a notch, a tablet, and phones held upright.
struct ScreenShape {
  const char* name;
  int width, height;
  engine::Edges covered;

  void show() const {
    engine::Renderer::get()->resize(width, height);
    engine::Ui::setCovered(covered);
  }
};
inline const ScreenShape SCREEN_SHAPES[] = {{"", 1280, 720, {}},
                                            {"_phone", 1688, 780, {{94, 42}, {94, 0}}},
                                            {"_tablet", 1024, 768, {{0, 20}, {0, 24}}},
                                            {"_portrait", 720, 1280, {}},
                                            {"_upright", 780, 1688, {{0, 68}, {0, 94}}}};
