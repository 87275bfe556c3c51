#pragma once

#include "engine/ui/UiElement.h"

namespace engine {

// Everything below its object shows and can be hit only inside its rectangle.
class RectMask : public UiElement {
 public:
  void onEnable() override;
  void onDisable() override;
};

}  // namespace engine
