#pragma once

#include "engine/core/Component.h"
#include "engine/tween/Tween.h"

namespace engine {
class Sprite;
}

namespace KTV {

// Flashes a picture over the whole screen when the player is hit.
class SpriteFlasher : public engine::Component {
 public:
  void Flash();
  void ExtendedFlash();  // the last hit

  void onCreate() override;

 private:
  friend void describe(engine::Type<SpriteFlasher>& type);
  engine::Tween flash(float duration);

  float duration_ = 0.4f;
  float extendedDuration_ = 1.9f;
  float newFlashAlphaThreshold_ = 0.5f;
  engine::Sprite* spriteRenderer_ = nullptr;
  engine::Tween flashTweener_, extendedFlashTweener_;
};

}  // namespace KTV
