#pragma once

#include <map>

#include "engine/core/Asset.h"
#include "game/enemies/EnemyAssetType.h"
#include "game/framework/Types.h"

namespace KTV {

// Finds the template of an enemy kind.
class EnemyAssetLoader : public engine::Asset {
 public:
  // None when it can't be loaded, which is logged. Fails for a kind without a path.
  EnemyAsset* LoadEnemyAsset(EnemyAssetType type);
  void LoadEnemyAssetAsync(EnemyAssetType type, std::function<void(EnemyAsset* enemyAsset)> cb);
  const std::string& GetEnemyLoaderConfig(EnemyAssetType type) const;

 private:
  friend void describe(engine::Type<EnemyAssetLoader>& type);
  std::map<EnemyAssetType, std::string> config_;  // paths of templates
};

}  // namespace KTV
