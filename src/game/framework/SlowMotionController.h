#pragma once

#include "engine/core/Asset.h"
#include "engine/core/Curve.h"
#include "engine/core/Only.h"
#include "engine/tween/Tween.h"
#include "game/framework/Types.h"

namespace KTV {

// A short slow motion: time follows a curve, and the sound's pitch sinks with it.
class SlowMotionController : public engine::Asset {
 public:
  void StartSlowMotion(float duration);  // real seconds
  void ApplyAudioPitchLevel();

 private:
  friend void describe(engine::Type<SlowMotionController>& type);
  engine::Curve slowMotionCurve_;  // time's speed by progress from 0 to 1
  engine::Only<AudioController> audioController_;
  float minAudioPitchOnSlowMotion_ = 0.7f;
  engine::Tween slowMotionTweener_;
};

}  // namespace KTV
