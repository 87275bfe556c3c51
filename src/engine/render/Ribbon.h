#pragma once

#include <span>

#include "engine/core/Math.h"

namespace engine {

class DrawList;
class Picture;

// A band along points, which lines and trails are drawn with.
struct Ribbon {
  struct Point {
    Vec2 position;
    float width = 0;
    Color color;
  };
  const Picture* picture = nullptr;  // lies along the band; none: plain
  float pictureLength = 0;           // it repeats after this; 0: it is stretched over the whole
  float offset = 0;                  // where it begins, in pictures

  void draw(DrawList& list, std::span<const Point> points) const;
};

}  // namespace engine
