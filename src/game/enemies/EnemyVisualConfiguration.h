#pragma once

#include <deque>
#include <map>
#include <set>

#include "engine/core/Asset.h"
#include "engine/core/Math.h"
#include "engine/core/Only.h"
#include "game/enemies/EnemyAssetType.h"
#include "game/framework/Types.h"

namespace KTV {

// Makes enemies of one kind look and move a little differently, and each new one stand behind those before it.
class EnemyVisualConfiguration : public engine::Asset {
 public:
  static constexpr float VARIATION_TIME_SCALE = 0.15f;
  static constexpr float VARIATION_SIZE_SCALE = 0.03f;
  static constexpr float VARIATION_SPAWN_DISTANCE = 0.2f;
  static constexpr float VARIATION_SPAWN_DISTANCE_PICKUP_TRUCK = 30;

  float TimeScale() const;
  float SizeScale() const;
  float SpawnDistance() const;
  float TimeScaleOverrideAdditive() const { return timeScaleAdditive_; }
  void SetTimeScaleOverrideAdditive(float additive) { timeScaleAdditive_ = additive; }  // before each spawn

  const std::string& GetSkin();
  int GetNextSkinIdx();  // none of the last ones
  int GetNextPath();     // an order of drawing, to be given back
  void ReleasePath(int path);
  engine::Color CalculateShade(int pathId, float shadeStep, float minShadeMultiplier, float maxShadeMultiplier) const;

  void onEnable() override;
  void onDisable() override;

 private:
  friend void describe(engine::Type<EnemyVisualConfiguration>& type);
  void OnGameInitialization();

  engine::Only<PlayerSkinControllerInfo> playerSkinControllerInfo_;
  std::vector<std::string> skins_;
  int minimumDiversity_ = 1;
  bool useUniqueSkinForLevel_ = false;  // a level's first one looks the same in every play
  int sortingPathFrom_ = 100;
  int sortingPathStep_ = 5;
  bool useTimeVariation_ = false;
  float timeScale_ = 1;
  bool useSizeVariation_ = false;
  float sizeScale_ = 1;
  bool useSpawnDistanceVariation_ = false;
  float spawnDistance_ = 10;

  std::map<const Level*, int> skinIdxByLevel_;
  std::set<const Level*> ignoreSkinLevels_;
  std::deque<int> usedSkins_;
  int currentPath_ = -1;
  std::deque<int> freePaths_;
  float timeScaleAdditive_ = 0;
};

// The looks of the enemies in a level: the usual ones of their kind, but for those that it names.
class EnemyVisualDatabase : public engine::Asset {
 public:
  EnemyVisualConfiguration* GetEnemyVisualConfiguration(EnemyAssetType type) const;  // may be none
  float ShadeStep() const { return shadeStep_; }
  float MaxShadeMultiplier() const { return maxShadeMultiplier_; }
  float MinShadeMultiplier() const { return minShadeMultiplier_; }

 private:
  friend void describe(engine::Type<EnemyVisualDatabase>& type);
  float shadeStep_ = 0.1f;
  float maxShadeMultiplier_ = 1;
  float minShadeMultiplier_ = 0.4f;
  EnemyVisualDatabase* fallbackDatabase_ = nullptr;  // for kinds that this one lacks
  std::map<EnemyAssetType, EnemyVisualConfiguration*> spawnConfigurations_;
};

}  // namespace KTV
