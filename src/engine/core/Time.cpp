/*
 * Keeps the engine's clock in one shared record. beginFrame() advances it once per frame; the
 * getters just read it, and inStep() switches delta() to the fixed step while steps run.
 */
#include "engine/core/Time.h"

#include <algorithm>

namespace engine {

namespace {

struct Now {
  float delta = 0, realDelta = 0, smoothDelta = 0;
  double now = 0, realNow = 0;
  int64_t frame = 0;
  float scale = 1;
  float fixedStep = 1.0f / 60;
  bool stepping = false;
};
Now current;

}  // namespace

float Time::delta() { return current.stepping ? current.fixedStep : current.delta; }
float Time::realDelta() { return current.realDelta; }
float Time::smoothDelta() { return current.smoothDelta; }
double Time::now() { return current.now; }
double Time::realNow() { return current.realNow; }
int64_t Time::frame() { return current.frame; }

float Time::scale() { return current.scale; }
// A negative scale becomes 0, which halts the scaled time.
void Time::setScale(float scale) { current.scale = std::max(0.0f, scale); }
float Time::fixedStep() { return current.fixedStep; }
void Time::setFixedStep(float seconds) { current.fixedStep = std::max(0.001f, seconds); }

void Time::beginFrame(float realDelta) {
  ++current.frame;
  current.realDelta = realDelta;
  current.delta = realDelta * current.scale;
  current.realNow += current.realDelta;
  current.now += current.delta;
  constexpr float NEWEST_SHARE = 0.2f;
  // Moves a fifth of the way to the newest value: from 0.016, a frame of 0.036 gives 0.020. The
  // first frame is taken whole, or the value would climb slowly from 0.
  current.smoothDelta =
      current.frame == 1 ? current.delta : current.smoothDelta + (current.delta - current.smoothDelta) * NEWEST_SHARE;
}

void Time::inStep(bool stepping) { current.stepping = stepping; }
void Time::reset() { current = {}; }

}  // namespace engine
