#pragma once

#include <memory>

#include "engine/core/Type.h"
#include "game/enemies/EnemyAssetType.h"
#include "game/framework/Types.h"
#include "game/levels/SpawnTypes.h"

namespace KTV {

// One family of enemies: which of its kinds to spawn.
class ObjectSettingsBase {
 public:
  virtual ~ObjectSettingsBase() = default;
  virtual EnemyAssetType GetEnemyAssetType() const = 0;
  EnemyController* Spawn(SpawnSide spawnSide, Level& level, Wave& wave, float timeScaleMultiplier) const;
};

// The same for the family whose kinds E names.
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
