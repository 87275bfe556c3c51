#include "game/levels/SpawnDatabase.h"

#include <stdexcept>

#include "engine/core/Type.h"
#include "game/enemies/EnemyAsset.h"
#include "game/enemies/EnemyAssetLoader.h"
#include "game/enemies/EnemyController.h"
#include "game/enemies/EnemyVisualConfiguration.h"
#include "game/enemies/health/EnemyDamageConfig.h"
#include "game/enemies/minds/EnemyState.h"
#include "game/enemies/weapons/EnemyWeaponController.h"
#include "game/framework/LevelController.h"
#include "game/framework/camera/CameraStatistics.h"
#include "game/framework/helpers/RandomUtils.h"
#include "game/framework/pools/PoolManager.h"
#include "game/levels/Level.h"
#include "game/player/PlayerMovementBoundsInfo.h"
#include "game/player/PlayerStats.h"

namespace KTV {

void describe(engine::Type<SpawnDatabaseEnemyAssetConfig>& type) {
  type.field("type", &SpawnDatabaseEnemyAssetConfig::type).required();
  type.field("template", &SpawnDatabaseEnemyAssetConfig::templatePath).required();
  type.field("looks", &SpawnDatabaseEnemyAssetConfig::looks);
  type.field("state", &SpawnDatabaseEnemyAssetConfig::state);
  type.field("damageConfig", &SpawnDatabaseEnemyAssetConfig::damageConfig);
}

void describe(engine::Type<SpawnDatabase>& type) {
  type.field("enemyAssetConfigs", &SpawnDatabase::enemyAssetConfigs_);
  type.field("state", &SpawnDatabase::state_);
}
static engine::Registered<SpawnDatabase> registered;

void SpawnDatabase::onCreate() {
  std::map<std::string, EnemyAssetType> kinds;
  for (const SpawnDatabaseEnemyAssetConfig& config : enemyAssetConfigs_) {
    const EnemyAssetType first = kinds.emplace(config.templatePath, config.type).first->second;
    if (first == config.type) continue;
    throw std::logic_error(
        "'" + config.templatePath + "' can't be both " + engine::Enum<EnemyAssetType>::nameOf(first) + " and " +
        engine::Enum<EnemyAssetType>::nameOf(config.type) + ": give one of them a template that uses it");
  }
}

void SpawnDatabase::onEnable() {
  previousEnemySpawnSide_ = RandomUtils::GetBoolRandomValue() ? SpawnSide::Right : SpawnSide::Left;
  configByType_.clear();
  for (SpawnDatabaseEnemyAssetConfig& config : enemyAssetConfigs_) {
    if (!config.state) config.state = state_;
    configByType_.emplace(config.type, &config);
  }
}

EnemyController* SpawnDatabase::SpawnEnemy(EnemyAssetType enemyAssetType, engine::Vec3 position,
                                           engine::Quat rotation) {
  const EnemyAsset* asset = enemyAssetLoader_->LoadEnemyAsset(enemyAssetType);
  const EnemyController* enemy = asset ? asset->AttachedEnemyController() : nullptr;
  return enemy ? &PoolManager::Spawn(*enemy, position, rotation) : nullptr;
}

EnemyWeaponController* SpawnDatabase::SpawnEnemyWeapon(EnemyAssetType enemyAssetType, engine::Vec3 position,
                                                       engine::Quat rotation) {
  const EnemyAsset* asset = enemyAssetLoader_->LoadEnemyAsset(enemyAssetType);
  const EnemyWeaponController* weapon = asset ? asset->AttachedEnemyWeaponController() : nullptr;
  if (!weapon) return nullptr;
  EnemyWeaponController& spawned = PoolManager::Spawn(*weapon, position, rotation);
  spawned.setEnabled(true);
  return &spawned;
}

const SpawnDatabaseEnemyAssetConfig& SpawnDatabase::GetAssetConfig(EnemyAssetType assetType) const {
  const SpawnDatabaseEnemyAssetConfig* config = FindKind(assetType);
  if (!config || !config->damageConfig) {
    throw std::runtime_error("the spawn database has no " + engine::Enum<EnemyAssetType>::nameOf(assetType));
  }
  return *config;
}

const SpawnDatabaseEnemyAssetConfig* SpawnDatabase::FindKind(EnemyAssetType type) const {
  auto it = configByType_.find(type);
  return it == configByType_.end() ? nullptr : it->second;
}

engine::Vec3 SpawnDatabase::GetEnemySpawnPosition(EnemyVisualConfiguration& visualCfg, SpawnSide spawnSide) {
  const float playerX = PlayerStats::Instance()->PlayerTransform()->worldPosition().x;
  if (spawnSide == SpawnSide::Random) {
    if (sameSpawnSideCounter_ < SPAWN_SIDE_RANDOM_MAX_COUNT) {
      spawnSide = RandomUtils::GetBoolRandomValue() ? SpawnSide::Right : SpawnSide::Left;
    } else {
      spawnSide = SpawnSide::Cycle;
    }
  }
  const SpawnSide other = previousEnemySpawnSide_ == SpawnSide::Right ? SpawnSide::Left : SpawnSide::Right;
  if (spawnSide == SpawnSide::Cycle) spawnSide = other;
  if (spawnSide == SpawnSide::Same) spawnSide = previousEnemySpawnSide_;
  if (spawnSide == SpawnSide::Long) spawnSide = playerX < 0 ? SpawnSide::Right : SpawnSide::Left;
  if (spawnSide == SpawnSide::Short) spawnSide = playerX < 0 ? SpawnSide::Left : SpawnSide::Right;

  sameSpawnSideCounter_ = spawnSide == previousEnemySpawnSide_ ? sameSpawnSideCounter_ + 1 : 1;
  previousEnemySpawnSide_ = spawnSide;

  const bool isLeft = spawnSide == SpawnSide::Left;
  const float distance = visualCfg.SpawnDistance() + cameraStatistics_->ExtraHalfWidth();
  const Level* level = LevelController::Instance()->CurrentLevel();
  if (!level || level->LevelType() != LevelType::Defense) {
    return {isLeft ? playerX - distance : playerX + distance, 0};
  }
  return {isLeft ? playerMovementBoundsInfo_->LeftOuterLimitPositionX() - DEFENSE_SPAWN_POSITION_OFFSET_X - distance
                 : playerMovementBoundsInfo_->RightOuterLimitPositionX() + DEFENSE_SPAWN_POSITION_OFFSET_X + distance,
          0};
}

}  // namespace KTV
