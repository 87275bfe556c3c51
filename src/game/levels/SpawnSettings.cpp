#include "game/levels/SpawnSettings.h"

#include <stdexcept>

#include "GCore/core/GCore.h"
#include "base/Rounding.h"
#include "engine/core/EnumNames.h"
#include "game/enemies/EnemyController.h"
#include "game/enemies/EnemyVisualConfiguration.h"
#include "game/enemies/health/EnemyDifficultyConfigurator.h"
#include "game/framework/LevelController.h"
#include "game/levels/Level.h"
#include "game/levels/SpawnDatabase.h"

namespace KTV {

void describe(engine::Enum<SpawnSide>& names) { engine::nameAsInCode(names); }
void describe(engine::Type<SpawnSettings>& type) {
  type.field("count", &SpawnSettings::count_);
  type.field("side", &SpawnSettings::side_);
  type.field("kind", &SpawnSettings::kind_).required();
  type.field("gap", &SpawnSettings::isGap_);
}

// Only the plain zombies grow in number with the level's difficulty.
int SpawnSettings::GetSpawnCount(Level& level) const {
  switch (kind_) {
    case EnemyAssetType::ZombieMale02:
      if (!isGap_) return count_;
      break;
    case EnemyAssetType::ZombieMale01FirstEncounter:
    case EnemyAssetType::ZombieMale01Walking:
    case EnemyAssetType::ZombieMale01CrawlFirstEncounter:
    case EnemyAssetType::ZombieMale01Crawling:
      break;
    default:
      return count_;
  }
  return base::roundEven(static_cast<float>(count_) * level.EnemiesCountMultiplier());
}

EnemyController* SpawnSettings::Spawn(Level& level, Wave& wave) const {
  if (isGap_) return nullptr;
  float speedAdditive = 0;
  switch (level.LevelType()) {
    case LevelType::Normal:
    case LevelType::Boss:
      if (level.EnemyDifficultyConfigurator()) {
        speedAdditive = level.EnemyDifficultyConfigurator()->GetSpeedAdditiveWithDifficulty(
            kvlib::GCore::get().getCampaignDifficulty());
      }
      break;
    case LevelType::Endless:
    case LevelType::Defense:
      speedAdditive = wave.TimeScaleOverrideAdditive();
      break;
    default:
      break;
  }
  EnemyVisualConfiguration* look = level.VisualDatabase()->GetEnemyVisualConfiguration(kind_);
  if (!look) throw std::runtime_error("no looks are set for " + engine::Enum<EnemyAssetType>::nameOf(kind_));
  look->SetTimeScaleOverrideAdditive(speedAdditive);
  SpawnDatabase& database = *SpawnDatabase::Instance();
  EnemyController* enemy = database.SpawnEnemy(kind_, database.GetEnemySpawnPosition(*look, side_));
  if (enemy) enemy->Initialize(&wave, EnemySpawnSource::Wave, level.VisualDatabase(), WeakSpotPosition::Default);
  return enemy;
}

}  // namespace KTV
