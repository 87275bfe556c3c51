/*
 * Keeps a collider's settings and its shape in the scene, which is built only when asked for and
 * kept until the object's place or the shape itself changes. Switching on, switching off and
 * destruction are passed on to Physics.
 */
#include "engine/physics/Collider.h"

#include "engine/core/Type.h"
#include "engine/physics/Body.h"
#include "engine/physics/Physics.h"

namespace engine {

void describe(Type<Collider>& type) {
  type.field("trigger", &Collider::trigger_);
  type.field("offset", &Collider::offset_);
  type.field("hears", &Collider::hears_);
}

Collider::Collider() {
  static uint32_t last = 0;
  // Ids start at 1 and rise with each collider constructed.
  id_ = ++last;
}

void Collider::setTrigger(bool trigger) {
  trigger_ = trigger;
  Physics::changed(*this);
}

void Collider::setOffset(Vec2 offset) {
  offset_ = offset;
  shapeChanged();
}

void Collider::shapeChanged() {
  // Marks the kept shape as outdated, so the next shape() builds it anew even if the object hasn't
  // moved.
  shapeVersion_ = 0;
  Physics::changed(*this);
}

const Shape& Collider::shape() const {
  const uint32_t version = object().placeVersion();
  if (version != shapeVersion_) {
    // build() adds to what is there, so the old pieces must go first.
    shape_.clear();
    build(object().place(), shape_);
    shapeVersion_ = version;
  }
  return shape_;
}

Body* Collider::body() const { return object().getInParents<Body>(); }

Object& Collider::hearer() const { return hears_ ? *hears_ : object(); }

void Collider::onEnable() { Physics::add(*this); }
void Collider::onDisable() { Physics::remove(*this); }
void Collider::onDestroy() { Physics::forget(*this); }

}  // namespace engine
