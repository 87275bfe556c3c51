#pragma once

#include <string>
#include <vector>

#include "engine/core/Math.h"

namespace engine {

// A closed line of points, either way round, also with dents, and the convex pieces that it falls into.
struct Outline {
  std::vector<Vec2> points;
  std::vector<std::vector<Vec2>> pieces;  // of at most Shape::MOST_POINTS points

  // Says what is wrong with the points and keeps the old ones then; empty when all is well.
  std::string set(std::vector<Vec2> outline);
};

}  // namespace engine
