#pragma once

#include <map>

#include "engine/core/Asset.h"
#include "engine/core/Math.h"
#include "engine/core/Only.h"
#include "game/enemies/EnemyAssetType.h"
#include "game/framework/Types.h"
#include "game/levels/SpawnSettings.h"

namespace KTV {

class EnemyState;

// What content says of a kind of enemy or of enemy weapon.
struct SpawnDatabaseEnemyAssetConfig {
  EnemyAssetType AssetType() const { return type; }
  EnemyState* State() const { return state; }
  EnemyDamageConfig* DamageConfig() const { return damageConfig; }

  EnemyAssetType type = EnemyAssetType::NONE;
  std::string templatePath;
  EnemyVisualConfiguration* looks = nullptr;  // the usual ones; none for weapons
  EnemyState* state = nullptr;                // the first one
  EnemyDamageConfig* damageConfig = nullptr;  // none for weapons
};
void describe(engine::Type<SpawnDatabaseEnemyAssetConfig>& type);

// Knows every enemy kind, spawns enemies and their weapons, and picks where they appear.
class SpawnDatabase : public engine::Asset {
 public:
  static constexpr int SPAWN_SIDE_RANDOM_MAX_COUNT = 3;
  static constexpr float DEFENSE_SPAWN_POSITION_OFFSET_X = 0;

  static engine::Only<SpawnDatabase> Instance() { return {}; }

  // None when the kind has no controller of that sort. The caller initialises what it gets.
  EnemyController* SpawnEnemy(EnemyAssetType enemyAssetType, engine::Vec3 position, engine::Quat rotation = {});
  EnemyWeaponController* SpawnEnemyWeapon(EnemyAssetType enemyAssetType, engine::Vec3 position,
                                          engine::Quat rotation = {});
  const SpawnDatabaseEnemyAssetConfig& GetAssetConfig(EnemyAssetType assetType) const;  // fails for who isn't an enemy
  const SpawnDatabaseEnemyAssetConfig* FindKind(EnemyAssetType type) const;             // weapons, too; may be none
  engine::Vec3 GetEnemySpawnPosition(EnemyVisualConfiguration& visualCfg, SpawnSide spawnSide);

  void onCreate() override;
  void onEnable() override;

 private:
  friend void describe(engine::Type<SpawnDatabase>& type);
  engine::Only<EnemyAssetLoader> enemyAssetLoader_;
  std::vector<SpawnDatabaseEnemyAssetConfig> enemyAssetConfigs_;
  EnemyState* state_ = nullptr;  // in which kinds begin that name no other
  engine::Only<PlayerMovementBoundsInfo> playerMovementBoundsInfo_;
  engine::Only<CameraStatistics> cameraStatistics_;
  std::map<EnemyAssetType, const SpawnDatabaseEnemyAssetConfig*> configByType_;
  SpawnSide previousEnemySpawnSide_ = SpawnSide::Right;
  int sameSpawnSideCounter_ = 0;
};

}  // namespace KTV
