#pragma once

#include "engine/core/Component.h"
#include "ui/framework/Types.h"

namespace KTV {

// How much of a challenge or an arena is done.
class UIArcadeProgressBar : public engine::Component {
 public:
  void UpdateWithProgress(float fillAm);  // 1: all of it

 private:
  friend void describe(engine::Type<UIArcadeProgressBar>& type);
  engine::Image* fillImage_ = nullptr;
};

}  // namespace KTV
