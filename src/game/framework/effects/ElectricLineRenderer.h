#pragma once

#include "engine/core/Component.h"
#include "engine/core/Math.h"
#include "game/framework/Types.h"
#include "game/framework/pools/ISpawnable.h"

namespace engine {
class Line;
}

namespace KTV {

class PoolableLoopedParticleSystem;

// A pooled bolt of lightning between two points, with a glow at its end.
class ElectricLineRenderer : public engine::Component, public ISpawnable {
 public:
  void UpdateLine(engine::Vec3 startPosition, engine::Vec3 endPosition);  // each time another zigzag
  void StopAndDespawn();

  void OnSpawn() override;
  void OnDespawn() override {}

 private:
  friend void describe(engine::Type<ElectricLineRenderer>& type);
  engine::Line* lineRenderer_ = nullptr;
  float despawnInterval_ = 0.05f;
  int maxPositionsCount_ = 10;
  int minPositionsCount_ = 4;
  float maxSegmentDistance_ = 0.75f;
  float maxPositionOffset_ = 0.25f;
  PoolableLoopedParticleSystem* glowParticleSystemPrefab_ = nullptr;
  engine::LifeRef<PoolableLoopedParticleSystem> glowParticleSystem_;
};

}  // namespace KTV
