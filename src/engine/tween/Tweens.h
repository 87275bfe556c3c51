#pragma once

#include "engine/core/System.h"
#include "engine/tween/Tween.h"

namespace engine {

// Moves all tweens, after the routines and before the late frame hooks.
class Tweens : public System {
 public:
  void onTweens() override;
  void onStop() override;  // forgets them all, without a word

  // For tests and tools that run without an app.
  static void step(float delta, float realDelta);
  static size_t running();  // those of sequences not counted
  static void killAll();
  static void killAll(const base::Referable& target);  // that move this or are owned by it, also inside sequences
};

}  // namespace engine
