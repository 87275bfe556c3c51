#pragma once

#include "base/Handle.h"
#include "engine/core/Math.h"
#include "engine/core/Object.h"

namespace KTV {

// Where on a hit object an effect appears and what it follows from there.
class VFXReactionPoint {
 public:
  engine::Vec2 Point() const { return point_; }
  engine::Object* TransformToFollow() const { return transformToFollow_.get(); }
  bool IsValid() const { return isValid_; }
  void Set(engine::Vec2 point, engine::Object* transformToFollow) { *this = {point, transformToFollow, true}; }
  void Discard() { *this = {}; }

  VFXReactionPoint() = default;

 private:
  VFXReactionPoint(engine::Vec2 point, engine::Object* transform, bool isValid)
      : point_(point), transformToFollow_(transform), isValid_(isValid) {}
  engine::Vec2 point_;
  base::Ref<engine::Object> transformToFollow_;
  bool isValid_ = false;
};

// What shows effects when it is hit.
class IVFXReactionActor {
 public:
  virtual ~IVFXReactionActor() = default;
  virtual engine::Object& Transform() const = 0;
  virtual void ExtractRandomPoint(VFXReactionPoint& point) const = 0;  // somewhere on it; may leave the point as it was
};

}  // namespace KTV
