#pragma once

#include <optional>

#include "base/Handle.h"
#include "engine/core/Component.h"
#include "engine/core/Math.h"
#include "engine/physics/Physics.h"
#include "game/enemies/IEnemyKillListener.h"
#include "game/framework/ISpawnable.h"
#include "game/framework/Types.h"

namespace KTV {

enum class WeakSpotPosition { Default = 0 };

// One enemy in play.
class EnemyController : public engine::Component, public ISpawnable {
 public:
  // Makes a freshly spawned enemy ready: it enters its first state. The listener and the weak spot may be left out.
  void Initialize(IEnemyKillListener* enemyKilledListener, EnemySpawnSource enemySpawnSource,
                  EnemyVisualDatabase* visualDatabase,
                  WeakSpotPosition singleWeakSpotPosition = WeakSpotPosition::Default);
  bool IsAlive() const;
  void SuddenDeath();
  void TakeDamage(float damage);

  KTV::EnemyAsset* EnemyAsset() const { return enemyAsset_; }
  float CurrentGlobalHealth() const { return health_; }
  float CurrentGlobalHealthPercent01() const;
  engine::Skeleton* SkeletonAnimation() const { return skeletonAnimation_; }
  std::optional<engine::RayHit> GetRaycastHitOnRandomBodyPart() const;

  void OnSpawn() override;
  void OnDespawn() override;
  void onCreate() override;
  void onFrame() override;
  void onDestroy() override;

 private:
  friend void describe(engine::Type<EnemyController>& type);
  KTV::EnemyAsset* enemyAsset_ = nullptr;
  engine::Skeleton* skeletonAnimation_ = nullptr;
  KTV::SpawnedEnemiesInfo* spawnedEnemiesInfo_ = nullptr;
  base::Ref<IEnemyKillListener> killListener_;
  EnemySpawnSource spawnSource_ = EnemySpawnSource::Wave;
  float health_ = 0, totalHealth_ = 0;
};

}  // namespace KTV
