#pragma once

#include <vector>

#include "GCore/core/Types.h"
#include "engine/core/Asset.h"
#include "game/framework/Types.h"

namespace KTV {

struct EnemyDifficultyData {
  CampaignDifficulty difficulty = CampaignDifficulty::Normal;
  float enemySpeedAdditive = 0, playerHealthMultiplier = 1, enemyHealthMultiplier = 1;
  float playerArmorMultiplier = 1;  // of a machine's armour, beside the one of his health
};
void describe(engine::Type<EnemyDifficultyData>& type);

// What the campaign's difficulty changes. Without an entry nothing.
class EnemyDifficultyConfigurator : public engine::Asset {
 public:
  float GetEnemyHealthMultiplierWithDifficulty(CampaignDifficulty difficulty) const;
  float GetPlayerHealthMultiplierWithDifficulty(CampaignDifficulty difficulty) const;
  float GetPlayerArmorMultiplierWithDifficulty(CampaignDifficulty difficulty) const;
  float GetSpeedAdditiveWithDifficulty(CampaignDifficulty difficulty) const;

 private:
  friend void describe(engine::Type<EnemyDifficultyConfigurator>& type);
  const EnemyDifficultyData& find(CampaignDifficulty difficulty) const;
  std::vector<EnemyDifficultyData> data_;
};

}  // namespace KTV
