#pragma once

#include <memory>
#include <vector>

#include "engine/core/Math.h"

class b2DynamicTree;

namespace engine {

class Body;
class Collider;
class Object;
class Shape;

// The active colliders, in a tree by place. Everything that asks who is where goes through it.
class Space {
 public:
  struct Spot {
    Collider* collider = nullptr;  // none: a free slot
    Object* object = nullptr;
    const Shape* shape = nullptr;
    uint64_t path = 0;  // what it stood below when the body was looked up; 0: look anew
    Body* body = nullptr;
    Rect bounds;
    uint32_t id = 0;
    uint32_t spell = 0;    // a new one each time the collider is switched on
    uint32_t version = 0;  // of the object's place; 0: look at it anew
    int layer = 0;
    int proxy = -1;  // none while the shape is empty
    bool trigger = false;
    bool moved = true;  // since someone last cleared this
  };

  Space();
  ~Space();

  void add(Collider& collider);
  void remove(Collider& collider);
  void changed(Collider& collider);  // its shape or kind
  void bodyChanged(Object& object);  // of all colliders on it and below
  void follow();                     // takes over places and layers as they are now

  const std::vector<Spot>& spots() const { return spots_; }
  std::vector<Spot>& spots() { return spots_; }
  const Spot* spotOf(const Collider& collider) const;  // none while it is switched off

  // Slots of those whose bounds may touch the box or the ray; the list is good until the next call.
  const std::vector<int>& near(const Rect& box) const;
  const std::vector<int>& along(Vec2 from, Vec2 to) const;

 private:
  void look(int slot);
  void drop(Spot& spot);

  std::unique_ptr<b2DynamicTree> tree_;
  std::vector<Spot> spots_;
  std::vector<int> free_;
  mutable std::vector<int> found_;
};

}  // namespace engine
