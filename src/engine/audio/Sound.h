#pragma once

#include <cstdint>

#include "base/Delegate.h"

namespace engine {

// Names one sound that was started. Whether it plays follows from its clip's length and the clock, so it ends on time
// also without a device, with a missing file, or when too many others play and it isn't heard.
struct Sound {
  uint64_t id = 0;

  explicit operator bool() const { return id != 0; }  // something was started, also if it has ended since
  bool isPlaying() const;
  float length() const;  // of its clip in seconds, at its own pitch; 0 once it has ended
  // A looping sound calls this each time it begins again. One listener.
  void onLoop(base::Delegate<void()> listener) const;
  void stop(float fade = 0) const;

  friend bool operator==(Sound, Sound) = default;
};

}  // namespace engine
