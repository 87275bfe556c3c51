#pragma once

#include "GCore/core/Types.h"

namespace kvlib {

// A configured level, as the game layer supplies it.
class LevelInterface {
 public:
  virtual ~LevelInterface() = default;
  virtual void setBinder(LevelBinderInterface* binder) = 0;
  virtual int getVersion() = 0;
  virtual bool isBoosterlessLevel() = 0;
  virtual LevelType getLevelType() = 0;
  // The binder of the campaign level whose completion unlocks this one, or none.
  virtual LevelBinderInterface* getCampaignUnlockerLevel() = 0;
  virtual int getGoldReward() = 0;
  virtual int getCrystalsReward() = 0;
  virtual std::vector<ICardMeta> getCardsReward() = 0;  // empty: none
};

// A configured world, as the game layer supplies it.
class WorldInterface {
 public:
  virtual ~WorldInterface() = default;
  virtual std::string getId() = 0;
  virtual std::vector<LevelInterface*> getLevels() = 0;
  virtual void setBinder(WorldBinderInterface* binder) = 0;
  virtual void startSimulation(int levelIndex, int hitPercentage) = 0;
};

}  // namespace kvlib
