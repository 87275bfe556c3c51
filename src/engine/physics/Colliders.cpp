/*
 * Defines circle, box and polygon colliders: how their measures are read from content, and how
 * each builds its pieces in the scene. Setters store the new measure and call shapeChanged(); the
 * base class later calls build() with the object's placement when the shape is needed. Offsets
 * apply before the placement, so they turn and scale with the object.
 */
#include "engine/physics/Colliders.h"

#include <stdexcept>

#include "engine/core/Type.h"
#include "engine/physics/Outline.h"

namespace engine {
namespace {

float lengthIn(const Content& in) {
  const double length = in.number();
  // Written as a negation so that NaN, for which every comparison is false, is refused too.
  if (!(length > 0 && length < 1e6)) in.fail("expected a length above 0");
  return static_cast<float>(length);
}

Registered<CircleCollider> circle;
Registered<BoxCollider> box;
Registered<PolygonCollider> polygon;

}  // namespace

void ContentValue<Extent>::read(Extent& out, const Content& in, Linker&) { out.value = lengthIn(in); }

void ContentValue<Extents>::read(Extents& out, const Content& in, Linker&) {
  const auto& list = in.list(2, 2);
  out.value = {lengthIn(in.of(list[0])), lengthIn(in.of(list[1]))};
}

void ContentValue<Outline>::read(Outline& out, const Content& in, Linker& linker) {
  std::vector<Vec2> points;
  ContentValue<std::vector<Vec2>>::read(points, in, linker);
  // An empty text means that the outline was accepted; otherwise it says what is wrong.
  const std::string fault = out.set(std::move(points));
  if (!fault.empty()) in.fail(fault);
}

void describe(Type<CircleCollider>& type) {
  type.base<Collider>();
  type.field("radius", &CircleCollider::radius_);
}

void CircleCollider::setRadius(float radius) {
  radius_.value = radius;
  shapeChanged();
}

void CircleCollider::build(const Affine& place, Shape& shape) const {
  // A circle stays a circle under uneven scale and takes the larger one: radius 1 scaled by 2 and
  // 3 becomes 3.
  const float scale = std::max(place.axisX.xy().length(), place.axisY.xy().length());
  const Vec2 centre = place.apply(offset());
  // One point with a radius makes the disc; boxes and polygons pass their corners with radius 0.
  shape.add({&centre, 1}, radius_.value * scale);
}

void describe(Type<BoxCollider>& type) {
  type.base<Collider>();
  type.field("size", &BoxCollider::size_);
}

void BoxCollider::setSize(Vec2 size) {
  size_.value = size;
  shapeChanged();
}

void BoxCollider::build(const Affine& place, Shape& shape) const {
  const Vec2 half = size_.value / 2, o = offset();
  // The corners go round the edge in order, and each is placed by itself, so rotation and
  // mirroring need no special case.
  const Vec2 corners[] = {place.apply(o - half), place.apply(o + Vec2{half.x, -half.y}), place.apply(o + half),
                          place.apply(o + Vec2{-half.x, half.y})};
  shape.add(corners, 0);
}

void describe(Type<PolygonCollider>& type) {
  type.base<Collider>();
  type.field("points", &PolygonCollider::outline_).required();
}

void PolygonCollider::setPoints(std::vector<Vec2> points) {
  const std::string fault = outline_.set(std::move(points));
  // Throws before shapeChanged(), so a refused outline reports no change.
  if (!fault.empty()) throw std::invalid_argument("PolygonCollider: " + fault);
  shapeChanged();
}

void PolygonCollider::build(const Affine& place, Shape& shape) const {
  for (const std::vector<Vec2>& piece : outline_.pieces) {
    // Needs every piece of the outline to have at most MOST_POINTS points.
    std::array<Vec2, Shape::MOST_POINTS> points;
    for (size_t i = 0; i < piece.size(); ++i) points[i] = place.apply(piece[i] + offset());
    shape.add({points.data(), piece.size()}, 0);
  }
}

}  // namespace engine
