#pragma once

#include <cstdint>
#include <memory>
#include <span>

#include "engine/core/Math.h"
#include "engine/core/System.h"

namespace engine {

class Body;
class Collider;
class Shape;

struct RayHit {
  Collider* collider = nullptr;
  Vec2 point;
  float distance = 0;
};

// The physical world: moves the dynamic bodies, tells who touches whom, and answers queries.
//
// Queries find active colliders, triggers included, whose object's layer is in the mask. They write into the caller's
// buffer and return how many they wrote; what doesn't fit is left out, the farthest first. Places set in this frame
// count at once. Without a running physics service they find nothing.
class Physics : public System {
 public:
  static constexpr float GRAVITY = -9.81f;
  static constexpr uint32_t ALL_LAYERS = 0xffffffff;

  Physics();
  ~Physics() override;

  // Nearest first; a collider that contains the start comes at distance 0. The direction may have any length.
  static int castRay(Vec2 from, Vec2 direction, float length, uint32_t layers, std::span<RayHit> hits);
  // In order of creation. Radius 0 finds what covers the point.
  static int overlapCircle(Vec2 centre, float radius, uint32_t layers, std::span<Collider*> found);
  // What overlaps the shape of this collider, itself and its own body left out. It may be switched off.
  static int overlap(const Collider& collider, uint32_t layers, std::span<Collider*> found);

  // Whether content/collisions.json5 lets two layers touch.
  static bool meet(int layerA, int layerB);

  void onStart() override;
  void onStep() override;

 private:
  friend class Body;
  friend class Collider;
  struct State;

  static void add(Collider& collider);
  static void remove(Collider& collider);
  static void changed(Collider& collider);
  static void forget(Collider& collider);
  static void add(Body& body);
  static void remove(Body& body);
  static void changed(Body& body);
  static void prepare();  // brings the solid world in line with the objects

  static int overlap(const Shape& shape, uint32_t layers, const Collider* without, const Body* body,
                     std::span<Collider*> found);
  void readCollisions();
  void tellContacts();

  static Physics* running_;
  std::unique_ptr<State> state_;
};

}  // namespace engine
