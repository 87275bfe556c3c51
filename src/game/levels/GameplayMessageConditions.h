#pragma once

#include "engine/core/Asset.h"
#include "engine/core/Only.h"
#include "game/enemies/EnemyAssetType.h"
#include "game/framework/Types.h"
#include "game/player/PlayerSkinType.h"

namespace KTV {

class CameraStatistics;
class SpawnedEnemiesInfo;
class SpawnedSupportsInfo;
class SupportEquipmentBase;

// Whether a message is worth showing now, or whether the player has done what it asks for.
class GameplayMessageConditionBase : public engine::Asset {
 public:
  virtual bool IsConditionMet() const = 0;
  virtual engine::Object* Subject() const { return nullptr; }  // what the message should mark while it's met
  virtual bool IsDanger() const { return false; }              // he may fall to it as long as it's met
};

class GameplayMessageConditionBoosterActive : public GameplayMessageConditionBase {
 public:
  bool IsConditionMet() const override;

 private:
  friend void describe(engine::Type<GameplayMessageConditionBoosterActive>& type);
  BoosterBase* booster_ = nullptr;
  engine::Only<BoosterController> boosterController_;
};

// He has some and took none of them along.
class GameplayMessageConditionBoostersLeftBehind : public GameplayMessageConditionBase {
 public:
  bool IsConditionMet() const override;

 private:
  friend void describe(engine::Type<GameplayMessageConditionBoostersLeftBehind>& type);
  std::vector<BoosterBase*> boosters_;
  engine::Only<BoosterController> boosterController_;
};

class GameplayMessageConditionAll : public GameplayMessageConditionBase {
 public:
  bool IsConditionMet() const override;

 private:
  friend void describe(engine::Type<GameplayMessageConditionAll>& type);
  std::vector<GameplayMessageConditionBase*> conditions_;
};

// The living enemies that the player can see.
class GameplayMessageConditionEnemiesInSight : public GameplayMessageConditionBase {
 public:
  bool IsConditionMet() const override;
  bool IsDanger() const override { return true; }
  const std::vector<EnemyAssetType>& Kinds() const { return kinds_; }

 private:
  friend void describe(engine::Type<GameplayMessageConditionEnemiesInSight>& type);
  bool IsMeant(const EnemyAsset& enemy) const;
  std::vector<EnemyAssetType> kinds_;  // none: all of them
  int count_ = 1;                      // at least
  bool strikesUnseen_ = false;         // one that attacks will do, wherever it hides
  engine::Only<SpawnedEnemiesInfo> spawnedEnemiesInfo_;
  engine::Only<CameraStatistics> cameraStatistics_;
};

// An enemy comes to where a support would hurt him.
class GameplayMessageConditionSupportNearEnemy : public GameplayMessageConditionBase {
 public:
  bool IsConditionMet() const override { return Subject(); }
  engine::Object* Subject() const override;
  const SupportEquipmentBase& Support() const { return *support_; }

 private:
  friend void describe(engine::Type<GameplayMessageConditionSupportNearEnemy>& type);
  SupportEquipmentBase* support_ = nullptr;
  float reach_ = 4;  // so far away: the player needs time to read
  engine::Only<SpawnedSupportsInfo> spawnedSupportsInfo_;
  engine::Only<SpawnedEnemiesInfo> spawnedEnemiesInfo_;
  engine::Only<CameraStatistics> cameraStatistics_;
};

// The player has set off one of this kind.
class GameplayMessageConditionSupportUsed : public GameplayMessageConditionBase {
 public:
  bool IsConditionMet() const override;

 private:
  friend void describe(engine::Type<GameplayMessageConditionSupportUsed>& type);
  SupportEquipmentBase* support_ = nullptr;
  engine::Only<SpawnedSupportsInfo> spawnedSupportsInfo_;
};

class GameplayMessageConditionPlayerSkin : public GameplayMessageConditionBase {
 public:
  bool IsConditionMet() const override;

 private:
  friend void describe(engine::Type<GameplayMessageConditionPlayerSkin>& type);
  PlayerSkinType playerSkin_ = PlayerSkinType::Brann;
  engine::Only<PlayerSkinControllerInfo> playerSkinControllerInfo_;
};

// The player's gear, or his hero's special move, is ready; or in use.
class GameplayMessageConditionGear : public GameplayMessageConditionBase {
 public:
  bool IsConditionMet() const override;

 private:
  friend void describe(engine::Type<GameplayMessageConditionGear>& type);
  bool isUltimate_ = false, isInUse_ = false;
};

}  // namespace KTV
