#pragma once

#include <array>
#include <optional>
#include <span>
#include <vector>

#include "engine/core/Math.h"

namespace engine {

// What a collider covers in the scene, in world units: convex pieces of up to eight points, each with a rounding
// radius. One point is a circle, two are a capsule.
class Shape {
 public:
  static constexpr int MOST_POINTS = 8;
  static constexpr float LEAST_SIZE = 0.01f;  // a shape that is narrower or lower covers nothing

  struct Piece {
    std::array<Vec2, MOST_POINTS> points;  // counter-clockwise
    int count = 0;
    float radius = 0;
  };

  void clear() { pieces_.clear(); }
  void add(std::span<const Vec2> points, float radius);

  const std::vector<Piece>& pieces() const { return pieces_; }
  const Rect& bounds() const { return bounds_; }
  bool empty() const;  // or too small, or with a coordinate that is no number

  bool overlaps(const Shape& other) const;
  bool contains(Vec2 point) const;
  Vec2 closestPoint(Vec2 to) const;  // `to` itself when it lies inside
  // The point of this shape nearest to `other`; where they overlap, the one nearest to the other's centre.
  Vec2 closestPoint(const Shape& other) const;
  // How far a ray with a direction of length 1 gets before it enters; 0 when it starts inside.
  std::optional<float> hit(Vec2 from, Vec2 direction, float length) const;

 private:
  std::vector<Piece> pieces_;
  Rect bounds_;
};

}  // namespace engine
