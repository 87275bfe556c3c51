#pragma once

#include <array>

#include "engine/core/Component.h"
#include "engine/tween/Tween.h"

namespace engine {
class UiRect;
}

namespace KTV {

// Lets the three layers of a loading picture drift to and fro at speeds of their own.
class LoadingParallax : public engine::Component {
 public:
  void onStart() override;
  void onDestroy() override;

 private:
  friend void describe(engine::Type<LoadingParallax>& type);
  engine::UiRect* firstLayer_ = nullptr;
  engine::UiRect* secondLayer_ = nullptr;
  engine::UiRect* thirdLayer_ = nullptr;
  float firstLayerEndPos_ = -250, secondLayerEndPos_ = 700, thirdLayerEndPos_ = 1700;
  float paraTime_ = 50;
  std::array<engine::Tween, 3> tweens_;
};

}  // namespace KTV
