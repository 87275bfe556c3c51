#include "GCore/core/EndLevelResult.h"
#include "GCore/core/FBManager.h"
#include "GCore/core/GCore.h"
#include "GCore/core/ICardMeta.h"
#include "GCore/core/InventoryInternal.h"
#include "GCore/core/LevelBinder.h"
#include "GCore/core/MissionState.h"
#include "GCore/core/SimulationHandler.h"
#include "GCore/core/SimulationJob.h"
#include "GCore/core/Stats.h"
#include "GCore/core/Tallyforge.h"
#include "GCore/core/WorldData.h"
#include "GCore/core/WorldInterface.h"
#include "GCore/economy/Chest.h"
#include "GCore/economy/Cifri.h"
#include "GCore/economy/PuppetMaster.h"
#include "GCore/economy/SlotsMasterInternal.h"
#include "GCore/economy/Troopers.h"
#include "base/Log.h"
#include "base/Rounding.h"
#include "engine/core/Format.h"

namespace kvlib {

namespace {

constexpr int SELF_OPENING_WORLD = 8;  // playing its first level also unlocks this campaign world itself
constexpr int CHEST_LESSON = 200;      // the tutorial step

int xpFactorOf(CampaignDifficulty difficulty) {
  if (difficulty == CampaignDifficulty::Insane) return 4;
  return difficulty == CampaignDifficulty::Hard ? 2 : 1;
}

}  // namespace

// --- phase one: records the run and grants its rewards ---

void LevelBinder::endLevelPhaseOne(bool completed, int stars, int hitPercentage, int durationInSeconds,
                                   int remainingHealth, int autoAimPercentage, int meters) {
  GCore& core = services_.core;
  hasRangeDataReq_ = false;
  startLevelCalled_ = false;
  services_.worldData.checkLevelStartedOK(world_, *this);
  services_.worldData.setLevelStarted(nullptr, nullptr);
  run_ = {.completed = completed, .difficulty = getDifficulty()};

  services_.tallyforge.sendFIEvent("level_end",
                                   Json::object({{"level_name", getDataKey()}, {"success", completed ? 1 : 0}}));
  core.getStats().incrWL(completed, *this);
  if (!completed) stars = 0;
  const Json details = Json::object({{"h", hitPercentage},
                                     {"t", durationInSeconds},
                                     {"e", remainingHealth},
                                     {"a", autoAimPercentage},
                                     {"c", core.getFirstSessCurrentTime()},
                                     {"d", run_.difficulty},
                                     {"g", lastGTGroup_.value_or("")},
                                     {"s", core.getTroopers().getCurrentTrooper()},
                                     {"f", core.getFBManager().getFriendsCount()},
                                     {"x", static_cast<int>(core.getCampaignDifficulty())}});
  services_.tallyforge.addEvent(ProgressEventType::EndLevel, index_, stars, base::writeJson(details), getWorldId());

  if (isCampaignLevel()) {
    completeCampaignLevel(completed, stars);
    if (services_.simHandler) {
      run_.jobResult = std::make_shared<Papka::Simulation::JobResult>(
          completed, stars, hitPercentage, durationInSeconds, remainingHealth, autoAimPercentage);
      base::Log::info(engine::format("Completed: {0}{1}, accuracy: {2}, playtime: {3}, health: {4}, autoAimPer: {5}",
                                     completed ? "True" : "False", completed ? ", stars: " + std::to_string(stars) : "",
                                     hitPercentage, durationInSeconds, remainingHealth, autoAimPercentage));
    }
  } else {
    completeOtherLevel(completed, levelInt_.getCrystalsReward(), levelInt_.getGoldReward(), levelInt_.getCardsReward(),
                       durationInSeconds, meters);
  }
  services_.worldData.commit();
  resetData();
}

void LevelBinder::completeCampaignLevel(bool completed, int stars) {
  GCore& core = services_.core;
  InventoryInternal& inventory = services_.inventory;
  const CampaignDifficulty difficulty = core.getCampaignDifficulty();

  core.setLastPlayedLevel(*this, completed, run_.difficulty, getActiveBoosters());
  run_.previouslyCompleted = isComplete();
  run_.stars = stars;
  run_.xp =
      Cifri::levelGetXPForLevel(*this, !run_.previouslyCompleted, completed, isBossLevel()) * xpFactorOf(difficulty);

  if (completed || run_.previouslyCompleted) openNext();
  if (completed) {
    if (!run_.previouslyCompleted) {
      services_.worldData.complete(getDataKey());
      if (!world_.getNextLevel(*this)) world_.complete();
    }
    const int before = getStars();
    if (before < stars) {
      services_.worldData.setStars(getDataKey(), stars);
      inventory.increaseStars(stars - before);
    }
    createLevelChest();
  } else {
    run_.gold = services_.puppetMaster.getGoldOnLevelFail(*this);
  }
  inventory.addXP(run_.xp, false);
  inventory.addGold(run_.gold, false, false, false);
  inventory.addCrystals(run_.crystals, false, false, false);

  if (run_.finishedCampaign && difficulty != CampaignDifficulty::Insane) {
    run_.hasNewCampaignDifficulty = true;
    core.setCampaignDifficulty(static_cast<CampaignDifficulty>(static_cast<int>(difficulty) + 1));
    resetCampaignLevels(core);
  }
}

void LevelBinder::openNext() {
  WorldData& data = services_.worldData;
  if (index_ == 0 && world_.getIndex() == SELF_OPENING_WORLD) {
    world_.unlock();
    data.unlock(getDataKey());
  }
  LevelBinder* next = world_.getNextLevel(*this);
  if (!next) {
    WorldBinder* nextWorld = world_.getNextWorld();
    if (!nextWorld) {
      run_.finishedCampaign = run_.completed;  // a lost replay finishes nothing
      return;
    }
    nextWorld->unlock();
    next = nextWorld->getLevels().front().get();
  }
  data.unlock(next->getDataKey());
  if (!run_.previouslyCompleted) services_.core.setNewestLevel(*next, false);
}

void LevelBinder::createLevelChest() {
  if (const auto previous = services_.slots.getChestAtSlot(ChestSlot::Temp)) {
    run_.prevChest.emplace(previous->getRarity(), previous->getTier());
  }
  const bool completedTutorials = services_.core.hasCompletedTutorial(GCore::TUTORIAL_END_STEP);
  const bool isFirstLevel = index_ == 0 && world_.getIndex() == 0;
  // Whoever has learned to open a chest may win the first level again: that chest is one like all others.
  const bool isForLesson = isFirstLevel && !completedTutorials && !services_.core.hasCompletedTutorial(CHEST_LESSON);
  std::shared_ptr<Chest> chest;
  run_.gold = services_.puppetMaster.createChestAtTempSlot(*this, chest, isForLesson, completedTutorials,
                                                           !run_.previouslyCompleted);
  run_.hasNewChest = true;
  run_.crystals = services_.puppetMaster.getCrystalsForChest(*chest);
}

void LevelBinder::resetCampaignLevels(GCore& core) {
  core.resetCampaignLevels();
  if (LevelBinder* first = core.findLevelByWorldAndIndex(GCore::WORLD_1_ID, 0)) core.setNewestLevel(*first, true);
}

void LevelBinder::completeOtherLevel(bool completed, int crystals, int gold, const std::vector<ICardMeta>& cards,
                                     int duration, int meters) {
  if (isTryLevel()) return;
  InventoryInternal& inventory = services_.inventory;
  run_.previouslyCompleted = isComplete();
  run_.meters = meters;
  run_.duration = duration;

  if (getLevelType() == LevelType::Arena) {
    run_.xp = Cifri::levelGetXPForArena(*this, completed);
    if (run_.previouslyCompleted) {
      run_.xp = base::roundEven(run_.xp / 10.0);
      gold = getArenaGoldReward();
    }
  } else if (getLevelType() == LevelType::Challenge) {
    run_.xp = Cifri::levelGetXPForChallenge(*this, completed);
  }

  if (completed) {
    run_.crystals = crystals;
    run_.gold = gold;
    if (crystals > 0) inventory.addCrystals(crystals, false, false, false);
    if (gold > 0) inventory.addGold(gold, false, false, false);
    for (const ICardMeta& each : cards) inventory.addCardCount(each.card(), each.getCount());
    if (!run_.previouslyCompleted) {
      services_.worldData.complete(getDataKey());
      if (LevelBinder* next = world_.getNextLevel(*this)) {
        services_.core.setNewestLevel(*next, false);
      } else {
        world_.complete();
      }
    }
  }
  inventory.addXP(run_.xp, false);
  inventory.addMedals(run_.medals, false);
}

// --- phase two: presents it ---

void LevelBinder::endLevelPhaseTwo(Action<std::shared_ptr<EndLevelResult>> cb) {
  if (isCampaignLevel()) {
    auto result =
        run_.prevChest
            ? std::make_shared<EndLevelResult>(this, run_.previouslyCompleted, run_.xp, run_.gold, run_.crystals,
                                               run_.stars, run_.hasNewChest, run_.prevChest->first,
                                               run_.prevChest->second, run_.difficulty, lastGTGroup_)
            : std::make_shared<EndLevelResult>(this, run_.previouslyCompleted, run_.xp, run_.gold, run_.crystals,
                                               run_.stars, run_.hasNewChest, run_.difficulty, lastGTGroup_);
    if (run_.finishedCampaign) result->setFinishedCampaign(run_.hasNewCampaignDifficulty);
    const auto jobResult = std::exchange(run_.jobResult, nullptr);
    cb(result);
    if (jobResult) services_.simHandler->onJobResult(*jobResult);
    return;
  }
  if (getLevelType() != LevelType::Endless && getLevelType() != LevelType::Defense) {
    return endLevelPhaseTwoNonCampaign(false, 0, cb);
  }

  const std::shared_ptr<MissionState> mission = getMissionState();
  if (!mission) throw std::runtime_error("No mission was started for this run");
  services_.tallyforge.endMission(
      mission->missionType, mission->cycle, mission->gameId.value_or(""),
      getLevelType() == LevelType::Endless ? run_.meters : run_.duration,
      [this, mission, cb = std::move(cb)](bool isHighScore, int rank, int medals, int leastMedals) {
        services_.core.getFBManager().saveMedalsForPosition(mission->missionType, mission->cycle, medals, leastMedals);
        endLevelPhaseTwoNonCampaign(isHighScore, rank, cb);
      },
      true);
}

void LevelBinder::endLevelPhaseTwoNonCampaign(bool hasHighScore, int leaderboardRank,
                                              const Action<std::shared_ptr<EndLevelResult>>& cb) {
  FBManager& missions = services_.core.getFBManager();
  const bool isNewCycle = (getLevelType() == LevelType::Endless && !missions.wasLastMTypeSeen(MissionType::Daily)) ||
                          (getLevelType() == LevelType::Defense && !missions.wasLastMTypeSeen(MissionType::Weekly));
  if (run_.completed && !isTryLevel()) {
    cb(std::make_shared<EndLevelResult>(this, run_.previouslyCompleted, run_.xp, run_.crystals, run_.gold,
                                        levelInt_.getCardsReward(), run_.duration, run_.meters, hasHighScore,
                                        leaderboardRank, run_.medals, isNewCycle));
  } else {
    cb(std::make_shared<EndLevelResult>(this, run_.xp, run_.previouslyCompleted, run_.duration, run_.meters,
                                        hasHighScore, leaderboardRank, run_.medals, isNewCycle));
  }
}

}  // namespace kvlib
