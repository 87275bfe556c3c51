#include "game/framework/effects/ElectricLineRenderer.h"

#include <algorithm>

#include "base/Random.h"
#include "base/Rounding.h"
#include "engine/core/Object.h"
#include "engine/core/Type.h"
#include "engine/particles/ParticleSystem.h"
#include "engine/render/Line.h"
#include "game/framework/pools/PoolManager.h"
#include "game/framework/pools/PoolableLoopedParticleSystem.h"

namespace KTV {

using engine::Vec2;
using engine::Vec3;

void describe(engine::Type<ElectricLineRenderer>& type) {
  using T = ElectricLineRenderer;
  type.field("lineRenderer", &T::lineRenderer_).fromChildren().required();
  type.field("despawnInterval", &T::despawnInterval_);
  type.field("maxPositionsCount", &T::maxPositionsCount_);
  type.field("minPositionsCount", &T::minPositionsCount_);
  type.field("maxSegmentDistance", &T::maxSegmentDistance_);
  type.field("maxPositionOffset", &T::maxPositionOffset_);
  type.field("glowParticleSystemPrefab", &T::glowParticleSystemPrefab_).required();
}
static engine::Registered<ElectricLineRenderer> registered;

void ElectricLineRenderer::OnSpawn() {
  glowParticleSystem_ = &PoolManager::Spawn(*glowParticleSystemPrefab_, object().worldPosition());
}

void ElectricLineRenderer::UpdateLine(Vec3 startPosition, Vec3 endPosition) {
  const float length = (endPosition - startPosition).length();
  const int count = std::clamp(base::roundEven(length / maxSegmentDistance_), minPositionsCount_, maxPositionsCount_);
  const Vec2 along = (endPosition - startPosition).xy().normalized();
  const Vec2 sideways = Vec2{-along.y, along.x} * maxPositionOffset_;

  std::vector<Vec3> points(static_cast<size_t>(count));
  for (int i = 0; i < count; ++i) {
    const float share = static_cast<float>(i) / static_cast<float>(count - 1);
    points[static_cast<size_t>(i)] =
        lerp(startPosition, endPosition, share) + Vec3(sideways * base::sharedRandom().range(-1.0f, 1.0f));
  }
  points.front() = startPosition;
  points.back() = endPosition;
  lineRenderer_->setPoints(std::move(points));
  if (glowParticleSystem_) glowParticleSystem_->object().setWorldPosition(endPosition);
}

void ElectricLineRenderer::StopAndDespawn() {
  if (glowParticleSystem_) glowParticleSystem_->StopAndDespawn(false);
  glowParticleSystem_ = {};
  PoolManager::Despawn(object(), despawnInterval_);
}

}  // namespace KTV
