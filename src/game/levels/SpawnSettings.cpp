#include "game/levels/SpawnSettings.h"

#include <map>
#include <stdexcept>

#include "GCore/core/GCore.h"
#include "base/Rounding.h"
#include "engine/core/Format.h"
#include "game/enemies/EnemyController.h"
#include "game/enemies/EnemyVisualConfiguration.h"
#include "game/enemies/health/EnemyDifficultyConfigurator.h"
#include "game/framework/LevelController.h"
#include "game/levels/Level.h"
#include "game/levels/SpawnDatabase.h"

namespace KTV {

namespace {

[[noreturn]] void failUnknown(SpawnType type) {
  throw std::invalid_argument(engine::format("Unknown {0}: {1}", "SpawnType", static_cast<int>(type)));
}

}  // namespace

template <class E>
EnemyAssetType FamilySettings<E>::GetEnemyAssetType(E type) {
  static const std::map<E, EnemyAssetType> assets = [] {
    std::map<E, EnemyAssetType> result;
    for (const auto& [name, asset] : engine::Enum<EnemyAssetType>::get().values()) {
      for (const auto& [sameName, each] : engine::Enum<E>::get().values()) {
        if (sameName == name) result[each] = asset;
      }
    }
    return result;
  }();
  auto it = assets.find(type);
  return it == assets.end() ? EnemyAssetType::NONE : it->second;
}
template class FamilySettings<TinyType>;
template class FamilySettings<ZombieType>;
template class FamilySettings<SpecialZombieType>;
template class FamilySettings<BossType>;

EnemyController* ObjectSettingsBase::Spawn(SpawnSide spawnSide, Level& level, Wave& wave,
                                           float timeScaleMultiplier) const {
  const EnemyAssetType type = GetEnemyAssetType();
  EnemyVisualConfiguration* look = level.VisualDatabase()->GetEnemyVisualConfiguration(type);
  if (!look) throw std::runtime_error("no looks are set for " + engine::Enum<EnemyAssetType>::nameOf(type));
  look->SetTimeScaleOverrideAdditive(timeScaleMultiplier);
  SpawnDatabase& database = *SpawnDatabase::Instance();
  EnemyController* enemy = database.SpawnEnemy(type, database.GetEnemySpawnPosition(*look, spawnSide));
  if (enemy) enemy->Initialize(&wave, EnemySpawnSource::Wave, level.VisualDatabase(), WeakSpotPosition::Default);
  return enemy;
}

const ObjectSettingsBase& SpawnSettings::settings() const {
  switch (spawnType_) {
    case KTV::SpawnType::Tiny:
      return tinySettings_;
    case KTV::SpawnType::Zombie:
      return zombieSettings_;
    case KTV::SpawnType::SpecialZombie:
      return specialZombieSettings_;
    case KTV::SpawnType::Boss:
      return bossSettings_;
    case KTV::SpawnType::Empty:
      break;
  }
  failUnknown(spawnType_);
}

EnemyAssetType SpawnSettings::GetEnemyAssetType() const {
  return spawnType_ == KTV::SpawnType::Empty ? EnemyAssetType::NONE : settings().GetEnemyAssetType();
}

// Only the plain zombies grow in number with the level's difficulty.
int SpawnSettings::GetSpawnCount(Level& level) const {
  const bool isZombie = spawnType_ == KTV::SpawnType::Zombie;
  if (!isZombie && spawnType_ != KTV::SpawnType::Empty) return spawnCount_;
  switch (zombieSettings_.GetEnemyAssetType()) {
    case EnemyAssetType::ZombieFemaleThrow01:
    case EnemyAssetType::ZombieFemaleWeapon01:
    case EnemyAssetType::ZombieMaleWeapon01:
      return spawnCount_;
    case EnemyAssetType::ZombieMale02:
      if (isZombie) return spawnCount_;
      break;
    default:
      break;
  }
  return base::roundEven(static_cast<float>(spawnCount_) * level.EnemiesCountMultiplier());
}

EnemyController* SpawnSettings::Spawn(Level& level, Wave& wave) const {
  if (spawnType_ == KTV::SpawnType::Empty) return nullptr;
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
  return settings().Spawn(spawnSide_, level, wave, speedAdditive);
}

int SpawnSettings::AdditionalTypeIndex() const {
  switch (spawnType_) {
    case KTV::SpawnType::Tiny:
      return static_cast<int>(tinySettings_.Type());
    case KTV::SpawnType::Zombie:
      return static_cast<int>(zombieSettings_.Type());
    case KTV::SpawnType::SpecialZombie:
      return static_cast<int>(specialZombieSettings_.Type());
    case KTV::SpawnType::Boss:
      return static_cast<int>(bossSettings_.Type());
    case KTV::SpawnType::Empty:
      return -1;
  }
  failUnknown(spawnType_);
}

}  // namespace KTV

void engine::ContentValue<KTV::SpawnSettings>::read(KTV::SpawnSettings& out, const Content& in, Linker& linker) {
  const auto kind = [&](KTV::SpawnType type, const Content& value, auto& settings) {
    using E = decltype(settings.Type());
    E which{};
    ContentValue<E>::read(which, value, linker);
    out.spawnType_ = type;
    settings = std::decay_t<decltype(settings)>(which);
  };
  int kinds = 0;
  for (const auto& entry : in.fields()) {
    const Content value = in.of(entry);
    if (entry.key == "count") {
      ContentValue<int>::read(out.spawnCount_, value, linker);
    } else if (entry.key == "side") {
      ContentValue<KTV::SpawnSide>::read(out.spawnSide_, value, linker);
    } else {
      ++kinds;
      if (entry.key == "Tiny") {
        kind(KTV::SpawnType::Tiny, value, out.tinySettings_);
      } else if (entry.key == "Zombie") {
        kind(KTV::SpawnType::Zombie, value, out.zombieSettings_);
      } else if (entry.key == "Empty") {
        kind(KTV::SpawnType::Empty, value, out.zombieSettings_);
      } else if (entry.key == "SpecialZombie") {
        kind(KTV::SpawnType::SpecialZombie, value, out.specialZombieSettings_);
      } else if (entry.key == "Boss") {
        kind(KTV::SpawnType::Boss, value, out.bossSettings_);
      } else {
        value.failUnknown("an entry of a wave has no '" + entry.key + "'", entry.key,
                          {"count", "side", "Tiny", "Zombie", "SpecialZombie", "Boss", "Empty"});
      }
    }
  }
  if (kinds != 1) in.fail("an entry of a wave names one kind of enemy");
}
