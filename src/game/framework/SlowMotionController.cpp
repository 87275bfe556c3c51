/*
 * Moves a tween's progress through a curve into TimeController's slow motion factor, and lets the
 * sound's pitch follow at each step.
 */
#include "game/framework/SlowMotionController.h"

#include <algorithm>

#include "engine/core/Type.h"
#include "game/framework/AudioController.h"
#include "game/framework/TimeController.h"

namespace KTV {

void describe(engine::Type<SlowMotionController>& type) {
  type.field("slowMotionCurve", &SlowMotionController::slowMotionCurve_).required();
  type.field("minAudioPitchOnSlowMotion", &SlowMotionController::minAudioPitchOnSlowMotion_);
}
static engine::Registered<SlowMotionController> registered;

void SlowMotionController::StartSlowMotion(float duration) {
  if (duration <= 0) return;
  const auto show = [this](float factor) {
    TimeController::SlowMotionTimeScale = factor;
    ApplyAudioPitchLevel();
  };
  // A new request replaces the running one; otherwise two tweens would write the same factor.
  slowMotionTweener_.kill();
  // Runs unscaled, or the slowed time would stretch its own duration. The end sets the factor to
  // 1, whatever the curve's last value.
  slowMotionTweener_ = engine::tweenValue(0.0f, 1.0f, duration, [this, show](float t) { show(slowMotionCurve_.at(t)); })
                           .owner(*this)
                           .unscaled()
                           .onComplete([show] { show(1); });
}

void SlowMotionController::ApplyAudioPitchLevel() {
  if (!audioController_) return;
  // With the default floor of 0.7, a factor of 0.2 gives pitch 0.7 and 0.85 gives 0.85.
  audioController_->SetAudioMasterPitch(std::max(minAudioPitchOnSlowMotion_, TimeController::SlowMotionTimeScale));
}

}  // namespace KTV
