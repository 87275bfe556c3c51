#include "game/player/weapons/LaserSight.h"

#include "engine/core/Type.h"
#include "engine/physics/Physics.h"
#include "engine/render/Line.h"
#include "game/framework/TimeController.h"
#include "game/framework/helpers/Utils.h"

namespace KTV {

void describe(engine::Type<LaserSight>& type) {
  type.field("scrollSpeed", &LaserSight::scrollSpeed_);
  type.field("maxDistance", &LaserSight::maxDistance_);
  type.field("collisionLayerMask", &LaserSight::collisionLayerMask_);
  type.field("lineRenderer", &LaserSight::lineRenderer_).fromChildren().required();
}
static engine::Registered<LaserSight> registered;

// All sights of one material move its picture together.
void LaserSight::onFrame() {
  if (engine::Material* material = lineRenderer_->material()) {
    material->set("_OffsetX", material->number("_OffsetX") + scrollSpeed_ * TimeController::DeltaTime());
  }
}

void LaserSight::onDestroy() {
  if (engine::Material* material = lineRenderer_->material()) material->set("_OffsetX", 0.0f);
}

void LaserSight::UpdateLaserSight(engine::Vec3 position, engine::Quat rotation) {
  object().setWorldPosition(position);
  object().setWorldRotation(rotation);
  lineRenderer_->setPoint(1, {beamLength(), 0, 0});
}

void LaserSight::SetStrength(float strength) { lineRenderer_->setWidthFactor(strength); }

float LaserSight::beamLength() const {
  const std::span<engine::RayHit> hits = Utils::GetRaycastTempBuffer(TempBufferSize::SingleItem);
  const engine::Vec3 forward = object().worldRotation() * engine::Vec3(1, 0, 0);
  const int count =
      engine::Physics::castRay(object().worldPosition().xy(), forward.xy(), maxDistance_, collisionLayerMask_, hits);
  const float length = count > 0 ? hits.front().distance + 0.1f : maxDistance_;
  Utils::ReleaseRaycastTempBuffer(hits);
  return length;
}

}  // namespace KTV
