#pragma once

#include "engine/core/Object.h"

namespace KTV {

// Keeps a pooled effect beside something that moves: at the distance and turn that it had when it began.
class TransformFollower {
 public:
  void Follow(const engine::Object& own, engine::Object& target);
  void Clear() { target_ = {}; }
  void ClearIf(const engine::Object& target);  // only when it follows this one
  void Update(engine::Object& own) const;      // late in each frame

 private:
  engine::LifeRef<engine::Object> target_;
  engine::Vec3 positionOffset_;
  engine::Quat rotationOffset_;
};

}  // namespace KTV
