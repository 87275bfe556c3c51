#include "tests/play/Ring.h"

#include "engine/core/Assets.h"
#include "game/enemies/EnemyAsset.h"
#include "game/enemies/EnemyController.h"
#include "game/enemies/EnemyVisualConfiguration.h"
#include "game/enemies/SpawnedEnemiesInfo.h"
#include "game/enemies/weapons/EnemyWeaponController.h"
#include "game/framework/pools/PoolManager.h"
#include "game/levels/SpawnDatabase.h"
#include "game/player/PlayerStats.h"

using namespace KTV;

// The level's own enemies go as they come.
void Ring::pass(float seconds) {
  for (float time = 0; time < seconds; time += frameTime) {
    GameRun::pass(frameTime / 2);
    const std::vector<EnemyAsset*> all = engine::Assets::only<SpawnedEnemiesInfo>()->SpawnedEnemies();
    for (EnemyAsset* enemy : all) {
      const EnemyController* controller = enemy->AttachedEnemyController();
      if (controller && controller->WaveKillListener() != this) PoolManager::Despawn(enemy->object());
    }
  }
}

Ring::Ring(float frame, Game::Options options) : GameRun(Game::Save::FirstLevel, std::move(options)) {
  frameTime = 0.05f;
  EXPECT_TRUE(until("start of the level", [] { return state() == GameState::Gameplay; }));
  pass(3);  // the first wave has come and gone, and the way is open
  frameTime = frame;
  takeDamage();
}

std::vector<EnemyAssetType> Ring::allKinds() {
  std::vector<EnemyAssetType> kinds;
  for (const auto& [name, type] : engine::Enum<EnemyAssetType>::get().values()) {
    try {
      SpawnDatabase::Instance()->GetAssetConfig(type);
      kinds.push_back(type);
    } catch (const std::exception&) {  // it is no kind of its own, or a weapon
    }
  }
  return kinds;
}

engine::Vec3 Ring::hero() { return PlayerStats::Instance()->PlayerTransform()->worldPosition(); }

EnemyController& Ring::send(EnemyAssetType kind, float distance) {
  EnemyController* enemy = SpawnDatabase::Instance()->SpawnEnemy(kind, {hero().x + distance, 0});
  if (!enemy) throw std::runtime_error(engine::Enum<EnemyAssetType>::nameOf(kind) + " can't be spawned");
  enemy->Initialize(this, EnemySpawnSource::Wave, engine::Assets::only<EnemyVisualDatabase>(),
                    WeakSpotPosition::Default);
  return *enemy;
}

EnemyWeaponController& Ring::place(EnemyAssetType weapon, engine::Vec2 fromHero) {
  return *SpawnDatabase::Instance()->SpawnEnemyWeapon(weapon, hero() + engine::Vec3(fromHero));
}

float Ring::takeDamage() {
  PlayerStats& stats = *PlayerStats::Instance();
  const float lost = PlayerStats::DefaultHealth() - stats.CurrentHealth;
  stats.CurrentHealth = PlayerStats::DefaultHealth();
  return lost;
}
