#pragma once

#include "GCore/core/LevelBinderInterface.h"
#include "GCore/core/WorldBinder.h"

namespace kvlib {

namespace Papka::Simulation {
class JobResult;
}

// Ties one configured level to its saved progress: what it needs (LevelBinder.cpp), what a run gives and what opens
// next (LevelBinderRun.cpp).
class LevelBinder : public LevelBinderInterface {
 public:
  static constexpr const char* OPT_D1_EASY = "easy";
  static constexpr const char* OPT_D1_EASY_MORE_FUN = "easy_fun";
  static constexpr const char* OPT_D1_NORMAL = "normal";
  static constexpr const char* OPT_D1_HARD = "hard";
  static constexpr const char* OPT_D1_HARDER = "harder";

  LevelBinder(WorldBinder& world, int index, LevelInterface& level, WorldBinder::Services services);
  ~LevelBinder() override;

  void setProgressRange(int startRange) override;
  int getProgressLen() override;
  bool isLocked() override;
  bool isComplete() override;
  int getStars() override;
  int getArenaGoldReward() override;
  std::shared_ptr<MissionState> getMissionState() override;
  void preStartLevel(Action<> cb) override;
  void startLevel() override;
  void endLevelPhaseOne(bool completed, int stars, int hitPercentage, int durationInSeconds, int remainingHealth,
                        int autoAimPercentage, int meters) override;
  void endLevelPhaseTwo(Action<std::shared_ptr<EndLevelResult>> cb) override;
  float getDifficultyRatio() override;
  float getEnemyPreliminaryDamageRatio() override;
  float getEnemiesCountMultiplier() override;
  std::vector<ICard*> getActiveBoosters() override;
  int getIndex() override { return index_; }
  int getTotalIndex() override;
  std::string getWorldId() override;
  WorldBinderInterface* getWorldObj() override { return &world_; }
  LevelType getLevelType() override;
  LevelBinderInterface* getUnlockerLevel() override;

  virtual int getVersion();
  virtual void setDifficultyRatio(float ratio) { difficultyRatio_ = ratio; }
  virtual void resetData();

  bool isSeen();
  void setSeen();
  bool isCampaignLevel();
  bool isBossLevel();
  bool isTryLevel();
  bool isEventLevel();  // a challenge or an arena: open once its campaign level is complete
  std::string getDataKey();
  WorldBinder& getWorld() { return world_; }
  std::string getDifficulty();
  bool isLevelInMonetizationSegment();
  int getSegment();  // the world's monetisation level when the level lies in that segment, else 0
  void initDifficulty(const std::string& diff, const std::string& gtGroup);
  float getDifficultyRatioForDifficulty(const std::string& d);
  float getPreliminaryDamageRatioForDifficulty(const std::string& d);
  float getEnemiesCountMultiplierForDifficulty(const std::string& d);
  void resetCampaignLevels(GCore& core);
  void startSimulation(int hitPercentage, float ratio);

 private:
  // What the last ended run gave; phase two presents it.
  struct Run {
    int xp = 0, gold = 0, crystals = 0, stars = 0, medals = 0, meters = 0, duration = 0;
    bool completed = false, previouslyCompleted = false, hasNewChest = false;
    bool finishedCampaign = false, hasNewCampaignDifficulty = false;
    std::optional<std::pair<Rarity, int>> prevChest;  // that already sat in the Temp slot, with its tier
    std::string difficulty;
    std::shared_ptr<Papka::Simulation::JobResult> jobResult;
  };
  void completeCampaignLevel(bool completed, int stars);
  void openNext();  // the way on, or the campaign's end
  void createLevelChest();
  void completeOtherLevel(bool completed, int crystals, int gold, const std::vector<ICardMeta>& cards, int duration,
                          int meters);
  void endLevelPhaseTwoNonCampaign(bool hasHighScore, int leaderboardRank,
                                   const Action<std::shared_ptr<EndLevelResult>>& cb);

  WorldBinder& world_;
  const int index_;
  LevelInterface& levelInt_;
  WorldBinder::Services services_;
  Run run_;
  std::optional<std::vector<ICard*>> activeBoosters_;
  float difficultyRatio_ = 1;
  float preliminaryDamageRatio_ = 0.2f;
  float enemiesCountMultiplier_ = 1;
  float simulationDifficultyRatio_ = 0;  // 0: none
  Text currentDifficulty_, lastGTGroup_;
  int lastRange_ = -1;
  bool hasRangeDataReq_ = false;
  bool startLevelCalled_ = false;
};

}  // namespace kvlib
