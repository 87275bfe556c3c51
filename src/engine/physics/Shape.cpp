/*
 * Answers geometric questions about shapes made of convex pieces. A piece is a core of points with
 * a radius around it: overlaps and nearest points measure the distance between cores with Box2D
 * and take the radii into account afterwards, while rays and the test for a single point are
 * worked out here. All points are in the scene already, so no transform is involved.
 */
#include "engine/physics/Shape.h"

#include <box2d/b2_distance.h>

#include <limits>

namespace engine {
namespace {

// The proxy keeps a pointer to the piece's points, so the piece must outlive it. The cast relies
// on Vec2 having the same layout as b2Vec2.
b2DistanceProxy proxyOf(const Shape::Piece& piece) {
  static_assert(sizeof(Vec2) == sizeof(b2Vec2));
  b2DistanceProxy proxy;
  proxy.Set(reinterpret_cast<const b2Vec2*>(piece.points.data()), piece.count, piece.radius);
  return proxy;
}

b2DistanceOutput measure(const Shape::Piece& a, const Shape::Piece& b) {
  b2DistanceInput input;
  input.proxyA = proxyOf(a);
  input.proxyB = proxyOf(b);
  input.transformA.SetIdentity();
  input.transformB.SetIdentity();
  // The distance and the points returned belong to the cores; callers deal with the radii
  // themselves.
  input.useRadii = false;
  b2SimplexCache cache;
  // Marks the cache as empty. The library reads it before writing, so it must not be left unset.
  cache.count = 0;
  b2DistanceOutput output;
  b2Distance(&output, &cache, &input);
  return output;
}

float cross(Vec2 a, Vec2 b) { return a.x * b.y - a.y * b.x; }

bool piecesOverlap(const Shape::Piece& a, const Shape::Piece& b) {
  const float reach = a.radius + b.radius;
  // Two circles need no library call: radii 1 and 2 with centres 3 apart give 9 <= 9 and overlap.
  if (a.count == 1 && b.count == 1) return (a.points[0] - b.points[0]).squaredLength() <= reach * reach;
  // Touching edges count: the distance comes back as a rounding error then.
  return measure(a, b).distance <= reach + 1e-5f;
}

bool pieceContains(const Shape::Piece& piece, Vec2 point) {
  if (piece.count >= 3) {
    for (int i = 0; i < piece.count; ++i) {
      const Vec2 from = piece.points[i], to = piece.points[(i + 1) % piece.count];
      // The points run counter-clockwise, so a point to the right of any side is outside; one on a
      // side is inside.
      if (cross(to - from, point - from) < 0) return false;
    }
    return true;
  }
  // For a circle both ends are points[0], so the way is zero, t becomes 0 and the distance to the
  // centre decides.
  const Vec2 a = piece.points[0], way = piece.points[piece.count - 1] - a;
  const float length = way.squaredLength();
  const float t = length > 0 ? clamp01(dot(point - a, way) / length) : 0;
  return (point - a - way * t).squaredLength() <= piece.radius * piece.radius;
}

Vec2 closestOn(const Shape::Piece& piece, Vec2 point) {
  if (pieceContains(piece, point)) return point;
  Shape::Piece dot;
  dot.points[0] = point;
  dot.count = 1;
  const b2Vec2 core = measure(piece, dot).pointA;
  const Vec2 nearest{core.x, core.y};
  // Steps from the core outwards by the radius: for a circle of radius 1 around the origin and the
  // point (3, 0), the core gives (0, 0) and the result is (1, 0).
  return nearest + (point - nearest).normalized() * piece.radius;
}

// Solves a quadratic for a direction of length 1 and a start outside the circle. With centre (5,
// 0), radius 1 and a ray from the origin along x, b is -5, c is 24 and root is 1, so the hit is at
// 5 - 1 = 4. A b above 0 means the ray leads away.
std::optional<float> hitCircle(Vec2 centre, float radius, Vec2 from, Vec2 direction) {
  const Vec2 way = from - centre;
  const float b = dot(way, direction), c = way.squaredLength() - radius * radius;
  const float root = b * b - c;
  if (root < 0 || b > 0) return std::nullopt;
  return -b - std::sqrt(root);
}

// The ray starts outside.
std::optional<float> hitHull(std::span<const Vec2> points, Vec2 from, Vec2 direction) {
  // The stretch of the ray that is inside all sides so far. A side that the ray enters through
  // raises enter, one that it leaves through lowers leave; once they pass each other the ray
  // misses. The length of a side cancels out in gap / speed.
  float enter = 0, leave = std::numeric_limits<float>::max();
  for (size_t i = 0; i < points.size(); ++i) {
    const Vec2 a = points[i], edge = points[(i + 1) % points.size()] - a;
    const Vec2 outwards{edge.y, -edge.x};
    const float speed = dot(outwards, direction), gap = dot(outwards, a - from);
    if (speed == 0) {
      // The ray runs along this side and starts beyond it, so it can't get in.
      if (gap < 0) return std::nullopt;
    } else if (speed < 0) {
      enter = std::max(enter, gap / speed);
    } else {
      leave = std::min(leave, gap / speed);
    }
    if (enter > leave) return std::nullopt;
  }
  return enter;
}

std::optional<float> hitPiece(const Shape::Piece& piece, Vec2 from, Vec2 direction) {
  if (pieceContains(piece, from)) return 0.0f;
  if (piece.count >= 3) return hitHull({piece.points.data(), static_cast<size_t>(piece.count)}, from, direction);
  std::optional<float> first = hitCircle(piece.points[0], piece.radius, from, direction);
  if (piece.count == 1) return first;
  const Vec2 a = piece.points[0], b = piece.points[1], way = (b - a).normalized();
  const Vec2 side = Vec2{way.y, -way.x} * piece.radius;
  // A capsule is its two end circles and this rectangle between them, listed counter-clockwise as
  // hitHull needs it.
  const Vec2 middle[] = {a + side, b + side, b - side, a - side};
  for (const auto& hit : {hitCircle(b, piece.radius, from, direction), hitHull(middle, from, direction)}) {
    if (hit && (!first || *hit < *first)) first = hit;
  }
  return first;
}

}  // namespace

// Needs at least one point; those beyond MOST_POINTS are dropped. A clockwise piece is stored in
// reverse, which pieceContains and hitHull rely on.
void Shape::add(std::span<const Vec2> points, float radius) {
  Piece piece;
  piece.count = static_cast<int>(std::min(points.size(), static_cast<size_t>(MOST_POINTS)));
  piece.radius = radius;
  float area = 0;
  for (int i = 0; i < piece.count; ++i) area += cross(points[i], points[(i + 1) % piece.count]);
  for (int i = 0; i < piece.count; ++i) piece.points[i] = points[area < 0 ? piece.count - 1 - i : i];

  // clear leaves the old bounds in place, so the first piece has to start them anew.
  if (pieces_.empty()) bounds_ = {points[0].x - radius, points[0].y - radius, 2 * radius, 2 * radius};
  for (int i = 0; i < piece.count; ++i) {
    bounds_ = bounds_.united(Rect::around(piece.points[i], {2 * radius, 2 * radius}));
  }
  pieces_.push_back(piece);
}

bool Shape::empty() const {
  if (pieces_.empty()) return true;
  // A sum with an infinite term or one that is no number isn't finite, so each check covers two
  // values.
  const bool isPlaced = std::isfinite(bounds_.x + bounds_.width) && std::isfinite(bounds_.y + bounds_.height);
  return !isPlaced || bounds_.width < LEAST_SIZE || bounds_.height < LEAST_SIZE;
}

bool Shape::overlaps(const Shape& other) const {
  for (const Piece& mine : pieces_) {
    for (const Piece& its : other.pieces_) {
      if (piecesOverlap(mine, its)) return true;
    }
  }
  return false;
}

bool Shape::contains(Vec2 point) const {
  return std::any_of(pieces_.begin(), pieces_.end(), [&](const Piece& piece) { return pieceContains(piece, point); });
}

// Without pieces the result is `to` as well.
Vec2 Shape::closestPoint(Vec2 to) const {
  Vec2 best = to;
  float least = std::numeric_limits<float>::max();
  for (const Piece& piece : pieces_) {
    const Vec2 point = closestOn(piece, to);
    const float far = (point - to).squaredLength();
    if (far < least) {
      least = far;
      best = point;
    }
  }
  return best;
}

Vec2 Shape::closestPoint(const Shape& other) const {
  Vec2 best = bounds_.centre();
  float least = std::numeric_limits<float>::max();
  for (const Piece& mine : pieces_) {
    for (const Piece& its : other.pieces_) {
      const b2DistanceOutput output = measure(mine, its);
      const float gap = output.distance - mine.radius - its.radius;
      // Overlapping cores have no useful direction between them, so the other's centre serves as
      // the target.
      if (gap <= 0) return closestPoint(other.bounds_.centre());
      if (gap < least) {
        least = gap;
        const Vec2 core{output.pointA.x, output.pointA.y}, target{output.pointB.x, output.pointB.y};
        best = core + (target - core).normalized() * mine.radius;
      }
    }
  }
  return best;
}

// Hits beyond the length are dropped here, since hitPiece follows the ray without an end.
std::optional<float> Shape::hit(Vec2 from, Vec2 direction, float length) const {
  std::optional<float> first;
  for (const Piece& piece : pieces_) {
    const std::optional<float> hit = hitPiece(piece, from, direction);
    if (hit && *hit <= length && (!first || *hit < *first)) first = hit;
  }
  return first;
}

}  // namespace engine
