#pragma once

#include "game/enemies/EnemyAssetType.h"
#include "game/enemies/IEnemyKillListener.h"
#include "tests/play/GameRun.h"

// The hero in the first level, alone with the enemies that the test sends: he neither moves nor shoots.
class Ring : public GameRun, public KTV::IEnemyKillListener, public base::Referable {
 public:
  explicit Ring(float frame = 1.0f / 60, Game::Options options = {});

  void pass(float seconds);
  // At that distance to his right, or with a negative one to his left.
  KTV::EnemyController& send(KTV::EnemyAssetType kind, float distance);
  KTV::EnemyWeaponController& place(KTV::EnemyAssetType weapon, engine::Vec2 fromHero);
  // Heals him and gives what he has lost since the last time.
  float takeDamage();
  static engine::Vec3 hero();
  static std::vector<KTV::EnemyAssetType> allKinds();  // of enemies, without their weapons

  void OnEnemyKilled(KTV::EnemyAsset&, KTV::EnemySpawnSource) override { ++killed; }
  void OnAdditionalEnemiesSpawned(int count) override { killed -= count; }
  int killed = 0;  // without those whom others have brought along
};
