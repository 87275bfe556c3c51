#include "game/enemies/EnemyAssetLoader.h"

#include <stdexcept>
#include <utility>

#include "GCore/core/GCore.h"
#include "GCore/core/ResourceLoader.h"
#include "base/Log.h"
#include "engine/core/Type.h"
#include "game/enemies/EnemyAsset.h"
#include "game/framework/pools/PoolManager.h"
#include "game/levels/SpawnDatabase.h"

namespace KTV {

static engine::Registered<EnemyAssetLoader> registered;

static constexpr const char* EXTENSION = "template";

// Runs on the pools' object, which outlives scenes.
static engine::Routine waitFor(kvlib::ResourceLoaderAsyncOperation<EnemyAsset> operation,
                               EnemyAssetLoader::Loaded done) {
  co_await operation.wait();
  done(operation.asset());
}

const std::string& EnemyAssetLoader::GetEnemyLoaderConfig(EnemyAssetType type) const {
  const SpawnDatabaseEnemyAssetConfig* kind = SpawnDatabase::Instance()->FindKind(type);
  if (!kind) throw std::runtime_error("no template is set for " + engine::Enum<EnemyAssetType>::nameOf(type));
  return kind->templatePath;
}

EnemyAsset* EnemyAssetLoader::LoadEnemyAsset(EnemyAssetType type) {
  kvlib::ResourceLoader& loader = kvlib::GCore::get().getResourceLoader();
  return named(type, loader.Load<EnemyAsset>(GetEnemyLoaderConfig(type), EXTENSION));
}

void EnemyAssetLoader::LoadEnemyAssetAsync(EnemyAssetType type, Loaded cb) {
  if (currentlyLoadingTypes_.contains(type)) {
    if (cb) callbacksByType_[type].push_back(std::move(cb));
    return;
  }
  const auto operation =
      kvlib::GCore::get().getResourceLoader().LoadAsync<EnemyAsset>(GetEnemyLoaderConfig(type), EXTENSION);
  if (!operation.keepWaiting()) {
    EnemyAsset* enemy = named(type, operation.asset());
    if (cb) cb(enemy);
    return;
  }
  currentlyLoadingTypes_.insert(type);
  if (cb) callbacksByType_[type].push_back(std::move(cb));
  PoolManager::Instance()->start(waitFor(operation, [this, type](EnemyAsset* enemy) { OnEnemyLoaded(type, enemy); }));
}

// Booked by the kind that was asked for, so that a wrong or missing template leaves nobody waiting.
void EnemyAssetLoader::OnEnemyLoaded(EnemyAssetType type, EnemyAsset* enemy) {
  named(type, enemy);
  currentlyLoadingTypes_.erase(type);
  const std::vector<Loaded> callbacks = std::exchange(callbacksByType_[type], {});  // one may ask for it again
  callbacksByType_.erase(type);
  for (const Loaded& each : callbacks) {
    base::guarded("after loading " + engine::Enum<EnemyAssetType>::nameOf(type), [&] { each(enemy); });
  }
}

// A template needn't say whose it is: it is that of the kind that it stands for in the spawn database.
EnemyAsset* EnemyAssetLoader::named(EnemyAssetType type, EnemyAsset* enemy) const {
  if (enemy) {
    enemy->SetEnemyAssetType(type);
  } else {
    base::Log::error("'" + GetEnemyLoaderConfig(type) + "' can't be loaded as an enemy");
  }
  return enemy;
}

}  // namespace KTV
