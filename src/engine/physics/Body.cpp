/*
 * Gives game code a body's settings and movement. Settings are kept in the component, and their
 * setters report the change to Physics. Movement isn't stored here: it is read from and written to
 * the Box2D body in `solid_`, which exists only between onEnable() and onDisable(). Each write
 * goes through pushed(), which refuses bodies that can't be moved this way.
 */
#include "engine/physics/Body.h"

#include <box2d/b2_body.h>

#include "engine/core/EnumNames.h"
#include "engine/core/Type.h"
#include "engine/physics/Physics.h"

namespace engine {

void describe(Enum<Body::Kind>& kind) { nameAsInCode(kind); }

void describe(Type<Body>& type) {
  type.field("kind", &Body::kind_);
  type.field("mass", &Body::mass_);
  type.field("drag", &Body::drag_);
  type.field("spinDrag", &Body::spinDrag_);
  type.field("gravityScale", &Body::gravityScale_);
  type.field("bounce", &Body::bounce_);
  type.field("friction", &Body::friction_);
  type.field("hangs", &Body::hangs_);
  type.field("pivot", &Body::pivot_);
}
static Registered<Body> registered;

void Body::setKind(Kind kind) {
  // Setting the same kind again reports no change to Physics.
  if (kind_ == kind) return;
  kind_ = kind;
  Physics::changed(*this);
}
void Body::setMass(float mass) {
  mass_ = mass;
  Physics::changed(*this);
}
void Body::setDrag(float drag) {
  drag_ = drag;
  Physics::changed(*this);
}
void Body::setSpinDrag(float drag) {
  spinDrag_ = drag;
  Physics::changed(*this);
}
void Body::setGravityScale(float scale) {
  gravityScale_ = scale;
  Physics::changed(*this);
}

b2Body* Body::dynamic() const { return isDynamic() && solid_ ? solid_ : nullptr; }

// Pushes need the place, the shapes and with them the weight as they are now. One that is no number would spoil the
// whole world, so it is none.
b2Body* Body::pushed(float sum) {
  // One test covers all parts, since an infinity or a NaN in any of them leaves the sum not
  // finite, even when opposite infinities meet.
  if (!dynamic() || !std::isfinite(sum)) return nullptr;
  // Runs before the push, because Box2D works out the effect of an impulse from the mass and
  // centre that the body has at that moment.
  Physics::prepare();
  return solid_;
}

// Zero for a body that isn't dynamic or is switched off.
Vec2 Body::velocity() const {
  const b2Body* solid = dynamic();
  return solid ? Vec2{solid->GetLinearVelocity().x, solid->GetLinearVelocity().y} : Vec2{};
}

void Body::setVelocity(Vec2 velocity) {
  if (b2Body* solid = pushed(velocity.x + velocity.y)) solid->SetLinearVelocity({velocity.x, velocity.y});
}

float Body::spin() const {
  const b2Body* solid = dynamic();
  return solid ? solid->GetAngularVelocity() * DEGREES : 0;
}

void Body::setSpin(float degreesPerSecond) {
  // Box2D counts in radians: 180 degrees a second become about 3.14.
  if (b2Body* solid = pushed(degreesPerSecond)) solid->SetAngularVelocity(degreesPerSecond / DEGREES);
}

void Body::push(Vec2 impulse) {
  // The last argument wakes a sleeping body, which would otherwise ignore the impulse.
  if (b2Body* solid = pushed(impulse.x + impulse.y)) solid->ApplyLinearImpulseToCenter({impulse.x, impulse.y}, true);
}

void Body::push(Vec2 impulse, Vec2 worldPoint) {
  b2Body* solid = pushed(impulse.x + impulse.y + worldPoint.x + worldPoint.y);
  if (solid) solid->ApplyLinearImpulse({impulse.x, impulse.y}, {worldPoint.x, worldPoint.y}, true);
}

void Body::twist(float impulse) {
  if (b2Body* solid = pushed(impulse)) solid->ApplyAngularImpulse(impulse, true);
}

void Body::addTorque(float torque) {
  // Unlike an impulse, torque is gathered by Box2D and takes effect over the next step, so a
  // lasting turn needs a call for each step.
  if (b2Body* solid = pushed(torque)) solid->ApplyTorque(torque, true);
}

void Body::stop() {
  setVelocity({});
  setSpin(0);
}

void Body::onEnable() { Physics::add(*this); }
void Body::onDisable() { Physics::remove(*this); }

}  // namespace engine
