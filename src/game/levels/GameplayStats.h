#pragma once

#include <deque>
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
  static constexpr float CLEAN_UP_SHOTS_AFTER_TIME = 30;
  int TargetAccuracy = 100;

  void AddNewShot(const std::string& weaponId);
  void AddNewHit(const std::string& weaponId, double shotTime);  // several hits of one shot count once
  int GetAccuracy(const std::string& weaponId) const;            // percent
  void OnGameInitialization() override;
  void OnUpdate() override;

 private:
  CountByIds shotsCountByWeaponIds_, hitsCountByWeaponIds_;
  std::deque<double> shotTimes_;  // of hits, oldest first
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

// What the enemies died of: the ids of weapon and gear cards.
class GameplayKillStats : public GameplayStatsBase {
 public:
  void AddNewKill(const std::string& weaponId);
  int GetKillCount(const std::string& weaponId) const;
  int GetAllKillsCount() const;
  void OnGameInitialization() override { killsCountByWeaponIds_.clear(); }
  void OnUpdate() override {}

 private:
  CountByIds killsCountByWeaponIds_;
};

// How far the player walked. Tells the game core of each stretch of an endless level.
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

// Tells the game core how long a defense level has been held.
class GameplayDefenseDurationStats : public GameplayStatsBase {
 public:
  void OnGameInitialization() override {}
  void OnGameStarted() override;
  void OnUpdate() override;

 private:
  int nextCheckpointTime_ = 0, checkpointDuration_ = 0;  // seconds
};

}  // namespace KTV
