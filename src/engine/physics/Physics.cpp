/*
 * Runs the physical world in fixed steps and answers queries about it. The static functions work
 * on the service in running_; without one they have no effect or find nothing. A step brings
 * changes of the objects into the solid world, moves the dynamic bodies, lets the space follow
 * them and finds what the triggers overlap, then calls the contact hooks and after them the
 * trigger ones. Queries let the space follow the objects first, so they see places set since the
 * last step.
 */
#include "engine/physics/Physics.h"

#include <array>
#include <limits>

#include "base/Json.h"
#include "base/Log.h"
#include "engine/core/App.h"
#include "engine/core/Content.h"
#include "engine/core/Files.h"
#include "engine/core/LayerMask.h"
#include "engine/core/Layers.h"
#include "engine/core/Time.h"
#include "engine/physics/Body.h"
#include "engine/physics/Contact.h"
#include "engine/physics/Hooks.h"
#include "engine/physics/Solids.h"
#include "engine/physics/Space.h"
#include "engine/physics/Triggers.h"

namespace engine {

Physics* Physics::running_ = nullptr;

struct Physics::State {
  Space space;
  // Built from the space, which therefore has to be declared before it.
  Triggers triggers{space};
  Solids solids;
  std::array<uint32_t, 32> meets{};  // for each layer, those that it touches
  std::vector<Body*> bodies;
  // The buffers of the queries, kept here so that their memory is used again. A query clears its
  // buffer before filling it.
  std::vector<RayHit> hits;
  std::vector<Collider*> found;
};

Physics::Physics() : state_(std::make_unique<State>()) { running_ = this; }

Physics::~Physics() {
  // A service created later may have taken over already; that one stays.
  if (running_ == this) running_ = nullptr;
}

void Physics::onStart() {
  base::guarded("collisions", [&] { readCollisions(); });
}

void Physics::readCollisions() {
  const std::string file = App::get().contentFile("collisions.json5");
  // The table stays all 0 then, and meet says no for every pair of layers.
  if (file.empty()) return;
  const base::Json table = base::parseJson5(readFile(file), file);
  const Content in{table, file, 1};
  Linker none(nullptr);
  for (const auto& row : in.fields()) {
    // The key names layers just as the value does, so it is wrapped as Json and goes through the
    // same reader.
    const base::Json name(row.key);
    LayerMask own, others;
    ContentValue<LayerMask>::read(own, Content{name, file, row.line}, none);
    ContentValue<LayerMask>::read(others, in.of(row), none);
    for (int i = 0; i < Layers::MOST; ++i) {
      // Entered both ways, so that the order of the layers doesn't matter to meet. A row from
      // layer 2 to layer 5 sets bit 5 in meets[2] and bit 2 in meets[5].
      if (own.has(i)) state_->meets[static_cast<size_t>(i)] |= others;
      if (others.has(i)) state_->meets[static_cast<size_t>(i)] |= own;
    }
  }
}

bool Physics::meet(int layerA, int layerB) {
  // The masks keep the index inside the table and the shift below 32: layer 33 counts as 1.
  return running_ && running_->state_->meets[static_cast<size_t>(layerA & 31)] >> (layerB & 31) & 1;
}

void Physics::add(Collider& collider) {
  if (running_) running_->state_->space.add(collider);
}

void Physics::remove(Collider& collider) {
  if (!running_) return;
  running_->state_->space.remove(collider);
  running_->state_->solids.remove(collider);
}

void Physics::changed(Collider& collider) {
  if (running_) running_->state_->space.changed(collider);
}

void Physics::forget(Collider& collider) {
  if (running_) running_->state_->triggers.forget(collider);
}

void Physics::add(Body& body) {
  if (!running_) return;
  running_->state_->bodies.push_back(&body);
  running_->state_->solids.add(body);
  running_->state_->space.bodyChanged(body.object());
}

void Physics::remove(Body& body) {
  if (!running_) return;
  std::erase(running_->state_->bodies, &body);
  running_->state_->solids.remove(body);
  running_->state_->space.bodyChanged(body.object());
}

void Physics::changed(Body& body) {
  // Solids::apply works on body.solid_, which exists only between Solids::add and Solids::remove.
  if (running_ && body.isActive()) running_->state_->solids.apply(body);
}

void Physics::prepare() {
  if (!running_) return;
  State& state = *running_->state_;
  // Bodies come first: Solids::place turns scene points into the frame of the body, which must
  // already be where its object is.
  for (Body* body : state.bodies) state.solids.follow(*body);
  state.space.follow();
  for (Space::Spot& spot : state.space.spots()) {
    // Reading the flag also resets it, so a collider is placed once per change. Slots without a
    // collider are passed over.
    if (!spot.collider || !std::exchange(spot.moved, false)) continue;
    if (spot.trigger) {
      // Triggers have no part in the solid world. One that was solid until now gives up its
      // fixtures here.
      state.solids.remove(*spot.collider);
    } else {
      state.solids.place(*spot.collider, spot.body, spot.layer);
    }
  }
  for (Body* body : state.bodies) {
    if (!body->isDynamic()) continue;
    state.solids.weigh(*body, [&](const std::function<void(const Collider&)>& visit) {
      for (const Space::Spot& spot : state.space.spots()) {
        if (spot.proxy >= 0 && spot.body == body) visit(*spot.collider);
      }
    });
  }
}

void Physics::onStep() {
  prepare();
  state_->solids.step(Time::fixedStep());
  // The step has moved objects, and the triggers must be searched at the new places.
  state_->space.follow();
  state_->triggers.find();
  tellContacts();
  state_->triggers.tell();
}

void Physics::tellContacts() {
  const Space& space = state_->space;
  const auto spellOf = [&](const Collider& collider) {
    const Space::Spot* spot = space.spotOf(collider);
    return spot ? spot->spell : 0;
  };
  struct Blow {
    Solids::Touch touch;
    uint32_t spellA, spellB;
  };
  std::vector<Blow> blows;
  // The spells of all touches are noted before the first hook runs. A collider that a hook takes
  // out of the space then no longer matches and isn't told; without a spot its spell counts as 0.
  for (const Solids::Touch& touch : state_->solids.takeTouches()) {
    blows.push_back({touch, spellOf(*touch.a), spellOf(*touch.b)});
  }
  for (const auto& [touch, spellA, spellB] : blows) {
    const auto tellSide = [&](Collider& own, Collider& other, Vec2 velocity) {
      // An earlier hook may have switched either of them off.
      if (!spellA || !spellB || spellOf(*touch.a) != spellA || spellOf(*touch.b) != spellB) return;
      const Contact contact{own, other, touch.point, velocity};
      callHooks(own, Hook::Contact, "onContact", [&](Component& each) { each.onContact(contact); });
    };
    tellSide(*touch.a, *touch.b, touch.relativeVelocity);
    tellSide(*touch.b, *touch.a, -touch.relativeVelocity);
  }
}

int Physics::castRay(Vec2 from, Vec2 direction, float length, uint32_t layers, std::span<RayHit> hits) {
  if (!running_) return 0;
  State& state = *running_->state_;
  state.space.follow();
  // With a direction of length 1, distances come out in units. A zero direction gets a reach of 0
  // and finds only what contains the start.
  const Vec2 way = direction.normalized();
  constexpr float FARTHEST = 1e5f;  // beyond any level; longer rays lose their way in rounding
  const float reach = way == Vec2{} ? 0 : std::clamp(length, 0.0f, FARTHEST);
  // One sum catches a coordinate that is infinite or no number, and also a length that is no
  // number, which clamp lets through.
  if (!std::isfinite(from.x + from.y + reach)) return 0;  // from nowhere; it would lie inside everything
  state.hits.clear();
  for (int slot : state.space.along(from, from + way * reach)) {
    const Space::Spot& spot = state.space.spots()[static_cast<size_t>(slot)];
    if (!(layers >> spot.layer & 1)) continue;
    if (const auto hit = spot.shape->hit(from, way, reach)) {
      state.hits.push_back({spot.collider, from + way * *hit, *hit});
    }
  }
  const size_t count = std::min(state.hits.size(), hits.size());
  // Only the part that fits is put in order: with 10 hits and room for 4, the nearest 4. Equal
  // distances are settled by id, so the result doesn't hang on the order of the slots.
  std::partial_sort(state.hits.begin(), state.hits.begin() + static_cast<long>(count), state.hits.end(),
                    [](const RayHit& a, const RayHit& b) {
                      return a.distance != b.distance ? a.distance < b.distance : a.collider->id() < b.collider->id();
                    });
  std::copy_n(state.hits.begin(), count, hits.begin());
  return static_cast<int>(count);
}

int Physics::overlapCircle(Vec2 centre, float radius, uint32_t layers, std::span<Collider*> found) {
  Shape circle;
  circle.add({&centre, 1}, std::max(radius, 0.0f));
  return overlap(circle, layers, nullptr, nullptr, found);
}

int Physics::overlap(const Collider& collider, uint32_t layers, std::span<Collider*> found) {
  return overlap(collider.shape(), layers, &collider, collider.body(), found);
}

int Physics::overlap(const Shape& shape, uint32_t layers, const Collider* without, const Body* body,
                     std::span<Collider*> found) {
  if (!running_) return 0;
  State& state = *running_->state_;
  state.space.follow();
  state.found.clear();
  for (int slot : state.space.near(shape.bounds())) {
    const Space::Spot& spot = state.space.spots()[static_cast<size_t>(slot)];
    // The test for a null body matters: without it, a query for a collider without a body would
    // leave out all the others that have none.
    if (!(layers >> spot.layer & 1) || spot.collider == without || (body && spot.body == body)) continue;
    // The bounds are compared first because they cost far less than measuring the pieces.
    if (spot.bounds.overlaps(shape.bounds()) && spot.shape->overlaps(shape)) state.found.push_back(spot.collider);
  }
  const size_t count = std::min(state.found.size(), found.size());
  std::partial_sort(state.found.begin(), state.found.begin() + static_cast<long>(count), state.found.end(),
                    [](const Collider* a, const Collider* b) { return a->id() < b->id(); });
  std::copy_n(state.found.begin(), count, found.begin());
  return static_cast<int>(count);
}

}  // namespace engine
