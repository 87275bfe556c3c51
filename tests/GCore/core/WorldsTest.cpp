#include "GCore/core/FBManager.h"
#include "GCore/core/InventoryInternal.h"
#include "GCore/core/MissionState.h"
#include "GCore/core/Stats.h"
#include "GCore/core/Tallyforge.h"
#include "GCore/core/WorldData.h"
#include "GCore/economy/Chest.h"
#include "GCore/economy/SlotsMasterInternal.h"
#include "base/Http.h"
#include "server/Protocol.h"
#include "tests/GCore/CoreFixture.h"

namespace kvlib {
namespace {

using testing::ElementsAre;
using testing::HasSubstr;
using testing::StartsWith;

template <class F>
std::string failureOf(F&& call) {
  try {
    call();
  } catch (const std::exception& error) {
    return error.what();
  }
  return "none";
}

class WorldsTest : public CoreFixture {
 protected:
  Json saved(const std::string& key) { return core().getWorldData().getData().get(key); }
  int newest(LevelType type) {
    LevelBinder* level = core().getNewestLevelForType(type);
    return level ? level->getTotalIndex() : -1;
  }
  // As if everything up to there had been won.
  void win(const std::string& world, int upTo) {
    WorldData& data = core().getWorldData();
    for (int i = 0; i <= upTo; ++i) {
      data.unlock(level(world, i).getDataKey());
      data.complete(level(world, i).getDataKey());
    }
    data.commit();
  }
  InventoryInternal& inventory() { return core().getInventoryInternal(); }
};

TEST_F(WorldsTest, AWinOpensTheNextLevelAndABetterOneAddsItsStars) {
  EXPECT_FALSE(level("Act1", 0).isLocked());
  EXPECT_TRUE(level("Act1", 0).isSeen());
  EXPECT_TRUE(level("Act1", 1).isLocked());
  EXPECT_FALSE(world("Act1").binder->isLocked());
  EXPECT_TRUE(world("Act2").binder->isLocked());
  EXPECT_TRUE(level("Act2", 0).isLocked());
  takeEvents();

  const auto first = play("Act1", 0, true, 2);
  EXPECT_THAT(
      events(),
      ElementsAre(StartsWith("6: 0 2 {\"h\":80,\"t\":60,\"e\":50,\"a\":10,\"c\":60,\"d\":\"normal\",\"g\":\"k47\","
                             "\"s\":\"brann\",\"f\":-1,\"x\":0} Act1"),
                  "7: 0 2", StartsWith("8: 0 1"), "1: 0 25", "2: 200 203", "12: 100 101"));
  EXPECT_EQ(saved("Act1_0_c"), Json(true));
  EXPECT_EQ(saved("Act1_0_s"), Json(2));
  EXPECT_EQ(saved("Act1_1_l"), Json(false));
  EXPECT_EQ(newest(LevelType::Boss), 1);
  EXPECT_THAT(world("Act1").binder->getUnlockedAndUnseenLevels(), ElementsAre(&level("Act1", 1)));
  world("Act1").binder->setLevelsSeen();
  EXPECT_THAT(world("Act1").binder->getUnlockedAndUnseenLevels(), ElementsAre());
  EXPECT_EQ(std::tuple(first->xp, first->gold, first->crystals, first->stars, first->hasNewChest),
            std::tuple(25, 3, 1, 2, true));
  EXPECT_FALSE(first->hadPrevChest || first->previouslyCompleted || first->finishedCampaigh);

  const auto better = play("Act1", 0, true, 3);
  EXPECT_TRUE(better->previouslyCompleted);
  EXPECT_EQ(better->xp, 3);
  Rarity rarity;
  int tier;
  EXPECT_TRUE(better->hadChestAtTempSlot(rarity, tier));
  EXPECT_EQ(tier, 1);
  EXPECT_EQ(inventory().getTotalStars(), 3);
  play("Act1", 0, true, 1);
  EXPECT_EQ(level("Act1", 0).getStars(), 3);
  EXPECT_EQ(inventory().getTotalStars(), 3);
  EXPECT_EQ(core().getNewestLevelForType(LevelType::Normal)->getIndex(), 1);
}

TEST_F(WorldsTest, ALossOpensNothing) {
  takeEvents();
  const auto lost = play("Act1", 0, false, 3);
  EXPECT_THAT(events(), ElementsAre(StartsWith("6: 0 0 "), "1: 0 1"));
  EXPECT_EQ(std::tuple(lost->xp, lost->gold, lost->crystals, lost->stars, lost->hasNewChest),
            std::tuple(1, 0, 0, 0, false));
  EXPECT_TRUE(level("Act1", 1).isLocked());
  EXPECT_EQ(core().getStats().getWL(false, &level("Act1", 0)), 1);
}

TEST_F(WorldsTest, AWorldsLastLevelOpensTheNextWorld) {
  win("Act1", 4);
  play("Act1", 5);
  EXPECT_TRUE(world("Act1").binder->isComplete());
  EXPECT_FALSE(world("Act2").binder->isLocked());
  EXPECT_FALSE(level("Act2", 0).isLocked());
  EXPECT_EQ(newest(LevelType::Normal), 6);
  restart();
  EXPECT_EQ(newest(LevelType::Normal), 6);
}

TEST_F(WorldsTest, AWonWorldIsOpenToItsLastLevelThoughItHadFewerLevelsThen) {
  win("Act1", 5);
  for (const char* won : {"Act1", "Act2"}) {
    core().getWorldData().unlock(won);
    core().getWorldData().complete(won);
  }
  win("Act2", 1);
  core().getWorldData().unlock("Act3");
  core().getWorldData().unlock(level("Act3", 0).getDataKey());
  restart();
  EXPECT_FALSE(level("Act2", 5).isLocked());
  EXPECT_FALSE(level("Act2", 5).isComplete()) << "its first win still counts";
  EXPECT_TRUE(level("Act3", 1).isLocked());
  EXPECT_EQ(newest(LevelType::Normal), 12) << "he goes on where he was";
}

TEST_F(WorldsTest, OnlyAWonLastLevelFinishesTheCampaign) {
  struct Case {
    CampaignDifficulty before;
    bool won;
    CampaignDifficulty after;
    bool finished, harder;
  };
  using enum CampaignDifficulty;
  for (const Case& each : {Case{Normal, false, Normal, false, false}, Case{Normal, true, Hard, true, true},
                           Case{Hard, true, Insane, true, true}, Case{Insane, true, Insane, true, false},
                           Case{Insane, false, Insane, false, false}}) {
    SCOPED_TRACE(static_cast<int>(each.before) * 2 + each.won);
    for (const auto& act : {"Act1", "Act2", "Act3", "Act4", "Act5"}) {
      core().getWorldData().unlock(act);
      win(act, 5);  // also the last one: a copy from the cloud can bring that back
    }
    core().setCampaignDifficulty(each.before);
    const auto result = play("Act5", 5, each.won);
    bool harder = false;
    EXPECT_EQ(result->hasFinishedCampaign(harder), each.finished);
    EXPECT_EQ(harder, each.harder);
    EXPECT_EQ(core().getCampaignDifficulty(), each.after);
    EXPECT_EQ(world("Act2").binder->isLocked(), each.harder);
    EXPECT_EQ(level("Act1", 1).isLocked(), each.harder);
    EXPECT_EQ(level("Act1", 0).isComplete(), !each.harder);
    if (each.harder) EXPECT_EQ(newest(LevelType::Normal), 0);
    EXPECT_EQ(result->xp, (each.won ? 48 : 16) << static_cast<int>(each.before));
  }
}

TEST_F(WorldsTest, StarsOutliveAFinishedCampaign) {
  for (int i = 0; i < 3; ++i) play("Act1", i, true, 3);
  core().setCampaignDifficulty(CampaignDifficulty::Hard);
  core().resetCampaignLevels();
  inventory().setShouldResyncStars();
  core().onCherenEkran();
  EXPECT_EQ(inventory().getTotalStars(), 9);
  play("Act1", 0, true, 3);
  EXPECT_EQ(inventory().getTotalStars(), 9);
}

TEST_F(WorldsTest, ChallengesAndArenasOpenWithTheirCampaignLevel) {
  EXPECT_TRUE(world("Challenge1").binder->isLocked());
  EXPECT_TRUE(level("Arena1", 2).isLocked());
  play("Act1", 0);
  play("Act1", 1);
  EXPECT_FALSE(world("Challenge1").binder->isLocked());
  EXPECT_FALSE(level("Challenge1", 2).isLocked()) << "unlocked by what unlocks those before it";
  EXPECT_TRUE(level("Arena1", 0).isLocked());
  play("Act1", 2);
  EXPECT_FALSE(level("Arena1", 0).isLocked());

  const int gold = inventory().getGold();
  const auto first = play("Arena1", 0);
  EXPECT_EQ(std::pair(first->xp, first->gold), std::pair(500, 150));
  EXPECT_EQ(first->stars, 0);
  EXPECT_EQ(first->duration, 60);
  EXPECT_EQ(core().getNewestLevelForType(LevelType::Arena), &level("Arena1", 1));
  const auto again = play("Arena1", 0);
  EXPECT_EQ(std::pair(again->xp, again->gold), std::pair(50, 30));
  EXPECT_EQ(play("Arena1", 0, false)->gold, 0);
  EXPECT_EQ(inventory().getGold(), gold + 180);

  world("Challenge1").levels[1]->cards = {{"w_pi", 3}};
  const int copies = card("w_pi").getTotalCount();
  const auto challenge = play("Challenge1", 1);
  EXPECT_EQ(challenge->xp, 100);
  ASSERT_EQ(challenge->cardsReward.size(), 1u);
  EXPECT_EQ(card("w_pi").getTotalCount(), copies + 3);
}

TEST_F(WorldsTest, TheNewestEventLevelIsTheFirstThatIsLeft) {
  win("Act1", 2);
  for (const auto& [won, expected] : std::vector<std::pair<int, int>>{{-1, 0}, {0, 1}, {1, 2}, {2, 2}}) {
    win("Challenge1", won);
    restart();
    EXPECT_EQ(core().getNewestLevelForType(LevelType::Challenge)->getIndex(), expected);
  }
  EXPECT_FALSE(core().getNewestLevelForType(LevelType::TryWeapon)) << "try-outs have no map";
}

TEST_F(WorldsTest, ATryOutLeavesNoTrace) {
  const int xp = inventory().getXP();
  const auto result = play("Try1", 0);
  EXPECT_EQ(std::tuple(result->xp, result->gold, result->duration, result->distanceInMeters), std::tuple(0, 0, 0, 0));
  EXPECT_EQ(inventory().getXP(), xp);
  EXPECT_FALSE(level("Try1", 0).isComplete());
}

TEST_F(WorldsTest, TheDifficultyIsKeptForEachPartOfAWorld) {
  struct Case {
    int index;
    const char *group, *key;
  };
  for (const Case& each : {Case{5, "k47", "wd_Act3_4"}, Case{4, "precalc", "wd_Act3_4"}, Case{3, "k47", "wd_Act3_0"}}) {
    EXPECT_EQ(play("Act3", each.index, false)->gtGroup, each.group);
    EXPECT_EQ(core().getStats().getData().get(each.key), Json("normal"));
  }
  LevelBinder& boss = level("Act3", 5);
  boss.initDifficulty("easy_fun", "x");
  EXPECT_FLOAT_EQ(boss.getDifficultyRatio(), 0.7f);
  EXPECT_FLOAT_EQ(boss.getEnemiesCountMultiplier(), 1.7f);
  EXPECT_FLOAT_EQ(level("Act3", 0).getDifficultyRatioForDifficulty("easy_fun"), 0.25f);
  EXPECT_EQ(failureOf([&] { boss.initDifficulty("mild", ""); }), "Unknown difficulty: mild");
}

TEST_F(WorldsTest, ActiveBoostersAreUsedUpByTheRunThatHasThem) {
  win("Act1", 3);
  ASSERT_TRUE(core().getInventory().boostersAvailable());
  card("b_ve").boosterTutorialAddActivations();
  card("b_ve").boosterActivate();
  LevelBinder& played = level("Act1", 0);
  world("Act1").levels[1]->boosterless = true;
  EXPECT_THAT(level("Act1", 1).getActiveBoosters(), ElementsAre());
  played.preStartLevel([] {});
  played.startLevel();
  EXPECT_THAT(played.getActiveBoosters(), ElementsAre(&card("b_ve")));
  EXPECT_FALSE(card("b_ve").boosterIsActive());
  played.endLevelPhaseOne(false, 0, 0, 0, 0, 0, 0);
  EXPECT_THAT(played.getActiveBoosters(), ElementsAre());
}

TEST_F(WorldsTest, MistakesOfTheCallersAreNamed) {
  world("Arena1").levels[1]->unlocker = world("Endless1").levels[0].get();
  const auto end = [&](int index) { level("Act1", index).endLevelPhaseOne(true, 3, 0, 0, 0, 0, 0); };
  EXPECT_EQ(failureOf([&] { end(0); }), "Previous level not finalized");
  level("Act1", 0).startLevel();
  EXPECT_EQ(failureOf([&] { level("Act1", 1).startLevel(); }), "Previous level not finalized");
  EXPECT_EQ(failureOf([&] { end(1); }), "Previous level not finalized");
  EXPECT_EQ(failureOf([&] { level("Act1", 0).getUnlockerLevel(); }),
            "Unlocker level is supported for Arena and Challenge levels only");
  EXPECT_EQ(failureOf([&] { level("Arena1", 2).getUnlockerLevel(); }),
            "Unlocker is not a campaign level, wId: Endless1, index: 0");
  EXPECT_EQ(failureOf([&] { level("Arena1", 0).getWorld().getNextWorld(); }),
            "There is no next world in non-campaign worlds. worldId: Arena1");
  end(0);
}

TEST_F(WorldsTest, MergesWhatWasReachedOnAnotherDevice) {
  Json data = core().getWorldData().getData();
  data.clear();
  const auto fill = [](const char* text) { return base::parseJson(text); };
  const Json before = fill(R"({"lwid":"Act1","lli":2,"a_l":false,"b_l":true,"a_c":true,"b_c":false,"a_s":3,"b_s":1,
                               "a_e":false,"x":1})");
  for (const auto& each : before.entries()) data.set(each.key, each.value);
  core().getWorldData().merge(fill(R"({"lwid":"Act2","lli":5,"bofw":"Act2","a_l":true,"b_l":false,"a_c":false,
                                       "b_c":true,"a_s":1,"b_s":3,"a_e":true,"x":2,"new_l":true})"));
  EXPECT_EQ(base::writeJson(data), R"({"lwid":"Act1","lli":2,"a_l":false,"b_l":false,"a_c":true,"b_c":true,"a_s":3,)"
                                   R"("b_s":3,"a_e":true,"x":2,"new_l":true})");
}

}  // namespace
}  // namespace kvlib
