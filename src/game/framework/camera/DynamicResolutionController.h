#pragma once

#include "engine/core/Component.h"

namespace engine {
class Label;
}

namespace KTV {

// How fine the game is drawn; always fully.
class DynamicResolutionController : public engine::Component {
 public:
  static inline float CurrentResolutionScale = 1;
  void onCreate() override { CurrentResolutionScale = 1; }
};

// Shows that scale in a text.
class ResolutionScaleDebug : public engine::Component {
 public:
  void onFrame() override;

 private:
  friend void describe(engine::Type<ResolutionScaleDebug>& type);
  engine::Label* resolutionScaleLabel_ = nullptr;
  float updateInterval_ = 0.5f;
  float timeleft_ = 0;
};

}  // namespace KTV
