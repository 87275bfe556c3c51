#pragma once

#include "engine/core/Component.h"
#include "engine/tween/Tween.h"
#include "game/framework/Types.h"

namespace KTV {

class MeleeHitDetectorPerSecond;

// Wire across the ground, which shakes while somebody is caught in it. Its detector hurts.
class BarbedWire : public engine::Component {
 public:
  void onFrame() override;
  void onDisable() override { shakeSequence_.kill(); }

 private:
  friend void describe(engine::Type<BarbedWire>& type);
  float shakeDuration_ = 2, shakePositionStrength_ = 0.1f, shakeScaleStrength_ = 0.1f;
  int shakeVibrato_ = 10;
  float shakeRandomness_ = 90;
  std::vector<engine::Object*> gfxTransforms_;
  MeleeHitDetectorPerSecond* hitDetector_ = nullptr;
  engine::Sequence shakeSequence_;
};

}  // namespace KTV
