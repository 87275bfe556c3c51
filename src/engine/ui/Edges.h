#pragma once

#include "engine/core/Math.h"

namespace engine {

// A strip along each edge of something.
struct Edges {
  Vec2 low;   // left, bottom
  Vec2 high;  // right, top
  friend bool operator==(const Edges&, const Edges&) = default;
};

}  // namespace engine
