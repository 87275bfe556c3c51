/*
 * Hangs a trail below a moving object, and on stopping detaches it and returns it to the pool once
 * the trail's own time has passed.
 */
#include "game/framework/pools/PoolableTrailRenderer.h"

#include "engine/core/Object.h"
#include "engine/core/Type.h"
#include "engine/render/Trail.h"
#include "game/framework/pools/PoolManager.h"

namespace KTV {

void describe(engine::Type<PoolableTrailRenderer>& type) {
  type.field("trailRenderer", &PoolableTrailRenderer::trailRenderer_).fromOwnObject().required();
}
static engine::Registered<PoolableTrailRenderer> registered;

void PoolableTrailRenderer::StartTrail(engine::Object& parent) { object().setParent(&parent); }

void PoolableTrailRenderer::StopAndDespawn() {
  // Detached first, so that it doesn't move along while it fades.
  object().setParent(nullptr);
  PoolManager::Despawn(object(), trailRenderer_->time());
}

}  // namespace KTV
