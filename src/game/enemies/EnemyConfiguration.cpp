/*
 * Registers the tuning assets of enemies with the engine's type system and scales an enemy's
 * health by the campaign's difficulty. TotalHealth takes the configurator from the current level
 * and the difficulty from GCore, and the configurator's three getters share one lookup, find.
 */
#include "game/enemies/EnemyConfiguration.h"

#include <algorithm>

#include "GCore/core/GCore.h"
#include "engine/core/Type.h"
#include "game/framework/LevelController.h"
#include "game/levels/CoreEnums.h"
#include "game/levels/Level.h"

namespace KTV {

void describe(engine::Type<EnemyDamageConfig>& type) {
  type.field("totalHealth", &EnemyDamageConfig::totalHealth_).required();
  type.field("difficulty", &EnemyDamageConfig::difficulty_);
}
void describe(engine::Type<EnemyDifficultyConfigurator::Entry>& type) {
  using T = EnemyDifficultyConfigurator::Entry;
  type.field("difficulty", &T::difficulty).required();
  type.field("speedAdditive", &T::speedAdditive);
  type.field("playerHealthMultiplier", &T::playerHealthMultiplier);
  type.field("enemyHealthMultiplier", &T::enemyHealthMultiplier);
}
void describe(engine::Type<EnemyDifficultyConfigurator>& type) {
  type.field("entries", &EnemyDifficultyConfigurator::entries_);
}
static engine::Registered<EnemyDamageConfig> registeredDamage;
static engine::Registered<EnemyDifficultyConfigurator> registeredDifficulty;
static engine::Registered<EnemyState> registeredState;

float EnemyDamageConfig::TotalHealth() const {
  const Level* level = LevelController::Instance()->CurrentLevel();
  // No level, a level of another type or one without a configurator leaves the health as content
  // gave it. Otherwise a total of 50 with a multiplier of 1.5 gives 75. The product is worked out
  // on each call, so it follows a change of difficulty.
  const bool isCampaign = level && (level->LevelType() == LevelType::Normal || level->LevelType() == LevelType::Boss);
  if (!isCampaign || !level->EnemyDifficultyConfigurator()) return totalHealth_;
  return totalHealth_ * level->EnemyDifficultyConfigurator()->GetEnemyHealthMultiplierWithDifficulty(
                            kvlib::GCore::get().getCampaignDifficulty());
}

const EnemyDifficultyConfigurator::Entry& EnemyDifficultyConfigurator::find(KTV::CampaignDifficulty difficulty) const {
  // Being static, it outlives the call, so a reference to it can be returned. Its defaults, 0 to
  // add and 1 to multiply by, change nothing for the caller.
  static const Entry unchanged;
  // If a difficulty is listed twice, the first entry counts.
  auto it = std::find_if(entries_.begin(), entries_.end(),
                         [&](const Entry& entry) { return entry.difficulty == difficulty; });
  return it == entries_.end() ? unchanged : *it;
}

float EnemyDifficultyConfigurator::GetSpeedAdditiveWithDifficulty(KTV::CampaignDifficulty difficulty) const {
  return find(difficulty).speedAdditive;
}
float EnemyDifficultyConfigurator::GetPlayerHealthMultiplierWithDifficulty(KTV::CampaignDifficulty difficulty) const {
  return find(difficulty).playerHealthMultiplier;
}
float EnemyDifficultyConfigurator::GetEnemyHealthMultiplierWithDifficulty(KTV::CampaignDifficulty difficulty) const {
  return find(difficulty).enemyHealthMultiplier;
}

}  // namespace KTV
