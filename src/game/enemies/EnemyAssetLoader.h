#pragma once

#include <map>

#include "engine/core/Asset.h"
#include "game/enemies/EnemyAssetType.h"
#include "game/framework/Types.h"

namespace KTV {

// Finds the template of an enemy kind.
class EnemyAssetLoader : public engine::Asset {
 public:
  EnemyAsset* LoadEnemyAsset(EnemyAssetType type);  // at once
  void LoadEnemyAssetAsync(EnemyAssetType type, std::function<void(EnemyAsset* enemyAsset)> cb);

 private:
  friend void describe(engine::Type<EnemyAssetLoader>& type);
  std::map<EnemyAssetType, std::string> config_;  // paths of templates
};

}  // namespace KTV
