#pragma once

#include "engine/ui/Edges.h"
#include "engine/ui/UiElement.h"

namespace engine {

// Everything below its object shows and can be hit only inside its rectangle.
class RectMask : public UiElement {
 public:
  void setInset(const Edges& inset) { inset_ = inset; }  // strips along its edges that show nothing either
  Rect window() const;                                   // in the world
  void onEnable() override;
  void onDisable() override;

 private:
  Edges inset_;
};

}  // namespace engine
