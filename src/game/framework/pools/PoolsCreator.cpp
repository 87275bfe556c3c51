/*
 * Fills pools before they are needed, from a fixed list, from the waves of a level or for one
 * enemy type. Each of these requests resets the shared state, notes how many instances a type
 * needs and starts loading its template. Loaded templates queue up, and fillPools, a routine run
 * by the pool manager, adds one instance a frame until the counts are reached, then calls
 * onComplete.
 */
#include "game/framework/pools/PoolsCreator.h"

#include <algorithm>
#include <cmath>

#include "base/Log.h"
#include "engine/core/Type.h"
#include "engine/render/PictureLoader.h"
#include "engine/skeleton/Skeleton.h"
#include "game/enemies/EnemyAsset.h"
#include "game/enemies/EnemyAssetLoader.h"
#include "game/framework/pools/PoolManager.h"
#include "game/levels/Level.h"

namespace KTV {

void describe(engine::Type<PoolsCreator::PoolInfo>& type) {
  using T = PoolsCreator::PoolInfo;
  type.field("template", &T::template_);
  type.field("enemyAsset", &T::enemyAsset);
  type.field("poolSize", &T::poolSize);
}
void describe(engine::Type<PoolsCreator>& type) { type.field("initialPoolInfos", &PoolsCreator::initialPoolInfos_); }
static engine::Registered<PoolsCreator> registered;

void PoolsCreator::reset() {
  // Loads that are still under way carry the old number, and their results are ignored when they
  // arrive.
  ++request_;
  loadingEnemiesCount_ = 0;
  countsByEnemyAssetTypes_.clear();
  loadedEnemiesQueue_.clear();
}

void PoolsCreator::CreateInitialPools(Action onComplete) {
  reset();
  for (const PoolInfo& info : initialPoolInfos_) {
    if (info.EnemyAsset() != EnemyAssetType::NONE) {
      AddEnemyCount(info.EnemyAsset(), info.PoolSize());
      LoadEnemy(info.EnemyAsset());
    } else if (info.Template()) {
      // Plain templates need no loading and are filled here in one go. This adds the full number
      // to whatever the pool holds.
      PoolManager::ExpandPoolWithSize(*info.Template(), info.PoolSize());
    }
  }
  PoolManager::Instance()->start(fillPools(std::move(onComplete)));
}

// Enemies of a long wave don't stand there all at once.
static int countAtOnce(int count, float spawnDuration) {
  float share = 1;
  // The longer limit is tested first, as such a wave would pass the shorter one too.
  if (spawnDuration >= PoolsCreator::EXTRA_LONG_WAVE_MINIMUM_DURATION) {
    share = PoolsCreator::EXTRA_LONG_WAVE_ENEMY_CACHE_PERCENTAGE;
  } else if (spawnDuration >= PoolsCreator::LONG_WAVE_MINIMUM_DURATION) {
    share = PoolsCreator::LONG_WAVE_ENEMY_CACHE_PERCENTAGE;
  }
  // Rounded up, so that a single enemy still gets an instance: a share of 0.5 would make 3 out of
  // 5.
  return static_cast<int>(std::ceil(static_cast<float>(count) * share));
}

void PoolsCreator::CreatePools(Level& level, Action onComplete) {
  reset();
  for (const Wave* wave : level.Waves()) {
    for (const SpawnSettings& settings : wave->SpawnSettings()) {
      const EnemyAssetType type = settings.GetEnemyAssetType();
      if (type == EnemyAssetType::NONE) continue;
      AddEnemyCount(type, countAtOnce(settings.GetSpawnCount(level), wave->SpawnDuration()));
    }
  }
  // Only after all waves are counted, so that each type is loaded once.
  for (const auto& [type, count] : countsByEnemyAssetTypes_) LoadEnemy(type);
  PoolManager::Instance()->start(fillPools(std::move(onComplete)));
}

void PoolsCreator::CreatePool(EnemyAssetType enemyAssetType, int poolSize, Action onComplete) {
  reset();
  AddEnemyCount(enemyAssetType, poolSize);
  LoadEnemy(enemyAssetType);
  PoolManager::Instance()->start(fillPools(std::move(onComplete)));
}

void PoolsCreator::AddEnemyCount(EnemyAssetType type, int count) {
  const auto [entry, isNew] = countsByEnemyAssetTypes_.emplace(type, count);
  // The largest group counts and not the sum, as instances are used again: groups of 4 and 6 need
  // 6.
  if (!isNew) entry->second = std::max(entry->second, count);
}

void PoolsCreator::LoadEnemy(EnemyAssetType type) {
  // Counted before the load begins, so that the count is right even if the answer comes at once.
  ++loadingEnemiesCount_;
  const bool isKnown = base::guarded("pool of " + engine::Enum<EnemyAssetType>::nameOf(type), [&] {
    enemyAssetLoader_->LoadEnemyAssetAsync(type, [this, request = request_](KTV::EnemyAsset* enemyAsset) {
      if (request == request_) OnEnemyLoaded(enemyAsset);  // else nobody waits for it any more
    });
  });
  // A load that fails to start must be counted off as well, or fillPools would wait for it without
  // end.
  if (!isKnown) OnEnemyLoaded(nullptr);  // the level starts without them
}

// In the clothes that it wears.
static void expectPictures(const engine::Skeleton& figure) {
  const engine::Rig& rig = figure.rig();
  std::vector<const engine::Picture*> pictures;
  // Begins with the rig's own picture for each part; the skins that are worn then replace theirs
  // by part number. Pictures that were replaced are thus not asked for.
  for (const engine::Rig::Part& part : rig.parts()) pictures.push_back(part.picture);
  for (const engine::Rig::Skin& skin : rig.skins()) {
    if (std::count(figure.skins().begin(), figure.skins().end(), skin.name) == 0) continue;
    for (const auto& [number, part] : skin.parts) pictures[static_cast<size_t>(number)] = part.picture;
  }
  for (const engine::Picture* each : pictures) {
    if (each) engine::PictureLoader::get().expect(*each);
  }
}

// A template brings its figure's rig along, and the pictures are on their way: the first instance has nothing left to
// load.
void PoolsCreator::OnEnemyLoaded(KTV::EnemyAsset* enemyAsset) {
  // Lowered before the null check, because a template that couldn't be loaded is also no longer
  // waited for.
  --loadingEnemiesCount_;
  if (!enemyAsset) return;
  for (const engine::Skeleton* each : enemyAsset->object().allInChildren<engine::Skeleton>()) expectPictures(*each);
  loadedEnemiesQueue_.push_back(enemyAsset);
}

// One instance a frame. A template stays in the queue until its pool is full, so that nobody is told too early.
engine::Routine PoolsCreator::fillPools(Action onComplete) {
  while (loadingEnemiesCount_ > 0 || !loadedEnemiesQueue_.empty()) {
    if (!loadedEnemiesQueue_.empty()) {
      const KTV::EnemyAsset& enemy = *loadedEnemiesQueue_.front();
      // Instances in use count too. A full pool is passed over without waiting for a frame; one
      // with 2 of 4 takes two more frames.
      if (PoolManager::GetPoolSize(enemy.object().name()) >= countsByEnemyAssetTypes_[enemy.EnemyAssetType()]) {
        loadedEnemiesQueue_.pop_front();
        continue;
      }
      PoolManager::ExpandPoolWithSize(enemy.object(), 1);
    }
    co_await engine::nextFrame();
  }
  // With nothing to load or fill, the loop is skipped and this comes without waiting for a frame.
  if (onComplete) onComplete();
}

}  // namespace KTV
