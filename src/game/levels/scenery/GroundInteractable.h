#pragma once

#include "engine/core/Component.h"
#include "game/framework/Types.h"

namespace KTV {

// The ground of a level.
class GroundInteractable : public engine::Component {
 public:
  void ForceOffsetGroundColliderX(float offsetX);

 private:
  friend void describe(engine::Type<GroundInteractable>& type);
  engine::Collider* groundCollider_ = nullptr;
};

}  // namespace KTV
