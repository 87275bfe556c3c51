#pragma once

#include <cstdint>
#include <vector>

#include "engine/core/Math.h"
#include "engine/render/Pixels.h"

namespace engine {

// Where a picture shows something. Large ones know it for each of their parts: what is clear doesn't have to be drawn,
// nor what lies behind a solid part. For small ones, the pieces of figures, it is enough to cut their corners.
class Cover {
 public:
  enum class Part : uint8_t { Clear, Mixed, Solid };

  // A picture of that size inside these pixels, with a margin to the left and above.
  Cover(const Pixels& pixels, int margin, int width, int height, bool isLarge);
  bool hasParts() const { return !counts_.empty(); }
  // A part given as a share of the picture, from its upper left corner.
  Part of(const Rect& share) const;
  // Four corners around all that shows, in the order of DrawList's quads, as shares of the picture, y down.
  struct Outline {
    Vec2 corners[4]{{0, 1}, {1, 1}, {1, 0}, {0, 0}};
  };
  const Outline& outline() const { return outline_; }

 private:
  void countParts(const Pixels& pixels, int margin);
  void findOutline(const Pixels& pixels, int margin);
  struct Count {  // of cells above and to the left
    uint32_t clear = 0, solid = 0;
  };
  const Count& at(int x, int y) const { return counts_[static_cast<size_t>(y * (columns_ + 1) + x)]; }
  int width_, height_, columns_, rows_;  // in pixels and in cells
  std::vector<Count> counts_;
  Outline outline_;
};

}  // namespace engine
