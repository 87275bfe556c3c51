#pragma once

#include "engine/core/Component.h"
#include "engine/physics/Shape.h"

namespace engine {

class Body;

// A shape that others touch and queries find. It follows its object's position, rotation (also half a turn about y) and
// scale, mirrored ones included. It belongs to the nearest Body on its own object or above; colliders of one body never
// touch each other. Its layer is that of its object: content/collisions.json5 says which layers meet.
//
// A trigger notices what overlaps it and is passed through; the others are solid for dynamic bodies. Trigger hooks run
// on both sides, if at least one of the two is a trigger; neither needs a body. The hooks are those of the components
// of the collider's own object, unless another one `hears` for it: an arm hears what its hand touches. A collider is
// found and touches only while it isActive() and at least 0.01 units wide and high.
class Collider : public Component {
 public:
  Collider();
  uint32_t id() const { return id_; }  // never used again in this process; stays while it is switched off or pooled
  bool isTrigger() const { return trigger_; }
  void setTrigger(bool trigger);
  Vec2 offset() const { return offset_; }  // of its centre, in the object's own units
  void setOffset(Vec2 offset);

  // These hold for the object's place at this moment, also while the collider is switched off.
  const Shape& shape() const;
  const Rect& bounds() const { return shape().bounds(); }
  Vec2 closestPoint(Vec2 world) const { return shape().closestPoint(world); }  // the same point when it lies inside
  // The point on this collider nearest to `other`: where a blow of `other` lands.
  Vec2 closestPoint(const Collider& other) const { return shape().closestPoint(other.shape()); }

  Body* body() const;  // may be none
  Object& hearer() const;
  void setHearer(Object* hearer) { hears_ = hearer; }  // none: its own object

  void onEnable() override;
  void onDisable() override;
  void onDestroy() override;

 protected:
  // Adds the pieces, in the object's own units, to `shape` as they lie under `place`.
  virtual void build(const Affine& place, Shape& shape) const = 0;
  void shapeChanged();

 private:
  friend class Space;
  friend void describe(Type<Collider>& type);

  bool trigger_ = false;
  Vec2 offset_;
  base::Ref<Object> hears_;
  uint32_t id_;
  int slot_ = -1;  // among the active ones; kept by Space

  mutable Shape shape_;
  mutable uint32_t shapeVersion_ = 0;  // of the object's place when shape_ was built; 0: build anew
};

}  // namespace engine
