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
  const Entry& find(KTV::CampaignDifficulty difficulty) const;
  std::vector<Entry> entries_;
};
void describe(engine::Type<EnemyDifficultyConfigurator::Entry>& type);

// The state in which an enemy kind begins.
class EnemyState : public engine::Asset {};

}  // namespace KTV
