#pragma once

#include "engine/core/Math.h"

namespace engine {

class Collider;

// The moment in which two solid colliders touch, at least one of them on a dynamic body. Given to the components of the
// collider's own object once the physics step is over.
struct Contact {
  Collider& own;
  Collider& other;
  Vec2 point;             // the first one, in the scene
  Vec2 relativeVelocity;  // of the own body as seen from the other, before the blow
};

}  // namespace engine
