#pragma once

#include <deque>
#include <map>

#include "engine/core/Asset.h"
#include "engine/core/Only.h"
#include "engine/core/Routine.h"
#include "game/enemies/EnemyAssetType.h"
#include "game/framework/Types.h"

namespace KTV {

// Loads and instantiates what a level will need before it starts, one instance a frame. Holds one request at a time.
class PoolsCreator : public engine::Asset {
 public:
  using Action = std::function<void()>;

  static constexpr float LONG_WAVE_MINIMUM_DURATION = 15.0f;
  static constexpr float LONG_WAVE_ENEMY_CACHE_PERCENTAGE = 0.5f;
  static constexpr float EXTRA_LONG_WAVE_MINIMUM_DURATION = 30.0f;
  static constexpr float EXTRA_LONG_WAVE_ENEMY_CACHE_PERCENTAGE = 0.2f;

  struct PoolInfo {
    engine::Object* Template() const { return template_; }
    EnemyAssetType EnemyAsset() const { return enemyAsset; }
    int PoolSize() const { return poolSize; }

    engine::Object* template_ = nullptr;  // pooled when no enemy kind is given
    EnemyAssetType enemyAsset = EnemyAssetType::NONE;
    int poolSize = 0;
  };

  // Each calls back once, when all pools have reached their size.
  void CreateInitialPools(Action onComplete);
  void CreateInitialPoolsCoroutine(Action onComplete) { CreateInitialPools(std::move(onComplete)); }
  void CreatePools(Level& level, Action onComplete);
  void CreatePool(EnemyAssetType enemyAssetType, int poolSize, Action onComplete);

 private:
  friend void describe(engine::Type<PoolsCreator>& type);
  void reset();
  void AddEnemyCount(EnemyAssetType type, int count);  // the largest one counts
  void LoadEnemy(EnemyAssetType type);
  void OnEnemyLoaded(KTV::EnemyAsset* enemyAsset);
  engine::Routine fillPools(Action onComplete);

  std::vector<PoolInfo> initialPoolInfos_;
  engine::Only<EnemyAssetLoader> enemyAssetLoader_;
  int request_ = 0;
  int loadingEnemiesCount_ = 0;
  std::map<EnemyAssetType, int> countsByEnemyAssetTypes_;
  std::deque<KTV::EnemyAsset*> loadedEnemiesQueue_;
};
void describe(engine::Type<PoolsCreator::PoolInfo>& type);

}  // namespace KTV
