#pragma once

#include "engine/core/Component.h"

class b2Body;

namespace engine {

// Moves an object and the colliders on it and below it as one thing. Speeds are in units and degrees a second, turns
// counter-clockwise. A body that is switched off or stops being dynamic loses all its movement.
class Body : public Component {
 public:
  enum class Kind {
    Static,   // stands still
    Moved,    // by code and animation; nothing pushes it
    Dynamic,  // by gravity, pushes and what it touches
  };

  Kind kind() const { return kind_; }
  void setKind(Kind kind);
  bool isDynamic() const { return kind_ == Kind::Dynamic; }

  float mass() const { return mass_; }
  void setMass(float mass);
  float drag() const { return drag_; }  // the part of its speed that it loses in a second, roughly
  void setDrag(float drag);
  float spinDrag() const { return spinDrag_; }
  void setSpinDrag(float drag);
  float gravityScale() const { return gravityScale_; }
  void setGravityScale(float scale);

  // All of these count at once; on a body that isn't dynamic and active they do nothing.
  Vec2 velocity() const;
  void setVelocity(Vec2 velocity);
  float spin() const;
  void setSpin(float degreesPerSecond);
  void push(Vec2 impulse);  // at its centre of mass
  void push(Vec2 impulse, Vec2 worldPoint);
  void twist(float impulse);     // turns without moving
  void addTorque(float torque);  // for the next step
  void stop();                   // no speed, no spin

  void onEnable() override;
  void onDisable() override;

 private:
  friend class Solids;
  b2Body* dynamic() const;    // none unless it moves freely
  b2Body* pushed(float sum);  // ready for a push whose parts add up to this
  friend void describe(Type<Body>& type);

  Kind kind_ = Kind::Moved;
  float mass_ = 1;
  float drag_ = 0;
  float spinDrag_ = 0.05f;
  float gravityScale_ = 1;
  float bounce_ = 0;
  float friction_ = 0.4f;
  bool hangs_ = false;  // from the point below, which stays where it is: a lamp that swings
  Vec2 pivot_;          // in the object's own units

  // Kept by Solids: the counterpart in the physical world, none while switched off, and the place from which it started
  // when code last moved the object.
  b2Body* solid_ = nullptr;
  uint32_t placeVersion_ = 0;
  Quat startRotation_;
  float startAngle_ = 0;  // radians
  bool massChanged_ = true;
};

}  // namespace engine
