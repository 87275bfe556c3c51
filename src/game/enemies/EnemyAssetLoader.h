#pragma once

#include <functional>
#include <map>
#include <set>
#include <vector>

#include "engine/core/Asset.h"
#include "game/enemies/EnemyAssetType.h"
#include "game/framework/Types.h"

namespace KTV {

// Finds and loads the template of an enemy kind. However many ask for a kind, it is loaded once at a time.
class EnemyAssetLoader : public engine::Asset {
 public:
  using Loaded = std::function<void(EnemyAsset* enemyAsset)>;  // none when it can't be loaded, which is logged

  EnemyAsset* LoadEnemyAsset(EnemyAssetType type);
  void LoadEnemyAssetAsync(EnemyAssetType type, Loaded cb);  // within the call when the template is there already
  const std::string& GetEnemyLoaderConfig(EnemyAssetType type) const;  // its template; fails for an unknown kind

 private:
  void OnEnemyLoaded(EnemyAssetType type, EnemyAsset* enemy);
  EnemyAsset* named(EnemyAssetType type, EnemyAsset* enemy) const;

  std::set<EnemyAssetType> currentlyLoadingTypes_;
  std::map<EnemyAssetType, std::vector<Loaded>> callbacksByType_;
};

}  // namespace KTV
