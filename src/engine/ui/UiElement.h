#pragma once

#include "engine/ui/UiRect.h"

namespace engine {

// What stands in an interface: pictures, texts, buttons. Each has a rectangle and belongs to the nearest canvas above.
// A class that overrides one of these hooks calls it.
class UiElement : public Component {
 public:
  UiRect& rect() const;  // given to the object when it has none
  Canvas* canvas() const { return rect().canvas(); }

  void onCreate() override;
  void onEnable() override;
  void onDisable() override;

 private:
  mutable UiRect* rect_ = nullptr;
};

}  // namespace engine
