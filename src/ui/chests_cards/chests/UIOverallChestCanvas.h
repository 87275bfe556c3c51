#pragma once

#include "engine/core/Component.h"

namespace engine {
class Canvas;
}

namespace KTV {

// The canvas above all screens on which chests fly from one to another.
class UIOverallChestCanvas : public engine::Component {
 public:
  engine::Canvas* Canvas() const { return canvas_; }

 private:
  friend void describe(engine::Type<UIOverallChestCanvas>& type);
  engine::Canvas* canvas_ = nullptr;
};

}  // namespace KTV
