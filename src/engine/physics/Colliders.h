/*
 * Declares colliders whose form comes from one stored value: a circle's radius, a box's size or a
 * polygon's outline. Content reaches that value through a ContentValue reader declared here, code
 * through a setter. The override of build then takes the collider's place and puts the form into
 * the Shape that queries and the solid world work with.
 */
#pragma once

#include <vector>

#include "engine/core/Content.h"
#include "engine/physics/Collider.h"
#include "engine/physics/Outline.h"

namespace engine {

// A length in content: above 0.
struct Extent {
  float value = 1;
};
template <>
struct ContentValue<Extent> : detail::PlainValue<Extent> {
  static void read(Extent& out, const Content& in, Linker& linker);
};
// Two of them: [width, height].
struct Extents {
  Vec2 value{1, 1};
};
template <>
struct ContentValue<Extents> : detail::PlainValue<Extents> {
  static void read(Extents& out, const Content& in, Linker& linker);
};

class CircleCollider : public Collider {
 public:
  float radius() const { return radius_.value; }
  void setRadius(float radius);

 private:
  friend void describe(Type<CircleCollider>& type);
  void build(const Affine& place, Shape& shape) const override;
  // With this default the circle is 1 unit across, as wide as a box with the default Extents.
  Extent radius_{0.5f};
};

class BoxCollider : public Collider {
 public:
  Vec2 size() const { return size_.value; }
  void setSize(Vec2 size);

 private:
  friend void describe(Type<BoxCollider>& type);
  void build(const Affine& place, Shape& shape) const override;
  Extents size_;
};

// In content: [[x, y], ...].
template <>
struct ContentValue<Outline> : detail::PlainValue<Outline> {
  static void read(Outline& out, const Content& in, Linker& linker);
};

class PolygonCollider : public Collider {
 public:
  const std::vector<Vec2>& points() const { return outline_.points; }
  void setPoints(std::vector<Vec2> points);  // throws a std::invalid_argument when they make no area

 private:
  friend void describe(Type<PolygonCollider>& type);
  void build(const Affine& place, Shape& shape) const override;
  // Change it through Outline::set, which replaces points and pieces together.
  Outline outline_;
};

}  // namespace engine
