/*
 * Gives each switched-on collider a numbered slot and keeps its bounds as a leaf of a Box2D tree
 * that carries the slot number. add only fills the slot; the next follow sees an outdated version
 * and has look fill in body, bounds and leaf, so queries answer for the state of the last follow.
 * Changes are announced by zeroing a version, not by touching the tree.
 */
#include "engine/physics/Space.h"

#include <box2d/b2_dynamic_tree.h>

#include "engine/core/Object.h"
#include "engine/physics/Body.h"
#include "engine/physics/Collider.h"

namespace engine {
namespace {

b2AABB boxOf(const Rect& rect) {
  b2AABB box;
  box.lowerBound.Set(rect.x, rect.y);
  box.upperBound.Set(rect.x + rect.width, rect.y + rect.height);
  return box;
}

// Another one when the object or any above it moves to another parent.
uint64_t pathOf(const Object& object) {
  // The multiplication makes the order count: with K for the factor, id 5 below 7 gives 5 * K + 7,
  // not 7 * K + 5. Overflow just wraps, as the type is unsigned.
  uint64_t path = 0;
  for (const Object* each = &object; each; each = each->parent()) {
    path = path * 0x9E3779B97F4A7C15u + static_cast<uint64_t>(each->id());
  }
  return path;
}

// What the tree calls for each leaf that it finds.
struct Collect {
  const b2DynamicTree& tree;
  std::vector<int>& found;

  int slot(int proxy) const { return static_cast<int>(reinterpret_cast<intptr_t>(tree.GetUserData(proxy))); }
  bool QueryCallback(int proxy) {
    found.push_back(slot(proxy));
    return true;
  }
  float RayCastCallback(const b2RayCastInput& input, int proxy) {
    found.push_back(slot(proxy));
    // Handing back the fraction unchanged keeps the ray at full length; 0 would end the search and
    // a smaller value would shorten it.
    return input.maxFraction;
  }
};

}  // namespace

Space::Space() : tree_(std::make_unique<b2DynamicTree>()) {}

Space::~Space() {
  for (Spot& spot : spots_) {
    if (spot.collider) spot.collider->slot_ = -1;
  }
}

void Space::add(Collider& collider) {
  static uint32_t lastSpell = 0;
  if (free_.empty()) {
    free_.push_back(static_cast<int>(spots_.size()));
    spots_.emplace_back();
  }
  const int slot = free_.back();
  free_.pop_back();
  collider.slot_ = slot;
  Spot& spot = spots_[static_cast<size_t>(slot)];
  // Wipes what the slot's last user left: version 0 and proxy -1 make the next follow build
  // everything anew.
  spot = {};
  spot.collider = &collider;
  spot.object = &collider.object();
  spot.shape = &collider.shape_;
  spot.id = collider.id();
  spot.spell = ++lastSpell;
}

void Space::remove(Collider& collider) {
  if (collider.slot_ < 0) return;
  Spot& spot = spots_[static_cast<size_t>(collider.slot_)];
  drop(spot);
  spot.collider = nullptr;
  free_.push_back(collider.slot_);
  collider.slot_ = -1;
}

void Space::drop(Spot& spot) {
  if (spot.proxy >= 0) tree_->DestroyProxy(spot.proxy);
  spot.proxy = -1;
}

void Space::changed(Collider& collider) {
  if (collider.slot_ >= 0) spots_[static_cast<size_t>(collider.slot_)].version = 0;
}

void Space::bodyChanged(Object& object) {
  for (Spot& spot : spots_) {
    if (!spot.collider || !spot.object->isBelow(object)) continue;
    // Both are needed: version 0 gets the spot to look, and path 0 makes look search for the body
    // though the parents are the same.
    spot.path = 0;
    spot.version = 0;
  }
}

const Space::Spot* Space::spotOf(const Collider& collider) const {
  return collider.slot_ < 0 ? nullptr : &spots_[static_cast<size_t>(collider.slot_)];
}

void Space::follow() {
  for (size_t i = 0; i < spots_.size(); ++i) {
    Spot& spot = spots_[i];
    if (!spot.collider) continue;
    // The mask keeps layers in 0 to 31, the range that Triggers uses as index and bit number: 33
    // counts as 1.
    if (const int layer = spot.object->layer() & 31; spot.layer != layer) {
      spot.layer = layer;
      spot.moved = true;
    }
    if (spot.version != spot.object->placeVersion()) look(static_cast<int>(i));
  }
}

void Space::look(int slot) {
  Spot& spot = spots_[static_cast<size_t>(slot)];
  spot.version = spot.object->placeVersion();
  spot.trigger = spot.collider->isTrigger();
  spot.moved = true;
  if (const uint64_t path = pathOf(*spot.object); spot.path != path) {
    spot.path = path;
    spot.body = spot.collider->body();
  }
  const Shape& shape = spot.collider->shape();
  spot.bounds = shape.bounds();
  if (shape.empty()) {
    drop(spot);
  } else if (spot.proxy < 0) {
    spot.proxy = tree_->CreateProxy(boxOf(spot.bounds), reinterpret_cast<void*>(static_cast<intptr_t>(slot)));
  } else {
    // Box2D stores a slightly enlarged box and leaves the leaf alone while the new one fits in it,
    // so near may report slots whose true bounds lie apart.
    tree_->MoveProxy(spot.proxy, boxOf(spot.bounds), b2Vec2_zero);
  }
}

const std::vector<int>& Space::near(const Rect& box) const {
  found_.clear();
  Collect collect{*tree_, found_};
  tree_->Query(&collect, boxOf(box));
  return found_;
}

const std::vector<int>& Space::along(Vec2 from, Vec2 to) const {
  if ((to - from).squaredLength() < 1e-12f) return near({from.x, from.y, 0, 0});  // the tree wants a direction
  found_.clear();
  Collect collect{*tree_, found_};
  b2RayCastInput ray;
  ray.p1.Set(from.x, from.y);
  ray.p2.Set(to.x, to.y);
  ray.maxFraction = 1;
  tree_->RayCast(&collect, ray);
  return found_;
}

}  // namespace engine
