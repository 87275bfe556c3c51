#pragma once

#include "GCore/core/LevelBinderInterface.h"

namespace kvlib {

// Ties one configured world to its saved progress.
class WorldBinder : public WorldBinderInterface {
 public:
  // What binders need of the core.
  struct Services {
    GCore& core;
    WorldData& worldData;
    InventoryInternal& inventory;
    Tallyforge& tallyforge;
    PuppetMaster& puppetMaster;
    SlotsMaster& slots;
    SimulationHandler* simHandler;  // none outside simulation mode
  };
  WorldBinder(WorldBinder* previousCampaignWorld, int index, WorldInterface& world, Services services);
  ~WorldBinder() override;

  bool isLocked() override;
  bool isComplete() override;
  std::vector<LevelBinderInterface*> getUnlockedAndUnseenLevels() override;
  void setLevelsSeen() override;

  bool isSeen();
  void setSeen();
  bool isCampaignWorld();
  std::string getId();
  std::string getDataKey() { return getId(); }
  int getIndex() const { return index_; }  // among the campaign's worlds; 0 for every other world
  const std::vector<std::unique_ptr<LevelBinder>>& getLevels() const { return levels_; }
  LevelBinder* getNewestLevel() const { return newestLevel_; }
  int getPrevWorldsLevelsCount() const { return prevWorldLevelsCount_; }
  WorldBinder* getPrevWorld() const { return previousWorld_; }
  int getMonetizationLevel() const;
  LevelBinder* getNextLevel(LevelBinder& level);
  WorldBinder* getNextWorld();
  void unlock();
  void complete();
  void startSimulation(LevelBinder& level, int hitPercentage);

 private:
  int index_;
  WorldInterface& worldInt_;
  Services services_;
  std::vector<std::unique_ptr<LevelBinder>> levels_;
  int prevWorldLevelsCount_ = 0;
  WorldBinder* previousWorld_ = nullptr;
  LevelBinder* newestLevel_ = nullptr;
};

}  // namespace kvlib
