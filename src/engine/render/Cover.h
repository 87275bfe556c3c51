#pragma once

#include <cstdint>
#include <vector>

#include "engine/core/Math.h"
#include "engine/render/Pixels.h"

namespace engine {

// Where a large picture shows nothing and where nothing shows through it: neither has to be blended, and what lies
// behind the latter doesn't have to be drawn.
class Cover {
 public:
  enum class Part : uint8_t { Clear, Mixed, Solid };

  // A picture of that size inside these pixels, with a margin to the left and above.
  Cover(const Pixels& pixels, int margin, int width, int height);
  // A part given as a share of the picture, from its upper left corner.
  Part of(const Rect& share) const;

 private:
  struct Count {  // of cells above and to the left
    uint32_t clear = 0, solid = 0;
  };
  const Count& at(int x, int y) const { return counts_[static_cast<size_t>(y * (columns_ + 1) + x)]; }
  int width_, height_, columns_, rows_;  // in pixels and in cells
  std::vector<Count> counts_;
};

}  // namespace engine
