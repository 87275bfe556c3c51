#include "GCore/core/GCore.h"
#include "GCore/core/GTWrapper.h"
#include "GCore/core/InventoryInternal.h"
#include "GCore/core/Stats.h"
#include "GCore/core/Tallyforge.h"
#include "GCore/economy/StoreManager.h"
#include "NativeComm/components/Misc.h"
#include "NativeComm/components/Store.h"
#include "NativeComm/storage2/CloudLogStorage2.h"
#include "base/Clock.h"
#include "base/Http.h"
#include "server/Protocol.h"
#include "tests/GCore/CoreFixture.h"
#include "tests/GCore/Phone.h"

namespace kvlib {
namespace {

using NativeComm::components::GameLib;
using NativeComm::components::Misc;
using NativeComm::components::Store;
using testing::ElementsAre;
using testing::IsEmpty;
using testing::Not;

class GCoreTest : public CoreFixture {
 protected:
  NativeComm::storage2::CloudLogStorage2& save() { return core().getTransactionsLog(); }
  std::function<void(bool)> noteTo(std::vector<std::string>& heard, const std::string& who) {
    return [&heard, who](bool yes) { heard.push_back(who + (yes ? ": yes" : ": no")); };
  }
};

// --- start-up ---

TEST_F(GCoreTest, WhatIsCommittedSurvivesTheProcess) {
  play("Act1", 0, true, 2);
  const int gold = core().getInventory().getGold();
  core().toggleSound();
  restart();
  EXPECT_EQ(level("Act1", 0).getStars(), 2);
  EXPECT_FALSE(level("Act1", 1).isLocked());
  EXPECT_EQ(core().getNewestLevelForType(LevelType::Boss), &level("Act1", 1));
  EXPECT_EQ(core().getInventory().getGold(), gold);
  EXPECT_EQ(core().getInventory().getXP(), 25);
  EXPECT_FALSE(core().getSoundState());
  EXPECT_THROW(core().initCore(nullptr), std::runtime_error);
  EXPECT_THROW(core().setWorldData({}, {}), std::runtime_error);
}

TEST_F(GCoreTest, NothingIsWrittenBeforeTheGamesOwnSceneRuns) {
  stop();
  start(Until::CoreInited);
  EXPECT_EQ(core().getBuildVersion(), "$BONR");
  core().setTallyforgeId("77");
  pass(1);
  stop();
  start(Until::CoreInited);
  EXPECT_NE(core().getTallyforgeId(), "77");
  core().setTallyforgeId("78");
  core().setSeenEvents();
  core().setStandardExecution();
  core().setSoundCallback(nullptr);
  core().toggleSound();
  restart();
  EXPECT_EQ(core().getTallyforgeId(), "78");
  EXPECT_TRUE(core().hasSeenEvents());
}

TEST_F(GCoreTest, WhoFinishedTheTutorialBeforeItWasNotedIsAnOldUser) {
  EXPECT_FALSE(core().isTutorialOldUser());
  core().completeTutorial(GCore::TUTORIAL_END_STEP);
  restart();
  EXPECT_FALSE(core().isTutorialOldUser());
  save().getData().remove(GCore::PREF_TUTORIAL_OLD_USER);
  save().commit();
  restart();
  EXPECT_TRUE(core().isTutorialOldUser());
}

// --- pause, resume and the first session ---

TEST_F(GCoreTest, AFirstSessionLastsOverShortBreaks) {
  struct Case {
    const char* name;
    double away;
    bool goesOn;
  };
  for (const Case& each : {Case{"a short break", 299, true}, Case{"a long break", 300, false},
                           Case{"no time at all", 0, false}, Case{"a clock set back", -50, false}}) {
    SCOPED_TRACE(each.name);
    pause();
    save().set(GCore::PREF_FIRST_SESS_ENBLD, true);
    save().set(GCore::PREF_FIRST_SESS_LEN, 0).set(GCore::PREF_FIRST_SESS_ETIME, 0);
    takeEvents();
    resume();
    pass(40);
    EXPECT_EQ(core().getFirstSessCurrentTime(), 40);
    pause();
    EXPECT_THAT(takeEvents(), ElementsAre("21: 40 0"));
    base::Clock::setWall(base::Clock::unixSeconds() + each.away);
    resume();
    EXPECT_EQ(core().getFirstSessEnabled(), each.goesOn);
    pass(5);
    pause();
    if (each.goesOn) EXPECT_THAT(takeEvents(), ElementsAre("21: 45 0"));
  }
}

TEST_F(GCoreTest, ThePlayerIsRemindedOfTheGameThatHeLeft) {
  std::vector<std::string> scheduled;
  const auto leave = [&] {
    core().setNotificationCB([&](const std::string& what) { scheduled.push_back(what); }, nullptr);
    pause();
    resume();
    return std::exchange(scheduled, {});
  };
  EXPECT_THAT(leave(), IsEmpty()) << "in the tutorial";
  core().completeTutorial(GCore::TUTORIAL_END_STEP);
  EXPECT_THAT(leave(), Not(IsEmpty()));
  core().showReward([](bool) {}, {}, 0, 0, {});
  EXPECT_THAT(leave(), IsEmpty()) << "an ad covers the game";
  pass(3);
  EXPECT_THAT(leave(), Not(IsEmpty()));

  stop();
  scheduled.clear();
  start(Until::StandardExecution);
  EXPECT_THAT(leave(), IsEmpty()) << "without worlds";
}

TEST_F(GCoreTest, TheNotificationThatStartedTheGameWaitsForAListener) {
  stop();
  Phone phone;
  phone.answers[{4, Misc::MISC_GET_NOTIFICATION_PARAM}] = [](const Phone::Message& question) {
    Phone::reply(4, Misc::R_MISC_GET_NOTIFICATION_PARAM, question.reqId, 1, 0, Json::object({{"d", "daily"}}));
  };
  start(Until::CoreInited);
  pass(1);
  phone.answers.clear();
  std::vector<std::string> opened;
  for (int i = 0; i < 2; ++i) {
    core().setNotificationCB(nullptr, [&](const std::string& about) { opened.push_back(about); });
  }
  EXPECT_THAT(opened, ElementsAre("daily"));
  stop();
}

// --- the tutorial ---

TEST_F(GCoreTest, AStepOfTheTutorialCountsOnce) {
  takeEvents();
  for (const int step : {0, 0, 450, 300, 400, -1}) core().completeTutorial(step);
  EXPECT_THAT(takeEvents(), ElementsAre("22: 0 0", "22: 300 0", "22: 400 0"));
  restart();
  EXPECT_TRUE(core().hasCompletedTutorial(300));
  EXPECT_TRUE(core().hasCompletedTutorial(499));
  EXPECT_FALSE(core().hasCompletedTutorial(100));
}

// --- rewarded ads and sound ---

TEST_F(GCoreTest, WhoWaitsForAnAdHearsOnce) {
  std::vector<std::string> heard;
  takeEvents();
  core().showReward(noteTo(heard, "first"), "chest", 1, 2, "x");
  core().showReward(noteTo(heard, "second"), "chest", 3, 4, {});
  EXPECT_THAT(heard, ElementsAre("first: no"));
  EXPECT_FALSE(core().isBackActionEnabled());
  pass(3);
  EXPECT_THAT(heard, ElementsAre("first: no", "second: yes"));
  EXPECT_TRUE(core().isBackActionEnabled());
  EXPECT_THAT(takeEvents(), ElementsAre("11: 3 4 chest"));
  EXPECT_EQ(core().getStats().getAdWatches(), 1);

  heard.clear();
  save().set(GCore::PREF_HAS_ADS, false);
  core().showReward(noteTo(heard, "show"), "chest", 1, 2, {});
  core().loadReward(noteTo(heard, "load"));
  EXPECT_THAT(heard, ElementsAre("show: no", "load: no"));
}

TEST_F(GCoreTest, AnAdSilencesTheGameUnlessItIsSilent) {
  std::vector<std::string> heard;
  core().setSoundCallback(noteTo(heard, "sound"));
  core().adVisible(true);
  core().adVisible(false);
  core().toggleSound();
  core().adVisible(true);
  core().adVisible(false);
  EXPECT_THAT(heard, ElementsAre("sound: yes", "sound: no", "sound: yes", "sound: no"));
}

// --- worlds and levels ---

TEST_F(GCoreTest, TheNewestLevelIsTheFurthestOfItsKind) {
  core().setNewestLevel(level("Act2", 1), false);
  core().setNewestLevel(level("Act1", 4), false);
  EXPECT_EQ(core().getNewestLevelForType(LevelType::Normal), &level("Act2", 1));
  core().setNewestLevel(level("Act2", 5), false);  // a boss
  EXPECT_EQ(core().getNewestLevelForType(LevelType::Normal), &level("Act2", 5));
  core().setNewestLevel(level("Act1", 0), true);
  EXPECT_EQ(core().getNewestLevelForType(LevelType::Normal), &level("Act1", 0));
  EXPECT_EQ(core().findLevelByWorldAndIndex("Act1", 6), nullptr);
  EXPECT_EQ(core().findLevelByWorldAndIndex("Act9", 0), nullptr);
}

TEST_F(GCoreTest, TheLastPlayedLevelIsKnownAgain) {
  core().setLastPlayedLevel(level("Act2", 3), true, "hard", {&card("b_ve")});
  save().commit();
  restart();
  bool completed = false;
  Text difficulty;
  Json boosters;
  EXPECT_EQ(core().getLastPlayedLevel(completed, difficulty, boosters), &level("Act2", 3));
  EXPECT_TRUE(completed);
  EXPECT_EQ(difficulty, "hard");
  EXPECT_TRUE(boosters.has("b_ve"));

  std::erase_if(worlds, [](const auto& world) { return world->id == "Act2"; });
  restart();
  EXPECT_EQ(core().getLastPlayedLevel(completed, difficulty, boosters), nullptr);
  EXPECT_FALSE(completed || difficulty || boosters.size());
}

TEST_F(GCoreTest, NewEventsAreAnnouncedUntilSeen) {
  bool isFirst = true;
  EXPECT_FALSE(core().hasUnlockedNewChallengeLevels(isFirst) || isFirst);
  EXPECT_FALSE(core().hasUnlockedArena());
  for (int i = 0; i < 3; ++i) play("Act1", i);
  EXPECT_TRUE(core().hasUnlockedNewChallengeLevels(isFirst) && isFirst);
  EXPECT_TRUE(core().hasUnlockedArena());
  world("Arena1").binder->setLevelsSeen();
  world("Challenge1").binder->setLevelsSeen();
  EXPECT_FALSE(core().hasUnlockedNewChallengeLevels(isFirst));
  EXPECT_FALSE(core().hasUnlockedArena());
}

TEST_F(GCoreTest, StarsOfAnotherDeviceAreSummedAnewOnceThereAreWorlds) {
  play("Act1", 0, true, 2);
  core().getInventoryInternal().setShouldResyncStars();
  save().getData().get(InventoryInternal::PREF_INVENTORY).set(InventoryInternal::PREF_TOTAL_STARS, 50);
  save().commit();
  restart();  // the start-up itself has nothing to sum
  core().onCherenEkran();
  EXPECT_EQ(core().getInventory().getTotalStars(), 2);
}

// --- a core that belongs to no player ---

TEST_F(GCoreTest, AToolsCoreTouchesNoSave) {
  stop();
  TestGame game;
  {
    GCore core(true);
    EXPECT_THROW(core.initCore(nullptr), std::runtime_error);
    std::vector<WorldInterface*> some = {worlds[0].get(), worlds[1].get()};
    for (int i = 0; i < 2; ++i) core.setWorldData(some, {});
    EXPECT_FALSE(core.hasAds());
    EXPECT_EQ(core.getDailyReward(), nullptr);
    core.getTransactionsLog().set("a", 1).commit();
    EXPECT_EQ(core.getTransactionsLog().get("a"), Json(1));
    core.getInventoryInternal().addGold(5, false, true, false);
    EXPECT_GT(core.getInventory().getGold(), 0);
    game.frames(10, 0.1f);
  }
  EXPECT_TRUE(std::filesystem::is_empty(game.app.dataFolder()));
}

// --- on a phone, whose native side is heard ---

class PhoneTest : public GCoreTest {
 protected:
  std::vector<std::string> analytics() {
    std::vector<std::string> result;
    for (const Json& each : phone.takeData(6, 2)) {
      result.push_back(each.get("e").asString() + (each.has("p") ? base::writeJson(each.get("p")) : ""));
    }
    return result;
  }
  Phone phone;
};

TEST_F(PhoneTest, AnalyticsHearOfTheTutorialAndOfEachReturn) {
  EXPECT_THAT(analytics(), ElementsAre("app_open", "tutorial_begin"));
  core().completeTutorial(0);
  core().completeTutorial(100);
  core().completeTutorial(400);
  pause();
  resume();
  EXPECT_THAT(analytics(), ElementsAre("tutorial_complete", "tu_100", "app_open"));
  restart();
  EXPECT_THAT(analytics(), ElementsAre("app_open"));
}

TEST_F(PhoneTest, WhoSignsInDuringTheGameFindsHisOwnLevels) {
  for (int i = 0; i < 2; ++i) play("Act1", i);
  pass(1);
  phone.savedGame.reset();
  int told = 0;
  core().setOtherSaveCallback([&] { ++told; });
  const auto signIn = [&](const char* id) {
    Phone::reply(1, GameLib::R_LOGIN, 0, 1, 0, Json::object({{"i", id}, {"n", "Somebody"}}));
    pass(2);
    return core().getNewestLevelForType(LevelType::Normal);
  };
  EXPECT_EQ(signIn("another"), &level("Act1", 0));
  phone.savedGame.reset();
  EXPECT_EQ(signIn(Phone::PLAYER), &level("Act1", 2));
  EXPECT_EQ(told, 2) << "for the screen that shows them";
}

TEST_F(PhoneTest, TheReferrerIsAskedForOnce) {
  EXPECT_EQ(phone.takeData(4, Misc::MISC_GET_REFERER).size(), 1u);
  restart();
  EXPECT_EQ(phone.takeData(4, Misc::MISC_GET_REFERER).size(), 0u);
  core().getMiscStorage().set(GCore::PREF_REFERER, "a friend").commit();
  restart();
  EXPECT_EQ(core().getReferer(), "a friend");
}

TEST_F(PhoneTest, APushTokenGoesToTheServerOnce) {
  std::vector<std::string> sent;
  std::string answer = "0";
  base::Http::route(server::LOCAL_HOST, [&](const base::HttpRequest& request) {
    if (request.body.starts_with("r=7")) sent.push_back(request.body);
    return base::HttpResponse{.body = answer, .status = 200};
  });
  phone.answers[{6, 3}] = [](const Phone::Message& question) {
    Phone::reply(6, 3, question.reqId, 1, 0, Json::object({{"t", "tok"}}));
  };
  core().onUpdateFirebaseToken();
  EXPECT_TRUE(phone.takeData(6, 3).empty()) << "the server doesn't know the player yet";
  core().setTallyforgeId("77");
  const auto ask = [&] {
    core().onUpdateFirebaseToken();
    pass(0.5f);
    return std::exchange(sent, {}).size();
  };
  EXPECT_EQ(ask(), 1u);
  EXPECT_EQ(core().getFIRToken(), std::nullopt);
  answer = "1";
  EXPECT_EQ(ask(), 1u);
  EXPECT_EQ(core().getFIRToken(), "tok");
  EXPECT_EQ(ask(), 0u);
  stop();
}

TEST_F(PhoneTest, EachWorldAsksForARatingOnce) {
  core().askRate();
  core().askRate();
  EXPECT_EQ(phone.takeData(4, Misc::MISC_NATIVE_RATE).size(), 1u);
  EXPECT_TRUE(core().hasAskedRate(level("Act1", 3)));
  EXPECT_FALSE(core().hasAskedRate(level("Act2", 0)));
}

TEST_F(PhoneTest, APurchaseIsFinishedOnlyWhenItIsGenuine) {
  bool isGenuine = false;
  phone.answers[{2, Store::STORE_VERIFY_RECP}] = [&](const Phone::Message& question) {
    Phone::reply(2, Store::R_STORE_VERIFY_RECP, question.reqId, isGenuine ? 1 : 2);
  };
  const int before = core().getInventory().getCrystals();
  const auto deliver = [&] {
    const Json purchase = Json::object({{"s", 1}, {"i", StoreManager::PRODUCT_CRYSTALS_STACK}, {"c", "n1"}});
    Phone::reply(2, Store::R_TR_STATE, 0, 1, 0, Json::object({{"a", Json::list({purchase})}}));
    pass(5);
    return phone.takeData(2, Store::STORE_FINISH_TR).size();
  };
  EXPECT_EQ(deliver(), 0u);
  EXPECT_EQ(core().getInventory().getCrystals(), before);
  isGenuine = true;
  EXPECT_EQ(deliver(), 1u);
  EXPECT_GT(core().getInventory().getCrystals(), before);
}

TEST_F(PhoneTest, WhosePaymentTakesLongPlaysOnAndGetsItLater) {
  StoreManager& store = core().getStoreManager();
  for (int i = 0; i < 3; ++i) {  // the stand-in stumbles at first
    store.tryLoadProducts([](StoreManager::Catalogue*) {});
    pass(4);
  }
  phone.answers[{2, Store::STORE_PAY}] = [](const Phone::Message&) {};
  int check = 0;
  phone.answers[{2, Store::STORE_VERIFY_RECP}] = [&](const Phone::Message& question) { check = question.reqId; };
  const auto tell = [&](int state, const char* number) {
    const Json purchase = Json::object({{"s", state}, {"i", StoreManager::PRODUCT_CRYSTALS_STACK}, {"c", number}});
    Phone::reply(2, Store::R_TR_STATE, 0, 1, 0, Json::object({{"a", Json::list({purchase})}}));
    pass(16);
  };
  for (const bool needsApproval : {true, false}) {  // or nobody answers whether it is genuine
    SCOPED_TRACE(needsApproval);
    const int before = core().getInventory().getCrystals();
    std::vector<std::pair<bool, bool>> heard;
    store.purchase(store.getMetaProductFromLoadedProducts(StoreManager::PRODUCT_CRYSTALS_STACK), "shop",
                   [&](const auto& result) { heard.emplace_back(result->status, result->isToCome); });
    sleep(300);  // in the platform's sheet
    EXPECT_THAT(heard, IsEmpty());
    if (!needsApproval) tell(1, "n1");
    pass(61);
    EXPECT_THAT(heard, ElementsAre(std::pair(false, true)));
    EXPECT_FALSE(store.isInPurchaseFlow());
    store.purchase(store.getMetaProductFromLoadedProducts(StoreManager::PRODUCT_CRYSTALS_BAG), "shop",
                   [&](const auto& result) { heard.emplace_back(result->status, result->isToCome); });
    if (needsApproval) tell(1, "n1");
    Phone::reply(2, Store::R_STORE_VERIFY_RECP, check, 1);
    pass(5);
    EXPECT_GT(core().getInventory().getCrystals(), before);
    EXPECT_TRUE(store.isInPurchaseFlow()) << "the next one is still being paid for";
    pass(61);
    EXPECT_EQ(heard.size(), 2u) << "nor is it waited for without end";
  }
}

}  // namespace
}  // namespace kvlib
