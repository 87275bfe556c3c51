#pragma once

#include <map>

#include "engine/core/Asset.h"
#include "game/framework/Types.h"

namespace KTV {

// Something that is counted while a level is played.
class GameplayStatsBase : public engine::Asset {
 public:
  using CountByIds = std::map<std::string, int>;
  virtual void OnGameInitialization() = 0;
  virtual void OnGameStarted() {}
  virtual void OnUpdate() = 0;  // each frame of play
  virtual void IncrementCount(CountByIds& countByIds, const std::string& id);
};

// Shots and hits of each weapon.
class GameplayAccuracyStats : public GameplayStatsBase {
 public:
  void AddNewShot(const std::string& weaponId);
  void AddNewHit(const std::string& weaponId, double shotTime);  // several hits of one shot count once
  int GetAccuracy(const std::string& weaponId) const;            // percent
  void OnGameInitialization() override;
  void OnUpdate() override;

 private:
  CountByIds shotsCountByWeaponIds_, hitsCountByWeaponIds_;
  std::vector<double> shotTimes_;  // oldest first
};

// How long the player aimed by hand and automatically.
class GameplayAimInputStats : public GameplayStatsBase {
 public:
  int GetAutoAimPercentage() const;
  void OnGameInitialization() override;
  void OnUpdate() override;

 private:
  float totalAimInputDuration_ = 0, totalAutoAimInputDuration_ = 0;
};

// How far the player walked in an endless level.
class GameplayEndlessWalkDistanceStats : public GameplayStatsBase {
 public:
  static constexpr float startWalkDistance = 3;
  float GameStartPositionX() const;
  float WalkRightDistance() const;
  void OnGameInitialization() override {}
  void OnGameStarted() override;
  void OnUpdate() override;

 private:
  float gameStartPositionX_ = 0;
  int nextCheckpointDistanceX_ = 0, checkpointSizeX_ = 0;
};

}  // namespace KTV
