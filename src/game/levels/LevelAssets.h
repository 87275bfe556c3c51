#pragma once

#include "GCore/core/Types.h"
#include "engine/core/Asset.h"
#include "engine/core/Only.h"
#include "game/framework/Types.h"
#include "game/levels/Wave.h"

namespace KTV {

// Waves that the endless and the defense levels draw as a whole.
class WavesCollection : public engine::Asset {
 public:
  const std::vector<Wave>& Waves() const { return waves_; }

 private:
  friend void describe(engine::Type<WavesCollection>& type);
  std::vector<Wave> waves_;
};

// The gold that each arena level gives.
class ArenaRewardsInfo : public engine::Asset {
 public:
  int GetArenaGoldReward(int arenaIndex) const;

 private:
  friend void describe(engine::Type<ArenaRewardsInfo>& type);
  std::vector<int> arenaGoldReward_;
};

// Which level lets the player try which trooper.
class TryLevelToCardLinker : public engine::Asset {
 public:
  Level* GetTryTrooperLevel(const std::string& trooperId) const;  // may be none
  PlayerSkin* GetTrooperId(Level& level) const;
  Level* GetTryLevel(const std::string& cardId) const { return nullptr; }
  kvlib::ICard* GetCard(Level& level) const { return nullptr; }

 private:
  friend void describe(engine::Type<TryLevelToCardLinker>& type);
  Level* tryTrooper03Level_ = nullptr;
  Level* tryTrooper05Level_ = nullptr;
  Level* tryTrooper07Level_ = nullptr;
  engine::Only<PlayerSkinControllerInfo> playerSkinControllerInfo_;
};

// For whoever designs levels: where a test run should begin.
class LevelTesterSettings : public engine::Asset {
 public:
  int StartWaveIndex = 0;

 private:
  friend void describe(engine::Type<LevelTesterSettings>& type);
};

}  // namespace KTV
