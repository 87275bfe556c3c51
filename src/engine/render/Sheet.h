#pragma once

#include <cstddef>
#include <cstdint>

#include "engine/render/Cover.h"

namespace engine {

// A large picture that lies upright on the screen, as landscapes do. Only when the whole frame is known is it cut to
// what can be seen of it.
struct Sheet {
  const Cover* cover;
  size_t pass, batch;  // what shows through it goes into the next batch
  Vec2 from, to;       // the corners where the picture begins (lower left) and ends, in pixels of the target
  Rect uv, share;      // y down
  uint32_t color, flash;
  bool hides;  // where it is solid
};

}  // namespace engine
