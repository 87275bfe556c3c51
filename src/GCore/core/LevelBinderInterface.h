#pragma once

#include "GCore/core/Types.h"

namespace kvlib {

// What the core gives to each configured world of the game layer.
class WorldBinderInterface {
 public:
  virtual ~WorldBinderInterface() = default;
  virtual bool isLocked() = 0;
  virtual bool isComplete() = 0;
  virtual std::vector<LevelBinderInterface*> getUnlockedAndUnseenLevels() = 0;
  virtual void setLevelsSeen() = 0;
};

// What the core gives to each configured level: its progress, and where a run begins and ends.
class LevelBinderInterface {
 public:
  virtual ~LevelBinderInterface() = default;
  virtual void setProgressRange(int startRange) = 0;
  virtual int getProgressLen() = 0;
  virtual bool isLocked() = 0;
  virtual bool isComplete() = 0;
  virtual int getStars() = 0;
  virtual int getArenaGoldReward() = 0;
  virtual std::shared_ptr<MissionState> getMissionState() = 0;
  virtual void preStartLevel(Action<> cb) = 0;
  virtual void startLevel() = 0;
  virtual void endLevelPhaseOne(bool completed, int stars, int hitPercentage, int durationInSeconds,
                                int remainingHealth, int autoAimPercentage, int meters) = 0;
  virtual void endLevelPhaseTwo(Action<std::shared_ptr<EndLevelResult>> cb) = 0;
  virtual float getDifficultyRatio() = 0;
  virtual float getEnemyPreliminaryDamageRatio() = 0;
  virtual float getEnemiesCountMultiplier() = 0;
  virtual std::vector<ICard*> getActiveBoosters() = 0;
  virtual int getIndex() = 0;
  virtual int getTotalIndex() = 0;
  virtual std::string getWorldId() = 0;
  virtual WorldBinderInterface* getWorldObj() = 0;
  virtual LevelType getLevelType() = 0;
  virtual LevelBinderInterface* getUnlockerLevel() = 0;  // none when nothing unlocks it
};

}  // namespace kvlib
