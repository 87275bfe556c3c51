/*
 * Keeps a Box2D world in step with the bodies and colliders. A collider has a part with fixtures
 * on its body's solid, or on a common ground when it has no body that is switched on. Before a
 * step, follow carries places of objects into the world, place renews parts whose shape changed,
 * and weigh sets the mass; step then writes the movement of dynamic bodies back to their objects.
 * Touches that begin meanwhile are collected by the listener until takeTouches fetches them.
 */
#include "engine/physics/Solids.h"

#include <box2d/box2d.h>

#include <limits>
#include <optional>

#include "engine/core/Object.h"
#include "engine/physics/Body.h"
#include "engine/physics/Collider.h"
#include "engine/physics/Physics.h"

namespace engine {
namespace {

constexpr int VELOCITY_ROUNDS = 8, POSITION_ROUNDS = 3;
constexpr float SAME_PLACE = 1e-3f;  // units; a shape that lies nearer to where it was is left alone

b2Vec2 to(Vec2 v) { return {v.x, v.y}; }
Vec2 from(const b2Vec2& v) { return {v.x, v.y}; }

// build stores this pointer in the fixture, so the fixtures must be gone before their collider is.
Collider* colliderOf(b2Fixture* fixture) { return reinterpret_cast<Collider*>(fixture->GetUserData().pointer); }

// The direction of the object's x axis. It turns with the object, also when that is mirrored or faces the other way.
float angleOf(const Affine& place) {
  const Vec2 x = place.axisX.xy();
  if (x.squaredLength() > 1e-12f) return std::atan2(x.y, x.x);
  // The x axis is scaled to nothing here, so the y axis is turned back by a quarter: a y axis of
  // (-1, 0) gives atan2(1, 0), which is 90 degrees.
  return std::atan2(-place.axisY.x, place.axisY.y);
}

bool isMirrored(const Affine& place) { return place.axisX.x * place.axisY.y - place.axisX.y * place.axisY.x < 0; }

// Compares with the pieces from which the fixtures were built, not with those of the last step, so
// a slow drift adds up until it passes SAME_PLACE and leads to new fixtures.
bool same(const std::vector<Shape::Piece>& a, const std::vector<Shape::Piece>& b) {
  if (a.size() != b.size()) return false;
  for (size_t i = 0; i < a.size(); ++i) {
    if (a[i].count != b[i].count || std::abs(a[i].radius - b[i].radius) > SAME_PLACE) return false;
    for (int k = 0; k < a[i].count; ++k) {
      if ((a[i].points[k] - b[i].points[k]).squaredLength() > SAME_PLACE * SAME_PLACE) return false;
    }
  }
  return true;
}

// The library stops the program on hulls that are hardly more than a line or have points that fall together.
bool isHull(const Vec2* points, int count) {
  constexpr float LEAST = 2 * b2_linearSlop, THINNEST = 1e-4f;  // units; of the longest side
  float narrowest = std::numeric_limits<float>::max(), longest = 0;
  for (int i = 0; i < count; ++i) {
    const Vec2 from = points[i], side = points[(i + 1) % count] - from;
    const float length = side.length();
    // Negated so that a length that is no number fails too.
    if (!(length > LEAST)) return false;
    float width = 0;
    for (int k = 0; k < count; ++k) {
      const Vec2 way = points[k] - from;
      // The distance of the corner from the line through this side. The greatest is the hull's
      // width across the side, and the least of these widths decides: a box of 2 by 0.5 has 0.5.
      width = std::max(width, (side.x * way.y - side.y * way.x) / length);
    }
    narrowest = std::min(narrowest, width);
    longest = std::max(longest, length);
  }
  return narrowest > std::max(LEAST, THINNEST * longest);
}

}  // namespace

// Which shapes touch, and who has just begun to.
struct Solids::Rules : b2ContactFilter, b2ContactListener {
  // The library keeps its verdict for a pair that is near each other, so a change of layer takes
  // effect through the Refilter in place.
  bool ShouldCollide(b2Fixture* a, b2Fixture* b) override {
    return Physics::meet(colliderOf(a)->object().layer(), colliderOf(b)->object().layer());
  }

  void BeginContact(b2Contact* contact) override {
    b2Fixture *a = contact->GetFixtureA(), *b = contact->GetFixtureB();
    if (++together[keyOf(a, b)] > 1) return;  // another piece of the same two colliders
    b2WorldManifold manifold;
    contact->GetWorldManifold(&manifold);
    const b2Vec2 point = manifold.points[0];
    // The contact isn't solved yet at this moment, so these are the velocities before the blow.
    // The difference is that of a as seen from b, in the order in which the touch stores them.
    const b2Vec2 velocity =
        a->GetBody()->GetLinearVelocityFromWorldPoint(point) - b->GetBody()->GetLinearVelocityFromWorldPoint(point);
    touches.push_back({colliderOf(a), colliderOf(b), from(point), from(velocity)});
  }

  // Destroying a fixture that touches another ends the contact and leads here as well. The
  // colliders are read for the key, so both must still be alive when clear runs.
  void EndContact(b2Contact* contact) override {
    const auto it = together.find(keyOf(contact->GetFixtureA(), contact->GetFixtureB()));
    if (it != together.end() && --it->second <= 0) together.erase(it);
  }

  static uint64_t keyOf(b2Fixture* a, b2Fixture* b) {
    const auto [low, high] = std::minmax(colliderOf(a)->id(), colliderOf(b)->id());
    return static_cast<uint64_t>(low) << 32 | high;
  }

  std::unordered_map<uint64_t, int> together;  // pieces that touch, by pair of colliders
  std::vector<Touch> touches;
};

Solids::Solids() : rules_(std::make_unique<Rules>()), world_(std::make_unique<b2World>(b2Vec2{0, Physics::GRAVITY})) {
  world_->SetContactFilter(rules_.get());
  world_->SetContactListener(rules_.get());
  const b2BodyDef still;
  // The static body for the fixtures of colliders without a solid of their own. It sits at the
  // origin and has no user data, by which clear tells it from a real body.
  ground_ = world_->CreateBody(&still);
}

Solids::~Solids() {
  // A null solid_ makes a later remove return at once.
  for (Body* body : bodies_) body->solid_ = nullptr;
  world_->SetContactListener(nullptr);
}

void Solids::add(Body& body) {
  b2BodyDef definition;
  definition.type = b2_kinematicBody;
  definition.userData.pointer = reinterpret_cast<uintptr_t>(&body);
  body.solid_ = world_->CreateBody(&definition);
  // A version kept from an earlier time would let follow skip an object that hasn't moved since,
  // and leave the new solid at the origin.
  body.placeVersion_ = 0;
  bodies_.push_back(&body);
  follow(body);
  apply(body);
  if (body.hangs_) {
    b2RevoluteJointDef joint;
    // Initialize works out the anchors from where both bodies are now, so follow must have run
    // before.
    joint.Initialize(ground_, body.solid_, to(body.object().place().apply(body.pivot_)));
    world_->CreateJoint(&joint);
  }
}

void Solids::remove(Body& body) {
  if (!body.solid_) return;
  // The parts go before the body: DestroyBody frees the fixtures on it, and the parts would be
  // left with dangling pointers.
  for (auto it = parts_.begin(); it != parts_.end();) {
    if (it->second.body == body.solid_) {
      clear(it->second);
      it = parts_.erase(it);
    } else {
      ++it;
    }
  }
  world_->DestroyBody(body.solid_);
  body.solid_ = nullptr;
  std::erase(bodies_, &body);
}

void Solids::apply(Body& body) {
  b2Body& solid = *body.solid_;
  const b2BodyType type = body.kind_ == Body::Kind::Dynamic ? b2_dynamicBody
                          : body.kind_ == Body::Kind::Moved ? b2_kinematicBody
                                                            : b2_staticBody;
  if (solid.GetType() != type) {
    solid.SetType(type);
    // Otherwise a body that was dynamic would keep drifting at its last speed as a kinematic one.
    solid.SetLinearVelocity(b2Vec2_zero);
    solid.SetAngularVelocity(0);
  }
  solid.SetLinearDamping(std::max(body.drag_, 0.0f));
  solid.SetAngularDamping(std::max(body.spinDrag_, 0.0f));
  solid.SetGravityScale(body.gravityScale_);
  // A sleeping body would not notice the new gravity or damping.
  solid.SetAwake(true);
  // SetType makes the library work out the mass from the weightless shapes, so weigh has to set it
  // again.
  body.massChanged_ = true;
}

void Solids::follow(Body& body) {
  const Object& object = body.object();
  const uint32_t version = object.placeVersion();
  // step notes the version after its own writes, so just changes from elsewhere get past this
  // line.
  if (version == body.placeVersion_) return;
  const Affine& place = object.place();
  const float angle = angleOf(place);
  // The version isn't noted here, so the body stays where it is and the place is looked at again
  // next time.
  if (!std::isfinite(place.origin.x + place.origin.y + angle)) return;
  body.placeVersion_ = version;
  // The pair from which step reckons: it adds the turn since startAngle_ to this rotation.
  body.startRotation_ = object.rotation();
  body.startAngle_ = angle;
  body.solid_->SetTransform(to(place.origin.xy()), angle);
  body.solid_->SetAwake(true);
}

// The library weighs bodies by itself, too, but stops the program when a shape lies far from its body's origin. So its
// shapes weigh nothing, and this says what they make together.
void Solids::weigh(Body& body, const Colliders& colliders) {
  if (!std::exchange(body.massChanged_, false) || !body.isDynamic()) return;
  b2Body& solid = *body.solid_;
  std::vector<b2MassData> parts;
  for (const b2Fixture* fixture = solid.GetFixtureList(); fixture; fixture = fixture->GetNext()) {
    // With density 1 the mass is the area. The inertia is the one around the body's origin, not
    // around the centre of the shape.
    fixture->GetShape()->ComputeMass(&parts.emplace_back(), 1);
  }
  if (parts.empty()) {  // only triggers: as a box around them
    std::optional<Rect> around;
    colliders([&](const Collider& each) { around = around ? around->united(each.bounds()) : each.bounds(); });
    const Rect box = around.value_or(Rect::around(body.object().worldPosition().xy(), {0.5f, 0.5f}));
    const b2Vec2 centre = solid.GetLocalPoint(to(box.centre()));
    // The inertia of a box with mass 1, (w² + h²) / 12, moved to the body's origin by adding the
    // squared distance: 5 / 12 for a box of 2 by 1 that is centred there.
    parts.push_back({1, centre, box.size().squaredLength() / 12 + centre.LengthSquared()});
  }
  b2MassData weight{0, b2Vec2_zero, 0};
  for (const b2MassData& part : parts) {
    weight.mass += part.mass;
    weight.center += part.mass * part.center;
  }
  weight.center *= 1 / weight.mass;
  for (const b2MassData& part : parts) {  // around their centre
    // Takes each part's inertia from the origin to the part's own centre and from there to the
    // common one. Rounding could push the first difference below 0, hence the max.
    weight.I += std::max(part.I - part.mass * part.center.LengthSquared(), 0.0f) +
                part.mass * (part.center - weight.center).LengthSquared();
  }
  const float mass = std::max(body.mass_, 1e-3f), far = mass * weight.center.LengthSquared();
  constexpr float LEAST = 1e-5f;  // of the way from the origin that rounding leaves visible
  // The library wants the inertia around the origin and takes `far` off again, and what is left
  // must be above 0. The floor keeps it so even when the centre lies far out. The areas are scaled
  // to the body's mass: a total area of 4 with a mass of 2 halves the inertia.
  weight.I = far + std::max(weight.I * mass / weight.mass, LEAST * (far + mass));
  weight.mass = mass;
  solid.SetMassData(&weight);
}

void Solids::place(Collider& collider, Body* body, int layer) {
  if (body && !body->solid_) body = nullptr;  // switched off, or not yet on: its shapes stand still
  b2Body* target = body ? body->solid_ : ground_;
  std::vector<Shape::Piece> pieces;
  if (!collider.shape().empty()) pieces = collider.shape().pieces();
  for (Shape::Piece& piece : pieces) {
    // In the frame of the body the points stay the same while the collider moves along with it, so
    // its fixtures and their contacts last.
    for (int i = 0; i < piece.count; ++i) piece.points[i] = from(target->GetLocalPoint(to(piece.points[i])));
  }

  Part& part = parts_[&collider];
  if (part.body != target || !same(part.pieces, pieces)) {
    clear(part);
    part.body = target;
    part.pieces = std::move(pieces);
    build(part, collider);
    if (body) body->massChanged_ = true;
  } else if (part.layer != layer) {
    // The shape is unchanged, so the fixtures stay, and the library just asks ShouldCollide again.
    for (b2Fixture* fixture : part.fixtures) fixture->Refilter();
  }
  part.layer = layer;
}

void Solids::build(Part& part, Collider& collider) {
  // The density stays at its default of 0, which leaves the mass to weigh.
  b2FixtureDef definition;
  definition.userData.pointer = reinterpret_cast<uintptr_t>(&collider);
  if (const Body* body = collider.body()) {
    definition.friction = body->friction_;
    definition.restitution = body->bounce_;
  }
  const auto add = [&](const b2Shape& shape) {
    definition.shape = &shape;
    // CreateFixture copies the shape, so a local one will do.
    part.fixtures.push_back(part.body->CreateFixture(&definition));
  };
  const auto addHull = [&](const Vec2* points, int count) {
    // A hull that is too thin gets no fixture. A thin capsule still has its two circles.
    if (!isHull(points, count)) return;
    b2Vec2 corners[Shape::MOST_POINTS];
    std::transform(points, points + count, corners, to);
    b2PolygonShape hull;
    hull.Set(corners, count);
    add(hull);
  };
  for (const Shape::Piece& piece : part.pieces) {
    if (piece.count >= 3) {
      addHull(piece.points.data(), piece.count);
      continue;
    }
    b2CircleShape circle;
    circle.m_radius = piece.radius;
    // A capsule becomes a circle at each end and a rectangle between them, the same division that
    // Shape uses for rays.
    for (int i = 0; i < piece.count; ++i) {
      circle.m_p = to(piece.points[i]);
      add(circle);
    }
    if (piece.count == 2) {
      const Vec2 a = piece.points[0], b = piece.points[1], way = (b - a).normalized();
      const Vec2 side = Vec2{way.y, -way.x} * piece.radius;
      const Vec2 middle[] = {a + side, b + side, b - side, a - side};
      addHull(middle, 4);
    }
  }
}

void Solids::clear(Part& part) {
  if (part.fixtures.empty()) return;
  // The body loses shapes and must be weighed again; the ground has no Body behind it.
  if (auto* body = reinterpret_cast<Body*>(part.body->GetUserData().pointer)) body->massChanged_ = true;
  for (b2Fixture* fixture : part.fixtures) part.body->DestroyFixture(fixture);
  part.fixtures.clear();
}

void Solids::remove(Collider& collider) {
  const auto it = parts_.find(&collider);
  if (it == parts_.end()) return;
  clear(it->second);
  parts_.erase(it);
}

void Solids::step(float seconds) {
  world_->Step(seconds, VELOCITY_ROUNDS, POSITION_ROUNDS);
  for (Body* body : bodies_) {
    const b2Body& solid = *body->solid_;
    // A sleeping body hasn't moved, so its object isn't written to.
    if (!body->isDynamic() || !solid.IsAwake()) continue;
    Object& object = body->object();
    const bool mirrored = object.parent() && isMirrored(object.parent()->place());
    const float turned = (solid.GetAngle() - body->startAngle_) * DEGREES;
    // Under a mirrored parent the same turn in the scene needs the opposite one locally. Applying
    // it to the start rotation keeps a tilt around other axes, which the flat world knows nothing
    // of.
    object.setRotation(Quat::aroundZ(mirrored ? -turned : turned) * body->startRotation_);
    // The flat world has no depth, so the object keeps its z.
    object.setWorldPosition(Vec3(from(solid.GetPosition()), object.worldPosition().z));
    // Without this, follow would take the movement for a change from outside and set the body's
    // transform and start values anew at each step.
    body->placeVersion_ = object.placeVersion();
  }
}

// Leaves an empty list behind, so a touch is handed out once.
std::vector<Solids::Touch> Solids::takeTouches() { return std::exchange(rules_->touches, {}); }

}  // namespace engine
