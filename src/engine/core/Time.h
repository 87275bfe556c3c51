#pragma once

#include <cstdint>

namespace engine {

// The engine's time. Points in time are doubles, durations floats, all in seconds.
class Time {
 public:
  static float delta();        // of this frame, scaled; during steps and contact events, the fixed step
  static float realDelta();    // of this frame, unscaled
  static float smoothDelta();  // scaled, evened out over the last frames
  static double now();         // scaled time since the start
  static double realNow();     // unscaled time since the start
  static int64_t frame();      // number of the current frame, from 1

  static float scale();
  static void setScale(float scale);  // counts from the next frame on
  static float fixedStep();
  static void setFixedStep(float seconds);

 private:
  friend class App;
  static void beginFrame(float realDelta);
  static void inStep(bool stepping);
  static void reset();
};

}  // namespace engine
