#pragma once

#include <map>

#include "engine/core/Asset.h"
#include "game/enemies/EnemyAssetType.h"
#include "game/framework/Types.h"

namespace KTV {

// How much an enemy kind bears.
class EnemyDamageConfig : public engine::Asset {
 public:
  float TotalHealth() const;  // in campaign levels by the campaign's difficulty
  float Difficulty() const { return difficulty_; }

 private:
  friend void describe(engine::Type<EnemyDamageConfig>& type);
  float totalHealth_ = 1;
  float difficulty_ = 1;
};

// How an enemy kind looks in a level, and from how far away it comes.
class EnemyVisualConfiguration : public engine::Asset {
 public:
  float SpawnDistance() const;
  float TimeScaleAdditive = 0;  // set by the level before each spawn

 private:
  friend void describe(engine::Type<EnemyVisualConfiguration>& type);
  float spawnDistance_ = 10;
  bool hasSpawnDistanceVariation_ = false;
};

class EnemyVisualDatabase : public engine::Asset {
 public:
  EnemyVisualConfiguration& GetEnemyVisualConfiguration(EnemyAssetType type) const;  // fails without one

 private:
  friend void describe(engine::Type<EnemyVisualDatabase>& type);
  std::map<EnemyAssetType, EnemyVisualConfiguration*> configurations_;
  EnemyVisualDatabase* fallback_ = nullptr;
};

// What the campaign's difficulty changes. Without an entry nothing.
class EnemyDifficultyConfigurator : public engine::Asset {
 public:
  struct Entry {
    KTV::CampaignDifficulty difficulty = KTV::CampaignDifficulty::Normal;
    float speedAdditive = 0, playerHealthMultiplier = 1, enemyHealthMultiplier = 1;
  };
  float GetSpeedAdditiveWithDifficulty(KTV::CampaignDifficulty difficulty) const;
  float GetPlayerHealthMultiplierWithDifficulty(KTV::CampaignDifficulty difficulty) const;
  float GetEnemyHealthMultiplierWithDifficulty(KTV::CampaignDifficulty difficulty) const;

 private:
  friend void describe(engine::Type<EnemyDifficultyConfigurator>& type);
  const Entry* find(KTV::CampaignDifficulty difficulty) const;
  std::vector<Entry> entries_;
};
void describe(engine::Type<EnemyDifficultyConfigurator::Entry>& type);

// The state in which an enemy kind begins.
class EnemyState : public engine::Asset {};

}  // namespace KTV
