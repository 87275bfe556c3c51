#pragma once

#include "engine/core/Math.h"
#include "engine/core/Only.h"
#include "game/enemies/EnemyAssetType.h"
#include "game/enemies/IEnemyKillListener.h"
#include "game/levels/tutorial/InstantTutorialStep.h"
#include "game/player/PlayerSkinType.h"

namespace KTV {

struct TutorialBoostersInfo;
class SpawnedSupportsInfo;

// What the player goes through the tutorial with.
class TutorialEquipPlayerStep : public InstantTutorialStep {
 public:
  void Initialize(TutorialController& controller) override;

 private:
  friend void describe(engine::Type<TutorialEquipPlayerStep>& type);
  void act() override;
  void equip() const;
  WeaponBase* weapon_ = nullptr;
  GearBase* gear_ = nullptr;
  std::vector<BoosterBase*> boosters_;
  bool equipOnInit_ = false, equipOnStart_ = true;
  engine::Only<BoosterController> boosterController_;
};

class TutorialSetPlayerSkinStep : public InstantTutorialStep {
 public:
  void Initialize(TutorialController& controller) override;  // all that it does

 private:
  friend void describe(engine::Type<TutorialSetPlayerSkinStep>& type);
  void act() override {}
  PlayerSkinType playerSkin_ = PlayerSkinType::Brann;
  engine::Only<PlayerSkinControllerInfo> playerSkinControllerInfo_;
};

// An enemy, or a trap of the enemies, and where it appears.
struct TutorialSpawnInfo {
  engine::Object* Spawn(IEnemyKillListener* killListener) const;  // may be none
  void CreatePool(PoolsCreator& poolsCreator, std::function<void()> done) const;

  engine::Vec2 spawnPosition;
  KTV::EnemyAssetType enemyAssetType = KTV::EnemyAssetType::NONE;
  engine::Only<EnemyVisualDatabase> visualDatabase;
};
void describe(engine::Type<TutorialSpawnInfo>& type);

// Brings an enemy, unless the last one of this step still lives.
class TutorialSpawnEnemyStep : public InstantTutorialStep, public IEnemyKillListener {
 public:
  void CreatePools(PoolsCreator& poolsCreator, Action done) override;
  void Initialize(TutorialController& controller) override;
  void OnEnemyKilled(EnemyAsset& enemy, EnemySpawnSource enemySpawnSource) override;
  void OnAdditionalEnemiesSpawned(int additionalCount) override {}

 private:
  friend void describe(engine::Type<TutorialSpawnEnemyStep>& type);
  void act() override;
  bool spawnOnInitializeAsWell_ = false;
  TutorialSpawnInfo tutorialSpawnInfo_;
  engine::LifeRef<engine::Object> spawnedEnemy_;
};

// Waits until nothing is left to shoot at. Meanwhile aiming, or tapping for automatic aim, may be locked: the player
// learns the other.
class TutorialClearingObjective : public TutorialStepBase {
 public:
  void StartStep() override;
  void UpdateStep() override;
  void CompleteStep() override;
  void AbandonStep() override;

 protected:
  friend void describe(engine::Type<TutorialClearingObjective>& type);
  virtual bool isCleared() const = 0;

 private:
  void unlock();
  bool enableAimInput_ = false, enableGearInput_ = false;
  engine::Only<TutorialTouchInputBlocker> blocker_;
  bool isAimLocked_ = false, isAutoAimLocked_ = false;
};
void describe(engine::Type<TutorialClearingObjective>& type);

class TutorialKillAllEnemiesObjective : public TutorialClearingObjective {
 private:
  friend void describe(engine::Type<TutorialKillAllEnemiesObjective>& type);
  bool isCleared() const override;
  engine::Only<SpawnedEnemiesInfo> spawnedEnemiesInfo_;
};

class TutorialTriggerAllSupportsObjective : public TutorialClearingObjective {
 private:
  friend void describe(engine::Type<TutorialTriggerAllSupportsObjective>& type);
  bool isCleared() const override;
  engine::Only<SpawnedSupportsInfo> spawnedSupportsInfo_;
};

// Marks the nearest thing that waits for a shot.
class TutorialShowUICrosshairForSupportStep : public InstantTutorialStep {
 private:
  friend void describe(engine::Type<TutorialShowUICrosshairForSupportStep>& type);
  void act() override;
  engine::Vec3 followOffset_;
  engine::Only<SpawnedSupportsInfo> spawnedSupportsInfo_;
};

class TutorialHideUICrosshairStep : public InstantTutorialStep {
 private:
  void act() override;
};

}  // namespace KTV
