/*
 * Looks up what a campaign difficulty changes for enemies and player. Each getter takes one number
 * from the entry that find picks, and a difficulty without an entry yields neutral values, so
 * callers can apply the result without checking. EnemyDamageConfig multiplies an enemy's total
 * health by one of them.
 */
#include "game/enemies/health/EnemyDifficultyConfigurator.h"

#include <algorithm>

#include "engine/core/Type.h"
#include "game/levels/CoreEnums.h"

namespace KTV {

void describe(engine::Type<EnemyDifficultyData>& type) {
  // The key by which find picks an entry. The other fields are optional, and their defaults change
  // nothing.
  type.field("difficulty", &EnemyDifficultyData::difficulty).required();
  type.field("enemySpeedAdditive", &EnemyDifficultyData::enemySpeedAdditive);
  type.field("playerHealthMultiplier", &EnemyDifficultyData::playerHealthMultiplier);
  type.field("playerArmorMultiplier", &EnemyDifficultyData::playerArmorMultiplier);
  type.field("enemyHealthMultiplier", &EnemyDifficultyData::enemyHealthMultiplier);
}
void describe(engine::Type<EnemyDifficultyConfigurator>& type) {
  type.field("data", &EnemyDifficultyConfigurator::data_);
}
static engine::Registered<EnemyDifficultyConfigurator> registered;

const EnemyDifficultyData& EnemyDifficultyConfigurator::find(CampaignDifficulty difficulty) const {
  // Multipliers of 1 and an additive of 0. It is static because a reference to it is returned.
  static const EnemyDifficultyData unchanged;
  // If two entries share a difficulty, the first one counts.
  auto it = std::find_if(data_.begin(), data_.end(),
                         [&](const EnemyDifficultyData& each) { return each.difficulty == difficulty; });
  return it == data_.end() ? unchanged : *it;
}

float EnemyDifficultyConfigurator::GetEnemyHealthMultiplierWithDifficulty(CampaignDifficulty difficulty) const {
  return find(difficulty).enemyHealthMultiplier;
}
float EnemyDifficultyConfigurator::GetPlayerHealthMultiplierWithDifficulty(CampaignDifficulty difficulty) const {
  return find(difficulty).playerHealthMultiplier;
}
float EnemyDifficultyConfigurator::GetPlayerArmorMultiplierWithDifficulty(CampaignDifficulty difficulty) const {
  return find(difficulty).playerArmorMultiplier;
}
float EnemyDifficultyConfigurator::GetSpeedAdditiveWithDifficulty(CampaignDifficulty difficulty) const {
  return find(difficulty).enemySpeedAdditive;
}

}  // namespace KTV
