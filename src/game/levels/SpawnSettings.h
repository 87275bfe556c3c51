#pragma once

#include <memory>

#include "engine/core/Type.h"
#include "game/enemies/EnemyAssetType.h"
#include "game/framework/Types.h"

namespace KTV {

enum class SpawnType { Tiny = 0, Zombie = 1, SpecialZombie = 2, Boss = 3, Empty = 4 };
enum class SpawnSide { Random = 0, Cycle = 1, Right = 2, Left = 3, Long = 4, Short = 5, Same = 6 };

enum class TinyType {
  Flying01FirstEncounter = 90, Flying01 = 100, Flying02 = 200, Flying03 = 300, Flying03Follow01 = 320,
  Flying03Follow02 = 330, Flying03Follow03 = 340, Scorpio01 = 350, Snake01Ground = 400, Snake01Ceiling = 440,
  Spider01FirstEncounter = 490, Spider01Walking = 500, Spider01Jumping = 600, Spider01Ceiling = 700, Spider02 = 800,
  Woodlouse01 = 900, Woodlouse01FallFromSky = 950, Worm01Ground = 1000, Worm01Ceiling = 1100,
};
enum class ZombieType {
  ZombieFemaleThrow01 = 100, ZombieFemaleWeapon01 = 200, ZombieMale01FirstEncounter = 290, ZombieMale01Walking = 300,
  ZombieMale01CrawlingFirstEncounter = 390, ZombieMale01Crawling = 400, ZombieMale02 = 500, ZombieMaleWeapon01 = 600,
};
enum class SpecialZombieType {
  ZombieSpecialFast01 = 100, ZombieSpecialFast02 = 200, ZombieSpecialFat01 = 300,
  ZombieSpecialFat01FirstBackground = 325, ZombieSpecialFat01FirstEncounter = 350, ZombieSpecialFat02 = 360,
  ZombieSpecialFat02FirstBackground = 370, ZombieSpecialFat02FirstEncounter = 380, ZombieSpecialKaboom01 = 400,
  ZombieSpecialTall01 = 600, ZombieSpecialTall02 = 700, ZombieSpecialTall03 = 800,
};
enum class BossType {
  BossFlying01 = 100, BossFlying01FirstEncounter = 150, BossFlying01SecondEncounter = 175,
  BossFlying01ThirdEncounter = 185, BossScorpio01 = 200, BossScorpio03 = 400, BossScorpio04 = 500, BossSnake01 = 600,
  BossSpider01 = 700, DEPRECATED_BossSpider01TutorialEncounter = 750, BossSpider01FirstEncounter = 800,
  BossSpider01SecondEncounter = 900, ZombieSpecialMega01 = 1000, BossWitch01_Easy = 1100, BossWitch01_Medium = 1200,
  BossWitch01_Hard = 1300, BossWitch01_Hard_Campaign = 1400,
};

// One family of enemies: which of its kinds to spawn.
class ObjectSettingsBase {
 public:
  virtual ~ObjectSettingsBase() = default;
  virtual EnemyAssetType GetEnemyAssetType() const = 0;
  EnemyController* Spawn(SpawnSide spawnSide, Level& level, Wave& wave, float timeScaleMultiplier) const;
};

template <class E>
class FamilySettings : public ObjectSettingsBase {
 public:
  FamilySettings() = default;
  explicit FamilySettings(E type) : type_(type) {}
  E Type() const { return type_; }
  static EnemyAssetType GetEnemyAssetType(E type);  // NONE for an unknown one
  EnemyAssetType GetEnemyAssetType() const override { return GetEnemyAssetType(type_); }

 private:
  E type_{};
};
using TinySettings = FamilySettings<TinyType>;
using ZombieSettings = FamilySettings<ZombieType>;
using SpecialZombieSettings = FamilySettings<SpecialZombieType>;
using BossSettings = FamilySettings<BossType>;

// An entry of a wave: what to spawn, how often and on which side of the player. In content:
//   { count: 4, side: 'Right', Zombie: 'ZombieMale01Walking' }   or   { count: 2, Empty: 'ZombieMale01Walking' }
class SpawnSettings {
 public:
  EnemyAssetType GetEnemyAssetType() const;
  int GetSpawnCount(Level& level) const;
  EnemyController* Spawn(Level& level, Wave& wave) const;  // may be none
  int AdditionalTypeIndex() const;

  KTV::SpawnType SpawnType() const { return spawnType_; }
  void SetSpawnType(KTV::SpawnType type) { spawnType_ = type; }
  KTV::SpawnSide SpawnSide() const { return spawnSide_; }
  int EDITOR_SpawnCount() const { return spawnCount_; }
  const KTV::TinySettings& TinySettings() const { return tinySettings_; }
  const KTV::ZombieSettings& ZombieSettings() const { return zombieSettings_; }
  const KTV::SpecialZombieSettings& SpecialZombieSettings() const { return specialZombieSettings_; }
  const KTV::BossSettings& BossSettings() const { return bossSettings_; }
  void SetTinySettings(KTV::TinySettings settings) { tinySettings_ = settings; }
  void SetZombieSettings(KTV::ZombieSettings settings) { zombieSettings_ = settings; }
  void SetSpecialZombieSettings(KTV::SpecialZombieSettings settings) { specialZombieSettings_ = settings; }
  void SetBossSettings(KTV::BossSettings settings) { bossSettings_ = settings; }

 private:
  friend struct engine::ContentValue<SpawnSettings>;
  const ObjectSettingsBase& settings() const;  // of its kind; fails for Empty
  int spawnCount_ = 0;
  KTV::SpawnSide spawnSide_ = KTV::SpawnSide::Random;
  KTV::SpawnType spawnType_ = KTV::SpawnType::Tiny;
  KTV::TinySettings tinySettings_;
  KTV::ZombieSettings zombieSettings_;
  KTV::SpecialZombieSettings specialZombieSettings_;
  KTV::BossSettings bossSettings_;
};

}  // namespace KTV

template <>
struct engine::ContentValue<KTV::SpawnSettings> : engine::detail::PlainValue<KTV::SpawnSettings> {
  static void read(KTV::SpawnSettings& out, const Content& in, Linker& linker);
};
