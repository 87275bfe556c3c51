#pragma once

#include <functional>
#include <memory>
#include <unordered_map>
#include <vector>

#include "engine/physics/Shape.h"

class b2Body;
class b2Fixture;
class b2World;

namespace engine {

class Body;
class Collider;

// The part of physics in which things fall, bounce and push each other: bodies and solid colliders, nothing else.
class Solids {
 public:
  // The first touch of two colliders, seen from `a`.
  struct Touch {
    Collider* a;
    Collider* b;
    Vec2 point, relativeVelocity;
  };

  Solids();
  ~Solids();

  // Visits all colliders of a body.
  using Colliders = std::function<void(const std::function<void(const Collider&)>& visit)>;

  void add(Body& body);
  void remove(Body& body);
  void apply(Body& body);                              // its settings have changed
  void follow(Body& body);                             // code may have moved its object
  void weigh(Body& body, const Colliders& colliders);  // after a change of its shape or settings

  // The collider lies there now, on that body or, with none, on the unmoved ground.
  void place(Collider& collider, Body* body, int layer);
  void remove(Collider& collider);

  void step(float seconds);          // and moves the objects of the dynamic bodies
  std::vector<Touch> takeTouches();  // of that step

 private:
  struct Part {
    b2Body* body = nullptr;
    std::vector<b2Fixture*> fixtures;
    std::vector<Shape::Piece> pieces;  // as they lie on the body
    int layer = 0;
  };
  struct Rules;

  void build(Part& part, Collider& collider);
  static void clear(Part& part);

  std::unique_ptr<Rules> rules_;
  std::unique_ptr<b2World> world_;
  b2Body* ground_ = nullptr;
  std::vector<Body*> bodies_;
  std::unordered_map<Collider*, Part> parts_;
};

}  // namespace engine
