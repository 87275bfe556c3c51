#include "game/enemies/EnemyAssetLoader.h"

#include <stdexcept>

#include "engine/core/Template.h"
#include "engine/core/Type.h"
#include "game/enemies/EnemyAsset.h"

namespace KTV {

void describe(engine::Type<EnemyAssetLoader>& type) { type.field("config", &EnemyAssetLoader::config_).required(); }
static engine::Registered<EnemyAssetLoader> registered;

const std::string& EnemyAssetLoader::GetEnemyLoaderConfig(EnemyAssetType type) const {
  auto it = config_.find(type);
  if (it == config_.end()) {
    throw std::runtime_error("no template is set for " + engine::Enum<EnemyAssetType>::nameOf(type));
  }
  return it->second;
}

EnemyAsset* EnemyAssetLoader::LoadEnemyAsset(EnemyAssetType type) {
  const engine::Object* original = engine::Template::find(GetEnemyLoaderConfig(type));
  return original ? original->get<EnemyAsset>() : nullptr;
}

// Templates are read at once and kept, so there is nothing to wait for.
void EnemyAssetLoader::LoadEnemyAssetAsync(EnemyAssetType type, std::function<void(EnemyAsset* enemyAsset)> cb) {
  EnemyAsset* asset = LoadEnemyAsset(type);
  if (cb) cb(asset);
}

}  // namespace KTV
