#pragma once

#include <optional>

#include "base/Handle.h"
#include "engine/core/Component.h"
#include "engine/core/Math.h"
#include "engine/physics/Physics.h"
#include "game/enemies/IEnemyKillListener.h"
#include "game/framework/ISpawnable.h"
#include "game/framework/Types.h"

namespace engine {
class TrackEntry;
}

namespace KTV {

enum class WeakSpotPosition { Default = 0 };

// One enemy in play. For now all of them are of one mind: walk up to the player, strike, and fall when it is enough.
class EnemyController : public engine::Component, public ISpawnable {
 public:
  // Makes a freshly spawned enemy ready and sends it on its way.
  void Initialize(IEnemyKillListener* enemyKilledListener, EnemySpawnSource enemySpawnSource,
                  EnemyVisualDatabase* visualDatabase, WeakSpotPosition singleWeakSpotPosition);
  bool IsAlive() const { return health_ > 0; }
  bool HasUsableColliders() const { return IsAlive(); }
  void SuddenDeath();  // without a fall
  void TakeDamage(float damage, engine::Vec2 hitPosition);

  KTV::EnemyAsset* EnemyAsset() const { return enemyAsset_; }
  float TotalHealth() const { return totalHealth_; }
  float CurrentGlobalHealth() const { return health_; }
  float CurrentGlobalHealthPercent01() const { return totalHealth_ > 0 ? health_ / totalHealth_ : 0; }
  engine::Skeleton* SkeletonAnimation() const { return skeletonAnimation_; }
  std::optional<engine::RayHit> GetRaycastHitOnRandomBodyPart() const;

  void OnSpawn() override {}
  void OnDespawn() override;
  void onCreate() override;
  void onFrame() override;

 private:
  friend void describe(engine::Type<EnemyController>& type);
  void OnAsyncSceneLoadStarted(SceneInfo& scene);
  void onAnimationEvent(engine::TrackEntry& entry, const std::string& event);
  int rowBeforePlayer(float away) const;

  KTV::EnemyAsset* enemyAsset_ = nullptr;
  engine::Skeleton* skeletonAnimation_ = nullptr;
  KTV::SpawnedEnemiesInfo* spawnedEnemiesInfo_ = nullptr;
  std::vector<engine::Collider*> colliders_;
  std::string attack_ = "attack";  // its animation, with the event strike_on
  float reach_ = 1.3f;
  float damage_ = 8;
  float restAfterDeath_ = 1.5f;  // seconds on the ground
  engine::Object* blood_ = nullptr;

  base::Ref<IEnemyKillListener> killListener_;
  EnemySpawnSource spawnSource_ = EnemySpawnSource::Wave;
  EnemyVisualConfiguration* look_ = nullptr;
  int path_ = -1;
  float health_ = 0, totalHealth_ = 0;
};

}  // namespace KTV
