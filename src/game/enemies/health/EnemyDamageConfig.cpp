/*
 * Turns the shares of health written in content into points. A part's health is a fraction of the
 * enemy's total and its tear health a fraction of its own health, so both follow the total, which
 * campaign levels scale by difficulty. The parts reach that total through a back pointer that
 * onLinked sets, so a part with a positive share can't be asked for its points before then.
 */
#include "game/enemies/health/EnemyDamageConfig.h"

#include <set>

#include "GCore/core/GCore.h"
#include "engine/core/Type.h"
#include "game/enemies/health/EnemyDifficultyConfigurator.h"
#include "game/framework/LevelController.h"
#include "game/levels/Level.h"

namespace KTV {

void describe(engine::Type<BodyPartHealth>& type) {
  type.field("type", &BodyPartHealth::type).required();
  type.field("healthPercentage", &BodyPartHealth::healthPercentage).required();
  type.field("tearHealthPercentage", &BodyPartHealth::tearHealthPercentage);
  type.field("applyOverkillDamage", &BodyPartHealth::applyOverkillDamage);
  type.field("isArmored", &BodyPartHealth::isArmored);
}
void describe(engine::Type<EnemyDamageConfig>& type) {
  type.field("bodyHealth", &EnemyDamageConfig::bodyHealth_);
  type.field("totalHealth", &EnemyDamageConfig::totalHealth_);
  type.field("difficultyMultiplier", &EnemyDamageConfig::difficultyMultiplier_);
  type.field("bodyPartCombinations", &EnemyDamageConfig::bodyPartCombinations_);
}
static engine::Registered<EnemyDamageConfig> registered;

float BodyPartHealth::Health() const {
  // A share of 0 or less is handed on unchanged, and its sign tells EnemyDamageControl that the
  // part can't be destroyed.
  return healthPercentage > 0 ? healthPercentage * damageConfig->TotalHealth() : healthPercentage;
}

float BodyPartHealth::TearHealth() const {
  // With a total of 200, a share of 0.5 and a tear share of 0.4, the part has 100 points and tears
  // after 40.
  return tearHealthPercentage > 0 ? tearHealthPercentage * Health() : tearHealthPercentage;
}

void EnemyDamageConfig::onLinked() {
  for (BodyPartHealth& part : bodyHealth_) part.damageConfig = this;
}

std::string EnemyDamageConfig::fault() const {
  if (bodyHealth_.empty() || bodyHealth_[0].type != InteractableType::EnemyCore) {
    return "'bodyHealth' must begin with the EnemyCore";
  }
  std::set<InteractableType> known;
  for (const BodyPartHealth& part : bodyHealth_) {
    // The second member of what insert returns is false for a type already present.
    // EnemyDamageControl keeps one entry per type, so a second one would overwrite the first.
    if (!known.insert(part.type).second) {
      return "'" + engine::Enum<InteractableType>::nameOf(part.type) + "' stands twice in 'bodyHealth'";
    }
  }
  return {};
}

float EnemyDamageConfig::TotalHealth() const {
  const Level* level = LevelController::Instance()->CurrentLevel();
  const bool isCampaign = level && (level->LevelType() == LevelType::Normal || level->LevelType() == LevelType::Boss);
  // Without a level, outside the campaign or without a configurator the total stays as content
  // gives it.
  if (!isCampaign || !level->EnemyDifficultyConfigurator()) return totalHealth_;
  return totalHealth_ * level->EnemyDifficultyConfigurator()->GetEnemyHealthMultiplierWithDifficulty(
                            kvlib::GCore::get().getCampaignDifficulty());
}

}  // namespace KTV
