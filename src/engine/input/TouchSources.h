#pragma once

#include <vector>

#include "engine/input/TouchControls.h"

namespace engine {

// The on-screen controls that exist, for the actions that they feed.
struct TouchSources {
  std::vector<TouchStick*> sticks;
  std::vector<TouchButton*> buttons;
  static TouchSources& get();
};

}  // namespace engine
