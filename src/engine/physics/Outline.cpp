/*
 * Turns a closed line of points into convex pieces that fit into a Shape. Outline::set checks the
 * line first, then cuts it into triangles and joins them again across shared edges while the
 * result stays convex and small enough. The cutting relies on counter-clockwise points, so a
 * clockwise line is reversed for it.
 */
#include "engine/physics/Outline.h"

#include <optional>

#include "engine/physics/Shape.h"

namespace engine {
namespace {

using Points = std::vector<Vec2>;

// Twice the area of the triangle, above 0 when it turns left.
float turn(Vec2 a, Vec2 b, Vec2 c) { return (b.x - a.x) * (c.y - a.y) - (b.y - a.y) * (c.x - a.x); }

// Each segment must have the other's ends on both sides of its line, or on it. When all four
// points lie in one line, every turn is 0 and the boxes decide: (0,0)-(1,0) and (2,0)-(3,0) don't
// cross.
bool cross(Vec2 a, Vec2 b, Vec2 c, Vec2 d) {
  return turn(a, b, c) * turn(a, b, d) <= 0 && turn(c, d, a) * turn(c, d, b) <= 0 &&
         Rect{std::min(a.x, b.x), std::min(a.y, b.y), std::abs(a.x - b.x), std::abs(a.y - b.y)}.overlaps(
             {std::min(c.x, d.x), std::min(c.y, d.y), std::abs(c.x - d.x), std::abs(c.y - d.y)});
}

bool crossesItself(const Points& points) {
  const size_t n = points.size();
  for (size_t i = 0; i < n; ++i) {
    for (size_t j = i + 2; j < n; ++j) {
      // The first and the last edge meet in points[0], which would count as a crossing. Starting j
      // at i + 2 leaves out the other neighbours.
      if (i == 0 && j == n - 1) continue;  // neighbours
      if (cross(points[i], points[i + 1], points[j], points[(j + 1) % n])) return true;
    }
  }
  return false;
}

// Cuts off one corner after the other. The points run counter-clockwise.
std::vector<Points> triangles(Points points) {
  std::vector<Points> result;
  while (points.size() > 3) {
    const size_t n = points.size();
    size_t ear = n;
    for (size_t i = 0; i < n && ear == n; ++i) {
      const Vec2 a = points[(i + n - 1) % n], b = points[i], c = points[(i + 1) % n];
      if (turn(a, b, c) <= 0) continue;
      bool isFree = true;
      for (size_t k = 0; k < n && isFree; ++k) {
        if (k == i || k == (i + 1) % n || k == (i + n - 1) % n) continue;
        const Vec2 p = points[k];
        // A point on the triangle's border blocks the corner too, as it is below 0 for no side.
        isFree = turn(a, b, p) < 0 || turn(b, c, p) < 0 || turn(c, a, p) < 0;
      }
      if (isFree) ear = i;
    }
    if (ear == n) {  // only points in line are left
      ear = 0;
    } else {
      result.push_back({points[(ear + n - 1) % n], points[ear], points[(ear + 1) % n]});
    }
    // One point goes in each round, with or without an ear, so the loop ends.
    points.erase(points.begin() + static_cast<long>(ear));
  }
  if (turn(points[0], points[1], points[2]) > 0) result.push_back(points);
  return result;
}

bool isConvex(const Points& points) {
  const size_t n = points.size();
  for (size_t i = 0; i < n; ++i) {
    if (turn(points[i], points[(i + 1) % n], points[(i + 2) % n]) < 0) return false;
  }
  return true;
}

// Both pieces in one, when they share an edge and make a convex piece that isn't too large.
std::optional<Points> joined(const Points& a, const Points& b) {
  if (a.size() + b.size() - 2 > Shape::MOST_POINTS) return std::nullopt;
  for (size_t i = 0; i < a.size(); ++i) {
    for (size_t j = 0; j < b.size(); ++j) {
      // Both pieces run counter-clockwise, so they pass a shared edge in opposite directions.
      if (a[i] != b[(j + 1) % b.size()] || a[(i + 1) % a.size()] != b[j]) continue;
      Points both;
      for (size_t k = 1; k <= a.size(); ++k) both.push_back(a[(i + k) % a.size()]);
      // Starts behind the two shared points, which came with the first piece: two triangles make 3
      // + 1 = 4 points.
      for (size_t k = 2; k < b.size(); ++k) both.push_back(b[(j + k) % b.size()]);
      if (isConvex(both)) return both;
    }
  }
  return std::nullopt;
}

void joinPieces(std::vector<Points>& pieces) {
  for (size_t i = 0; i < pieces.size(); ++i) {
    for (size_t j = i + 1; j < pieces.size();) {
      if (std::optional<Points> both = joined(pieces[i], pieces[j])) {
        pieces[i] = std::move(*both);
        pieces.erase(pieces.begin() + static_cast<long>(j));
        // The grown piece may now fit one that was passed over before, so the search starts again.
        j = i + 1;
      } else {
        ++j;
      }
    }
  }
}

}  // namespace

std::string Outline::set(std::vector<Vec2> outline) {
  if (outline.size() < 3) return "an outline needs at least three points";
  float area = 0;
  for (size_t i = 0; i < outline.size(); ++i) {
    const Vec2 a = outline[i], b = outline[(i + 1) % outline.size()];
    if (a == b) return "an outline has the same point twice in a row";
    area += a.x * b.y - a.y * b.x;
  }
  if (crossesItself(outline)) return "an outline crosses itself";
  // Written as a negation so that an area that is no number is refused as well.
  if (!(std::abs(area) > 1e-6f)) return "an outline has no area";

  Points leftwards = outline;
  if (area < 0) std::reverse(leftwards.begin(), leftwards.end());
  pieces = triangles(std::move(leftwards));
  joinPieces(pieces);
  points = std::move(outline);
  return "";
}

}  // namespace engine
