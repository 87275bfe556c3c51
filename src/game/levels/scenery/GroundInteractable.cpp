#include "game/levels/scenery/GroundInteractable.h"

#include "engine/core/Type.h"
#include "engine/physics/Collider.h"

namespace KTV {

void describe(engine::Type<GroundInteractable>& type) {
  type.field("groundCollider", &GroundInteractable::groundCollider_).fromOwnObject().required();
}
static engine::Registered<GroundInteractable> registered;

void GroundInteractable::ForceOffsetGroundColliderX(float offsetX) {
  groundCollider_->setOffset({offsetX, groundCollider_->offset().y});
}

}  // namespace KTV
