#include "game/levels/BarbedWire.h"

#include "base/Random.h"
#include "engine/core/Type.h"
#include "game/player/hits/MeleeHitDetectorPerSecond.h"

namespace KTV {

void describe(engine::Type<BarbedWire>& type) {
  using T = BarbedWire;
  type.field("shakeDuration", &T::shakeDuration_);
  type.field("shakePositionStrength", &T::shakePositionStrength_);
  type.field("shakeScaleStrength", &T::shakeScaleStrength_);
  type.field("shakeVibrato", &T::shakeVibrato_);
  type.field("shakeRandomness", &T::shakeRandomness_);
  type.field("gfxTransforms", &T::gfxTransforms_).required();
  type.field("hitDetector", &T::hitDetector_).fromChildren().required();
}
static engine::Registered<BarbedWire> registered;

void BarbedWire::onFrame() {
  if (shakeSequence_ || !hitDetector_->HasAnyHittables()) return;
  const engine::Shake shake{shakeVibrato_, shakeRandomness_, true};
  const auto strength = [](float most) { return base::sharedRandom().range(-most, most); };
  shakeSequence_ = engine::sequence();
  shakeSequence_.owner(*this);
  for (engine::Object* strand : gfxTransforms_) {
    shakeSequence_
        .insert(0, engine::shakePosition(*strand, {strength(shakePositionStrength_), 0}, shakeDuration_, shake))
        .insert(0, engine::shakeScale(*strand, {0, strength(shakeScaleStrength_)}, shakeDuration_, shake));
  }
}

}  // namespace KTV
