#include <chrono>
#include <filesystem>
#include <thread>

#include "GCore/core/FBManager.h"
#include "GCore/core/GroupTestManager.h"
#include "GCore/core/ICardBooster.h"
#include "GCore/core/MissionState.h"
#include "GCore/core/RejimManager.h"
#include "GCore/core/Tallyforge.h"
#include "GCore/economy/Daily.h"
#include "GCore/economy/HomeBase.h"
#include "GCore/economy/OfferInfo.h"
#include "GCore/economy/OfferManager.h"
#include "GCore/economy/SlotsMasterInternal.h"
#include "GCore/economy/Timeline.h"
#include "GCore/economy/Troopers.h"
#include "NativeComm/components/Store.h"
#include "NativeComm/storage2/CloudLogStorage2.h"
#include "NativeComm/util/Disk.h"
#include "base/Clock.h"
#include "base/Random.h"
#include "base/Tasks.h"
#include "engine/core/Preferences.h"
#include "tests/GCore/HostedServer.h"
#include "tests/GCore/Phone.h"
#include "tests/GCore/economy/StoreGame.h"

namespace kvlib {
namespace {

using Mood = HostedServer::Mood;
using Result = std::shared_ptr<ChestOpenResult>;
using Heard = std::function<void(bool)>;

constexpr int HOUR = 3600;

// Whatever goes wrong around the game: it goes on, and the player gets what is his exactly once.
class BadDaysTest : public StoreGame {
 protected:
  void SetUp() override {
    StoreGame::SetUp();
    for (const char* id : {"w_pi", "g_gt", "w_m16", "g_mol"}) card(id).setSimulationParams(1, 1);
    for (int i = 0; i < 4; ++i) play("Act1", i);  // past the chests of the tutorial
    core().getSlotsMasterInternal().getData().remove("s_1");
    own(5000, 50000);
    pass(5);  // until the server knows him
    ASSERT_TRUE(core().getTallyforgeId());
  }
  SlotsMasterInternal& slots() { return core().getSlotsMasterInternal(); }
  std::shared_ptr<Chest> chest() { return slots().getChestAtSlot(ChestSlot::Slot1); }

  // An epic chest on the first slot, whose timer has run for so long.
  void placeChest(int hoursSinceStart = -1) {
    slots().getData().remove("s_2");
    const Chest::Contents contents{
        .rarity = Rarity::Epic, .tier = 1, .gold = 50, .slotsData = Json::list({0, 0, 1, 1, 2})};
    const auto made = slots().createChestAtTempSlot(contents, false, false);
    const auto placed = slots().moveChestOnSlot(ChestSlot::Slot1, *made);
    if (hoursSinceStart < 0) return;
    placed->startTimer([](bool ok) { ASSERT_TRUE(ok); });
    pass(1);
    sleep(hoursSinceStart * HOUR + 1);
  }

  // What a killed game leaves, and the next one finds.
  void copyFilesTo(const TestFolder& left) {
    for (const auto& file : std::filesystem::directory_iterator(folder())) {
      if (file.is_regular_file() && file.path().extension() != ".tmp") copy(file.path(), left.path());
    }
  }
  void startFrom(const TestFolder& left) {
    for (const auto& file : std::filesystem::directory_iterator(folder())) remove_all(file.path());
    std::filesystem::copy(left.path(), folder());
    start();
  }

  void tryEverything();

  HostedServer server;
};

// --- the server ---

struct Errand {
  const char* name;
  std::function<void()> prepare;
  std::function<void(const Heard&)> run;
  std::function<int()> have;  // more by `gain` once it was done
  int gain = 1;
  bool isNewEachTime = false;  // asked twice, it is done twice
};

class ErrandsTest : public BadDaysTest {
 protected:
  std::vector<Errand> errands() {
    FBManager& missions = core().getFBManager();
    const auto chestGold = [this] { return inventory().getGold(); };
    return {
        {"collect the rewards of a mission",
         [this, &missions] {
           missions.startMission(
               MissionType::Daily, [](auto mission, auto) { ASSERT_TRUE(mission); }, nullptr);
           pass(1);
           play("Endless1", 0, false);
           sleep(25 * HOUR);
         },
         [&missions](const Heard& heard) {
           missions.loadEndCycleRewards(
               [heard](std::shared_ptr<EndCycleRewards> rewards) { heard(rewards && rewards->consume()); });
         },
         [&missions] {
           int closed = 0;
           for (const auto& each : missions.getCycles().entries()) closed += each.value.get("c") == Json(true);
           return closed;
         }},
        {"read a leaderboard", [] {},
         [&missions](const Heard& heard) {
           missions.loadScores(MissionType::Daily, 800, false, [heard](bool ok, auto...) { heard(ok); });
         },
         [] { return 0; }, 0},
        {"start a chest", [this] { placeChest(); }, [this](const Heard& heard) { chest()->startTimer(heard); },
         [this] { return chest() && chest()->hasStartedTimer() ? 1 : 0; }},
        {"open a chest", [this] { placeChest(48); },
         [this](const Heard& heard) { chest()->openChest([heard](bool ok, Result) { heard(ok); }); }, chestGold, 50},
        {"open a chest for crystals", [this] { placeChest(1); },
         [this](const Heard& heard) {
           const int crystals = inventory().getCrystals(), price = chest()->getOpenPriceInCrystals();
           chest()->openChestWithCrystals([=, this](bool ok, auto, Result) {
             EXPECT_EQ(inventory().getCrystals(), ok ? crystals - price : crystals);
             heard(ok);
           });
         },
         chestGold, 50},
        {"shorten a chest for the second time",
         [this] {
           placeChest(0);
           chest()->watchAd([](bool ok) { ASSERT_TRUE(ok); });
           pass(4);
         },
         [this](const Heard& heard) { chest()->watchAd(heard); },
         [this] { return chest() ? chest()->getAdsCount() : 0; }},
        {"claim tokens", [this] { sleep(7 * HOUR); },
         [this](const Heard& heard) {
           core().getDailyReward()->claim(Daily::Reward::Tokens, [heard](const auto& result) { heard(result.status); });
         },
         [this] { return core().getDailyReward()->getSpecialPoints(); }, 3},
        {"start a mission", [] {},
         [&missions](const Heard& heard) {
           missions.startMission(
               MissionType::Daily, [heard](auto mission, auto) { heard(mission != nullptr); }, nullptr);
         },
         [this] { return core().getHomeBase().getPlays(); }, 1, true},
    };
  }
};

TEST_F(ErrandsTest, EachEndsOnceAndIsDoneOnceWhateverTheServerDoes) {
  struct Day {
    Mood mood;
    const char* nonsense = "";
  };
  const Day days[] = {{Mood::Silent},
                      {Mood::Gone},
                      {Mood::Nonsense, ""},
                      {Mood::Nonsense, "<html>502</html>"},
                      {Mood::Nonsense, "null"},
                      {Mood::Nonsense, "[7]"},
                      {Mood::Nonsense, "{}"},
                      {Mood::Nonsense, R"({"s":"1","d":7,"t":"x"})"},
                      {Mood::Nonsense, R"({"s":0,"d":{"2_x":"{","x":1},"t":-5,"i":7})"},
                      {Mood::Nonsense, R"({"w":1,"g":[],"c":{},"s":1e99,"t":null,"r":5})"}};
  const size_t count = errands().size();
  for (size_t i = 0; i < count; ++i) {
    for (const Day& day : days) {
      const Errand errand = errands()[i];
      SCOPED_TRACE(std::string(errand.name) + ", mood " + std::to_string(static_cast<int>(day.mood)) + day.nonsense);
      errand.prepare();
      const int before = errand.have();
      std::vector<bool> heard;
      const auto hear = [&heard](bool ok) { heard.push_back(ok); };

      server.setMood(day.mood, day.nonsense);
      errand.run(hear);
      core().toggleSound();  // the player does other things meanwhile
      pass(10);
      ASSERT_EQ(heard.size(), 1u);
      EXPECT_EQ(errand.have(), before + (heard[0] ? errand.gain : 0));

      server.setMood(Mood::Well);
      if (!heard[0]) {
        sleep(7 * HOUR);
        errand.run(hear);
        pass(10);
        EXPECT_EQ(heard, (std::vector<bool>{false, true}));
      }
      EXPECT_EQ(errand.have(), before + errand.gain);
    }
  }
  errors.clear();  // about the nonsense
}

class LateAnswersTest : public ErrandsTest {
 protected:
  Phone phone;
};

// A slow server: the player grows impatient, goes on playing, or meets the progress of his other phone.
TEST_F(LateAnswersTest, FindAGameThatWentOn) {
  std::vector<bool> heard;
  const auto hear = [&heard](bool ok) { heard.push_back(ok); };
  std::string elsewhere;
  const std::pair<const char*, std::function<void(const Errand&)>> others[] = {
      {"asks again", [&](const Errand& errand) { errand.run(hear); }},
      {"plays", [this](const Errand&) { play("Act1", 0, false); }},
      {"meets his other phone",
       [&](const Errand&) {
         phone.saveElsewhere(elsewhere);
         core().onResume();
       }},
  };
  const size_t count = errands().size();
  for (size_t i = 0; i < count; ++i) {
    for (const auto& [other, meanwhile] : others) {
      const Errand errand = errands()[i];
      SCOPED_TRACE(std::string(errand.name) + ", " + other);
      errand.prepare();
      core().getTransactionsLog().commit();
      pass(1);
      elsewhere = *phone.savedGame;
      const int before = errand.have();
      heard.clear();

      server.setMood(Mood::Slow);
      errand.run(hear);
      pass(1);
      EXPECT_THAT(heard, testing::IsEmpty());
      meanwhile(errand);
      pass(5);
      server.setMood(Mood::Well);
      pass(10);
      const size_t asked = other == others[0].first ? 2 : 1;
      EXPECT_EQ(heard.size(), asked);
      EXPECT_THAT(heard, testing::Contains(true));
      EXPECT_EQ(errand.have(), before + errand.gain * (errand.isNewEachTime ? static_cast<int>(asked) : 1));
    }
  }
}

// The process ends while the server is asked, before or after it has done its part.
TEST_F(ErrandsTest, EachIsDoneOnceAlsoWhenTheGameEndsMeanwhile) {
  const size_t count = errands().size();
  for (size_t i = 0; i < count; ++i) {
    for (const bool serverHeard : {false, true}) {
      SCOPED_TRACE(std::string(errands()[i].name) + (serverHeard ? ", heard" : ", not heard"));
      errands()[i].prepare();
      const int before = errands()[i].have();
      server.setMood(serverHeard ? Mood::Gone : Mood::Silent);
      errands()[i].run([](bool) {});
      pass(0.3f);
      stop();
      server.setMood(Mood::Well);
      start();
      pass(1);
      EXPECT_EQ(errands()[i].have(), before);
      sleep(7 * HOUR);
      bool isDone = false;
      errands()[i].run([&](bool ok) { isDone = ok; });
      pass(10);
      EXPECT_TRUE(isDone);
      EXPECT_EQ(errands()[i].have(), before + errands()[i].gain);
    }
  }
}

TEST_F(BadDaysTest, TheServerHearsOfEverythingInTheEnd) {
  pause();
  resume();
  pass(1);
  server.takeEvents();
  const int gold = inventory().getGold();
  for (const Mood mood : {Mood::Silent, Mood::Nonsense, Mood::Silent, Mood::Well}) {
    server.setMood(mood, "{}");
    for (int i = 0; i < 5; ++i) {
      inventory().addGold(1, false, true, false);
      pass(1);
    }
    pause();
    resume();
    pass(100);
    if (mood != Mood::Well) restart();
  }
  pass(HOUR);
  int expected = gold;
  for (const Json& each : server.takeEvents()) {
    if (each.get("t") == Json(int64_t{2})) EXPECT_EQ(each.get("v").asInt64(), expected++);
  }
  EXPECT_EQ(expected, gold + 20);
  errors.clear();
}

TEST_F(BadDaysTest, AMissionsResultCountsThoughItsAnswerWasLostAndTheGameEnded) {
  int endTime = 0, least = 0;
  for (const Mood mood : {Mood::Silent, Mood::Gone}) {
    core().getFBManager().startMission(
        MissionType::Daily, [](auto mission, auto) { ASSERT_TRUE(mission); }, nullptr);
    pass(1);
    server.setMood(mood);
    play("Endless1", 0, false);
    restart();
    FBManager& missions = core().getFBManager();
    EXPECT_EQ(missions.getMedalsForOldestNonCompletedCycle(MissionType::Daily, endTime, least), 0);
    server.setMood(Mood::Well);
    inventory().addGold(1, false, true, false);  // something to tell the server
    pass(100);
    EXPECT_GT(missions.getMedalsForOldestNonCompletedCycle(MissionType::Daily, endTime, least), 0);
    EXPECT_EQ(core().getTransactionsLog().get(Tallyforge::PREF_RESULTS).size(), 0u);
    missions.getCycles().clear();
  }
}

// --- the end of the game between paying and granting ---

// At each save the game could end: whatever it holds must be paid and granted, or neither.
TEST_F(BadDaysTest, NoSaveHoldsHalfADeal) {
  loadProducts();
  ASSERT_TRUE(inventory().boostersAvailable());
  inventory().addTokens(5000, false, true, false);
  placeChest(1);
  card("w_pi").addCount(100);
  Result opened;
  chest()->openChestWithCrystals([&](bool, auto, Result result) { opened = result; });
  pass(2);
  ASSERT_TRUE(opened && opened->canDoubleCards());
  placeChest(1);
  StoreManager::Catalogue packs;
  store().initMetaProductPack(packs, nullptr, "loc_rare");
  const auto chests = BaseOffer::createNewOffer(core().getOfferManager(), OfferType::Chests);
  ASSERT_TRUE(chests->initialize(OfferInfo(7200, 200, Rarity::Epic, 1), nullptr, nullptr, OfferSlot::HomeSlot1));

  const auto gold = [this] { return inventory().getGold(); };
  const auto crystals = [this] { return inventory().getCrystals(); };
  const auto tokens = [this] { return inventory().getTokens(); };
  struct Deal {
    const char* name;
    std::function<int()> purse, goods;
    std::function<void()> make;
  };
  const auto buy = [this](const char* id) { return [this, id] { store().purchase(product(id), "shop"); }; };
  const Deal deals[] = {
      {"a card's level", gold, [this] { return card("w_pi").getLevel(); },
       [this] { card("w_pi").upgrade()->hasSuccess(); }},
      {"a booster", tokens, [this] { return card("b_ve").boosterGetActivationCount(); },
       [this] { card("b_ve").boosterBuyActivation(PurchaseSource::MapScreen)->hasSuccess(); }},
      {"a slot", crystals, [this] { return slots().isSlotLocked(ChestSlot::Slot3) ? 0 : 1; },
       [this] { slots().purchaseSlot(ChestSlot::Slot3)->hasSuccess(); }},
      {"the home base", crystals, [this] { return core().getHomeBase().getLevel(); },
       [this] { core().getHomeBase().purchaseUpgrade()->hasSuccess(); }},
      {"gold", crystals, gold, buy("g_fistful")},
      {"tokens", crystals, tokens, buy("t_box")},
      {"a chest of the store", crystals, [this] { return product("c_epic")->isChestReadyForOpen() ? 1 : 0; },
       buy("c_epic")},
      {"the card of the day", gold, [this] { return product("ca_1")->cardMeta->card().getTotalCount(); }, buy("ca_1")},
      {"a pack with chests", crystals, gold,
       [&] { packs["loc_rare"]->purchase(store(), core(), "home")->hasSuccess(); }},
      {"three chests of the home screen", crystals, gold, [&] { chests->purchase()->hasSuccess(); }},
      {"a chest opened at once", crystals, gold, [this] { chest()->openChestWithCrystals([](bool, auto, Result) {}); }},
      {"everything in it twice", crystals, gold, [&] { opened->doubleCards(core())->hasSuccess(); }},
  };
  for (const Deal& deal : deals) {
    pass(1);
    const int before = deal.purse(), had = deal.goods();
    std::vector<std::pair<int, int>> saves;
    core().getTransactionsLog().setOnDataLoadCommitCB(
        nullptr, [&](const Json&) { saves.emplace_back(deal.purse(), deal.goods()); });
    deal.make();
    pass(2);
    core().getTransactionsLog().setOnDataLoadCommitCB(nullptr, nullptr);
    EXPECT_THAT(saves, testing::Each(testing::AnyOf(std::pair(before, had), std::pair(deal.purse(), deal.goods()))))
        << deal.name;
    EXPECT_FALSE(saves.empty()) << deal.name;
    EXPECT_LT(deal.purse(), before) << deal.name;
    EXPECT_GT(deal.goods(), had) << deal.name;
  }
}

// Killed when the server is asked or told, the game finds on its disk what was there at that moment.
TEST_F(BadDaysTest, AChestIsNeitherLostNorPaidTwiceWhenTheGameIsKilled) {
  struct SlowDisk : NativeComm::util::Disk {  // the server is faster
    SlowDisk() { replace(this); }
    ~SlowDisk() override { replace(nullptr); }
    int create(const std::string& path) override {
      std::this_thread::sleep_for(std::chrono::milliseconds(20));
      return Disk::create(path);
    }
  };
  for (const int killedAt : {0, 1}) {
    SCOPED_TRACE(killedAt == 0 ? "asking for the chest" : "reporting it");
    placeChest(48);
    pass(200);  // until the server knows all events
    const int gold = inventory().getGold();
    const TestFolder left;
    int requests = 0;
    server.onRequest = [&] {
      if (requests++ == killedAt) copyFilesTo(left);
    };
    {
      const SlowDisk disk;
      chest()->openChest([&](bool ok, Result) {
        EXPECT_TRUE(ok);
        if (killedAt == 0) server.setMood(Mood::Silent);  // it hears no more of this process
      });
      pass(2);
      stop();
    }
    ASSERT_GT(requests, killedAt);
    server.onRequest = nullptr;
    server.setMood(Mood::Well);
    startFrom(left);

    if (killedAt == 0) {
      const auto other = slots().moveChestOnSlot(
          ChestSlot::Slot2, *slots().createChestAtTempSlot({.rarity = Rarity::Epic, .tier = 1}, false, false));
      other->startTimer([](bool ok) { EXPECT_TRUE(ok); });  // the server's list of running chests comes along
      pass(2);
      ASSERT_TRUE(chest());
      EXPECT_EQ(inventory().getGold(), gold);
      chest()->openChest([](bool ok, Result) { EXPECT_TRUE(ok); });
      pass(2);
    }
    EXPECT_EQ(inventory().getGold(), gold + 50);
    restart();
    EXPECT_FALSE(chest());
    EXPECT_EQ(inventory().getGold(), gold + 50);
  }
}

// Killed at any time later, the game begins with the weapon and the hero that were chosen last.
TEST_F(BadDaysTest, AChoiceIsOnTheDiskAMomentLater) {
  core().getTroopers().unlock({Troopers::TROOPER_RIVU});
  const std::pair<std::function<void()>, std::function<bool()>> choices[] = {
      {[this] { card("w_m16").equip(); }, [this] { return card("w_m16").isEquipped(); }},
      {[this] { core().getTroopers().setCurrentTrooper(Troopers::TROOPER_RIVU); },
       [this] { return core().getTroopers().getCurrentTrooper() == Troopers::TROOPER_RIVU; }}};
  for (const auto& [choose, isKept] : choices) {
    pass(200);  // until nothing else is to be saved
    choose();
    pass(1);
    base::Tasks::waitUntilIdle();
    const TestFolder left;
    copyFilesTo(left);
    stop();
    startFrom(left);
    EXPECT_TRUE(isKept());
  }
}

// --- the disk ---

TEST_F(BadDaysTest, WhatFindsNoRoomIsThereAtTheNextStart) {
  struct FullDisk : NativeComm::util::Disk {
    FullDisk() { replace(this); }
    ~FullDisk() override { replace(nullptr); }
    long write(int, std::string_view) override { return errno = ENOSPC, -1; }
  };
  constexpr const char* PACK = "com.kestrova.mirewake.d_pack";
  loadProducts();
  placeChest(48);
  core().getTransactionsLog().commit();
  pass(200);
  const int crystals = inventory().getCrystals(), gold = inventory().getGold();
  {
    const FullDisk disk;
    for (int i = 0; i < 2; ++i) EXPECT_FALSE(deliver(PACK, "order-1")) << "the store must keep it";
    chest()->openChest([](bool ok, Result) { EXPECT_FALSE(ok); });
    pass(200);
    EXPECT_FALSE(core().canSave());
    stop();
  }
  errors.clear();
  start();
  EXPECT_EQ(inventory().getCrystals(), crystals);
  EXPECT_TRUE(deliver(PACK, "order-1"));
  EXPECT_GT(inventory().getCrystals(), crystals);
  ASSERT_TRUE(chest());
  chest()->openChest([](bool ok, Result) { EXPECT_TRUE(ok); });
  pass(2);
  EXPECT_EQ(inventory().getGold(), gold + 50);
}

// --- the clock ---

// Players set it forward to skip waits, and computers with two systems do it by themselves.
TEST_F(BadDaysTest, AClockThatWasAheadOnceLocksNothing) {
  const double now = base::Clock::unixSeconds();
  const auto takeAll = [this] {
    loadProducts();
    EXPECT_LE(product("ca_1")->getTimeLeft(), 24 * HOUR);
    ASSERT_TRUE(product("d_free")->canPurchaseProduct());
    store().purchase(product("d_free"), "shop");
    core().getDailyReward()->claim(Daily::Reward::Tokens, [](const auto& result) { EXPECT_TRUE(result.status); });
    bool isSold = false;
    core().getOfferManager().getOfferAtSlot(OfferSlot::HomeSlot1, [&](std::shared_ptr<BaseOffer> offer, bool) {
      EXPECT_GT(offer->getTimeLeft(), 0);
      isSold = offer->purchase()->hasSuccess();
    });
    EXPECT_TRUE(isSold);
    pass(2);
  };
  base::Clock::setWall(now + 365.0 * 24 * HOUR);
  takeAll();
  base::Clock::setWall(now + HOUR);
  takeAll();

  base::Clock::setWall(now + 365.0 * 24 * HOUR);  // an offer that is still there when he puts the clock right
  core().getOfferManager().getOfferAtSlot(OfferSlot::HomeSlot1, [](auto, bool isNew) { EXPECT_TRUE(isNew); });
  base::Clock::setWall(now + 2 * HOUR);
  core().getOfferManager().getOfferAtSlot(OfferSlot::HomeSlot1, [](auto, bool isNew) { EXPECT_TRUE(isNew); });
}

// --- two devices ---

class TwoDevicesTest : public BadDaysTest {
 protected:
  // The other phone has nothing but this copy from the cloud.
  void goOnElsewhere(const std::string& copy) {
    stop();
    for (const auto& file : std::filesystem::directory_iterator(folder())) std::filesystem::remove(file.path());
    engine::Preferences::get("");  // without a game there are none: the next one reads its own
    phone.savedGame = copy;
    start();
  }
  // Two phones go on from one save, apart. Then they meet twice, and `first` hears of the other one first.
  void playApart(const std::function<void()> (&play)[2], int first, const std::function<void()>& check) {
    const auto save = [this] {
      core().getTransactionsLog().commit();
      pass(3);
    };
    save();
    const std::string common = *phone.savedGame;
    std::unique_ptr<TestFolder> files[2];
    const auto putAway = [&](int device) {
      stop();
      files[device] = std::make_unique<TestFolder>();
      copyFilesTo(*files[device]);
    };
    std::string saves[2];
    for (const int device : {0, 1}) {
      goOnElsewhere(common);
      pass(3);
      play[device]();
      save();
      saves[device] = *phone.savedGame;
      putAway(device);
    }
    phone.savedGame = saves[1 - first];
    for (const int device : {first, 1 - first, first, 1 - first}) {
      startFrom(*files[device]);
      pass(5);
      check();
      save();
      putAway(device);
    }
    start();
    pass(5);
  }
  Phone phone;
};

TEST_F(TwoDevicesTest, ANewPhoneHasAllThatTheOldOneHad) {
  core().getDailyReward()->setSpecialPoints(5);  // each device has its own, where two of them are played on
  core().getTransactionsLog().commit();
  pass(2);
  goOnElsewhere(std::string(*phone.savedGame));
  EXPECT_EQ(core().getDailyReward()->getSpecialPoints(), 5);
}

// Both take the same rewards and buy the same things before they know of each other.
TEST_F(TwoDevicesTest, WhatBothHaveTakenCountsOnce) {
  for (int i = 0; i < 6; ++i) play("Act1", i);
  card("w_pi").addCount(20);
  core().getXPTimeline().setProgressSeen();
  inventory().addXP(20000, false);
  inventory().addMedals(25, false);
  own(20000, 50000);
  ICard& vest = card("b_ve");
  vest.upgradeToNextLevel();
  vest.boosterTutorialAddActivations();
  loadProducts();
  store().purchase(product("c_leg"), "shop");
  core().getFBManager().startMission(
      MissionType::Daily, [](auto mission, auto) { EXPECT_TRUE(mission); }, nullptr);
  pass(2);
  play("Endless1", 0, false);
  sleep(48 * HOUR);
  const auto atHome = [this](const Action<BaseOffer&>& see) {
    core().getOfferManager().getOfferAtSlot(OfferSlot::HomeSlot2, [&](auto offer, bool) { see(*offer); });
  };
  atHome([](BaseOffer&) {});
  const auto act = [&] {
    loadProducts();
    for (const char* id : {"ca_1", "d_free", "g_free"}) store().purchase(product(id), "shop");
    EXPECT_TRUE(deliver("com.kestrova.mirewake.d_pack", "order-1"));
    product("c_leg")->chest()->openChest([](bool ok, Result) { EXPECT_TRUE(ok); });
    atHome([](BaseOffer& offer) { EXPECT_TRUE(offer.purchase()->hasSuccess()); });
    card("b_ve").boosterActivate();
    core().getFBManager().setRewardsCallback([](auto rewards) { EXPECT_TRUE(rewards->consume()); });
    core().getFBManager().tryLoadRewards();
    pass(2);
    EXPECT_GT(core().getXPTimeline().setProgressSeen().size(), 5u);
    slots().getChestAtSlot(ChestSlot::Star)->openChest([](bool ok, Result) { EXPECT_TRUE(ok); });
    EXPECT_TRUE(card("w_pi").upgrade()->hasSuccess());
    EXPECT_TRUE(slots().purchaseSlot(ChestSlot::Slot3)->hasSuccess());
    EXPECT_TRUE(core().getHomeBase().purchaseUpgrade()->hasSuccess());
    core().getTransactionsLog().commit();
    pass(2);
  };
  core().getTransactionsLog().commit();
  pass(2);
  const std::string common = *phone.savedGame;
  act();
  const std::string there = *phone.savedGame;
  const int gold = inventory().getGold(), crystals = inventory().getCrystals();

  goOnElsewhere(common);
  sleep(600);
  act();
  phone.saveElsewhere(there);
  core().onResume();
  pass(3);
  EXPECT_NEAR(inventory().getGold(), gold, 50);  // that of the chests is drawn on each of them
  EXPECT_EQ(inventory().getCrystals(), crystals);
  EXPECT_EQ(card("b_ve").boosterGetActivationCount(), 1);
}

TEST_F(TwoDevicesTest, CardsWonOnBothAddUp) {
  for (const int first : {0, 1}) {
    SCOPED_TRACE(first);
    Json record = card("w_pi").getCardStorage();
    record.set(ICard::PREF_COUNT, card("w_pi").getTotalCount() + 50);  // all that an older game writes
    const int before = card("w_pi").getTotalCount(), forLevel = card("w_pi").getCountForNextLevel();
    const auto win = [&](int count) {
      return [&, count] {
        inventory().addCardCount(card("w_pi"), count);
        card("w_pi").upgradeToNextLevel();
        const auto deal = inventory().onlyOnce("gift_" + std::to_string(first));
        inventory().addCardCount(card("w_pi"), 5);
      };
    };
    playApart({win(10), win(30)}, first,
              [&] { EXPECT_EQ(card("w_pi").getTotalCount(), before + 10 + 30 + forLevel + 5); });
  }
}

// It doesn't know who has won what, so that stays as it was when it first came there, while it takes over the counts.
TEST_F(TwoDevicesTest, AnOlderGameOnTheOtherPhoneMultipliesNoCards) {
  ICard& pistol = card("w_pi");
  const auto win = [&] {
    inventory().addCardCount(pistol, 10);
    core().getTransactionsLog().commit();
    pass(3);
    return core().getTransactionsLog().getData().copy();
  };
  constexpr auto SHARES = NativeComm::storage2::CloudLogStorage2::SHARES;
  const Json before = win();
  Json there = win();
  const int count = pistol.getTotalCount();
  there.set(SHARES, before.get(SHARES));
  phone.saveElsewhere(Phone::saved(there));
  core().onResume();
  pass(3);
  EXPECT_EQ(pistol.getTotalCount(), count);
}

TEST_F(TwoDevicesTest, OnlyTheBoostersThatWereUsedAreGone) {
  constexpr char PREPARE = 'p', TAKE_BACK = 't', USE = 'u';
  const auto prepared = [this] { return card("b_ve").boosterIsActive() ? 1 : 0; };
  const auto stored = [this] { return card("b_ve").boosterGetActivationCount(); };
  card("b_ve").upgradeToNextLevel();
  struct Case {
    int owned;
    std::string here, there;
    bool isOld = false;  // one is prepared already, by a game that took it out of the stored ones
  };
  for (const Case& each : {Case{2, "p", "p"}, Case{2, "pu", "p"}, Case{2, "ptp", "pu"}, Case{1, "pu", "p"},
                           Case{2, "u", "u", true}, Case{2, "t", "u", true}}) {
    for (const int first : {0, 1}) {
      SCOPED_TRACE(each.here + "|" + each.there + ", " + std::to_string(first));
      auto& vest = dynamic_cast<ICardBooster&>(card("b_ve"));
      if (prepared()) vest.boosterDeactivate();
      vest.addActivations(each.owned - stored() - each.isOld, 0, PurchaseSource::None);
      if (each.isOld) core().getTransactionsLog().setTimedValue("bcai_b_ve", true);
      const auto play = [&](const std::string& acts) {
        return [&, acts] {
          for (const char act : acts) {
            sleep(60);
            if (act == PREPARE) card("b_ve").boosterActivate();
            if (act == TAKE_BACK) card("b_ve").boosterDeactivate();
            if (act == USE) inventory().clearActiveBoosterCards(LevelType::Normal);
          }
        };
      };
      const auto used = std::ranges::count(each.here + each.there, USE);
      playApart({play(each.here), play(each.there)}, first,
                [&] { EXPECT_EQ(stored() + prepared(), each.owned - used); });
      const int before = prepared();
      dynamic_cast<ICardBooster&>(card("b_ve")).addActivations(1, 0, PurchaseSource::None);
      EXPECT_EQ(prepared(), before) << "only the player prepares one";
    }
  }
}

TEST_F(TwoDevicesTest, AChestOfTheStoreIsPaidOnceAndNeverLost) {
  constexpr char OTHER = 'x', BUY = 'b', OPEN = 'o', FORGET = 'f';
  struct Case {
    std::string here, there;
    int waiting;
  };
  for (const Case& each :
       {Case{"b", "b", 1}, Case{"b", "xb", 1}, Case{"bo", "b", 0}, Case{"bo", "bo", 0}, Case{"bof", "b", 0}}) {
    for (const int first : {0, 1}) {
      SCOPED_TRACE(each.here + "|" + each.there + ", " + std::to_string(first));
      loadProducts();
      EXPECT_FALSE(product("c_leg")->isChestReadyForOpen());  // home asks, too: from then on the next one lies there
      const int price = store().getPriceInCrystalsForChestProduct("c_leg", true);
      own(price + 1, 0);
      const auto play = [&](const std::string& acts) {
        return [&, acts] {
          loadProducts();
          for (const char act : acts) {
            if (act == OTHER) slots().getData().remove("s_10");  // as when the chests get better
            if (act == BUY) store().purchase(product("c_leg"), "shop");
            if (act == FORGET) slots().getDeletedChestsList().clear();  // as when twenty others were opened since
            if (act == OPEN) product("c_leg")->chest()->openChest([](bool ok, Result) { EXPECT_TRUE(ok); });
          }
        };
      };
      playApart({play(each.here), play(each.there)}, first, [&] {
        loadProducts();
        EXPECT_EQ(inventory().getCrystals(), 1);
        EXPECT_EQ(product("c_leg")->isChestReadyForOpen(), each.waiting == 1);
      });
      loadProducts();
      if (each.waiting) product("c_leg")->chest()->openChest([](bool ok, Result) { EXPECT_TRUE(ok); });
    }
  }
}

// The same player goes on from one save on two phones; then they meet.
TEST_F(TwoDevicesTest, WhatOneHasTakenTheOtherDoesNotTakeAgain) {
  core().getXPTimeline().setProgressSeen();
  placeChest(48);
  inventory().addXP(3000, false);
  core().getTransactionsLog().commit();
  pass(2);
  const std::string common = *phone.savedGame;
  const int gold = inventory().getGold(), crystals = inventory().getCrystals();

  sleep(10);
  chest()->openChest([](bool ok, Result) { EXPECT_TRUE(ok); });
  pass(2);
  EXPECT_FALSE(core().getXPTimeline().setProgressSeen().empty());
  EXPECT_TRUE(slots().purchaseSlot(ChestSlot::Slot3)->hasSuccess());
  core().getTransactionsLog().commit();
  pass(2);
  const std::string there = *phone.savedGame;
  const int goldThere = inventory().getGold() - gold, crystalsThere = inventory().getCrystals() - crystals;
  const int pistols = card("w_pi").getTotalCount();

  goOnElsewhere(common);
  ASSERT_TRUE(chest());
  EXPECT_EQ(inventory().getGold(), gold);
  sleep(100);
  inventory().addGold(7, false, true, false);
  pass(2);
  phone.saveElsewhere(there);
  core().onResume();
  pass(3);

  EXPECT_EQ(inventory().getGold(), gold + goldThere + 7);
  EXPECT_EQ(inventory().getCrystals(), crystals + crystalsThere);
  EXPECT_EQ(card("w_pi").getTotalCount(), pistols);
  EXPECT_FALSE(chest()) << "opened there";
  EXPECT_TRUE(core().getXPTimeline().setProgressSeen().empty());
  EXPECT_FALSE(slots().isSlotLocked(ChestSlot::Slot3));
}

// Both have the chest and reach the game's server, but the cloud doesn't tell one of the other.
TEST_F(TwoDevicesTest, AChestThatBothOpenGivesItsContentOnce) {
  placeChest(48);
  pass(2);
  const std::string common = *phone.savedGame;
  const int gold = inventory().getGold();
  chest()->openChest([](bool ok, Result) { EXPECT_TRUE(ok); });
  pass(2);
  const std::string there = *phone.savedGame;

  goOnElsewhere(common);
  ASSERT_TRUE(chest());
  chest()->openChest([](bool ok, Result) { EXPECT_FALSE(ok); });
  pass(2);
  EXPECT_EQ(inventory().getGold(), gold);
  EXPECT_FALSE(chest());

  phone.saveElsewhere(there);
  core().onResume();
  pass(3);
  EXPECT_EQ(inventory().getGold(), gold + 50);
}

// He played and bought on a new phone before he signed in there, where his own game waited for him.
TEST_F(TwoDevicesTest, CrystalsPaidForBeforeTheFirstSignInComeAlongOnce) {
  using NativeComm::components::GameLib;
  using NativeComm::components::Store;
  constexpr const char *SET = StoreManager::PRODUCT_CRYSTALS_STACK, *PACK = StoreManager::PRODUCT_CRYSTALS_BUCKET;
  EXPECT_TRUE(deliver(SET, "order-1"));
  const std::string account = *phone.savedGame;
  const auto [crystals, gold] = crystalsAndGold();
  EXPECT_TRUE(deliver(PACK, "order-2"));
  const std::string there = *phone.savedGame;
  const int bought = inventory().getCrystals() - crystals;

  const auto signIn = std::exchange(phone.answers[{1, GameLib::INIT_LOGIN}], [](const Phone::Message&) {
    Phone::reply(1, GameLib::R_LOGIN, 0, GameLib::ERROR);
  });
  goOnElsewhere(account);
  ASSERT_LT(inventory().getCrystals(), crystals) << "a new game";
  play("Act1", 0);
  loadProducts();
  EXPECT_TRUE(deliver(SET, "order-1")) << "both are handed it";
  phone.answers[{2, Store::STORE_PAY}] = [](const Phone::Message&) {};
  store().purchase(product(PACK), "shop",
                   [this](const auto&) { EXPECT_TRUE(inventory().spendCrystals(1000, "hero", true)); });
  EXPECT_TRUE(deliver(PACK, "order-2"));

  const auto save = std::exchange(phone.answers[{1, GameLib::SET_STORAGE_DATA}], [](const Phone::Message& question) {
    Phone::reply(1, GameLib::R_SET_STORAGE_DATA, question.reqId, 2);
  });
  phone.answers[{1, GameLib::INIT_LOGIN}] = signIn;
  for (const char* each : {"the cloud takes nothing", "killed before the save", "at last"}) {
    SCOPED_TRACE(each);
    stop();
    if (each == std::string("killed before the save")) {
      for (const auto& file : std::filesystem::directory_iterator(folder())) {
        if (file.path().string().find("_ume1") != std::string::npos) EXPECT_TRUE(remove(file.path()));
      }
    }
    if (each == std::string("at last")) phone.answers[{1, GameLib::SET_STORAGE_DATA}] = save;
    start();
    pass(20);
    EXPECT_EQ(crystalsAndGold(), std::pair(crystals + bought, gold));
  }
  phone.saveElsewhere(there);  // which was handed the second order, too
  core().onResume();
  pass(3);
  EXPECT_EQ(crystalsAndGold(), std::pair(crystals + bought, gold));
}

// Before his first sign-in he was another player for the game's server.
TEST_F(TwoDevicesTest, ARunningChestOutlastsTheNumberUnderWhichItWasStarted) {
  placeChest(1);
  core().getTransactionsLog().commit();
  pass(2);
  phone.saveElsewhere(Phone::saved(base::parseJson(R"({"tlfri":"99","pi":{"strs":50},"wsd":{"Act2_0_s":3}})")));
  core().onResume();
  pass(3);
  ASSERT_EQ(core().getTallyforgeId(), "99");
  const auto next = slots().createChestAtTempSlot({.rarity = Rarity::Epic, .tier = 1}, false, false);
  slots().moveChestOnSlot(ChestSlot::Slot2, *next)->startTimer([](bool ok) { EXPECT_TRUE(ok); });
  pass(2);
  EXPECT_TRUE(chest());
}

// He signs in from the settings, and the game looks at his new save before the cloud has answered.
TEST_F(TwoDevicesTest, WhoSignsInLateGoesOnWithHisWholeGame) {
  using NativeComm::components::GameLib;
  core().getDailyReward()->setSpecialPoints(5);
  core().getTransactionsLog().commit();
  pass(2);
  const std::string account = *phone.savedGame;
  phone.answers[{1, GameLib::INIT_LOGIN}] = [](const Phone::Message&) {
    Phone::reply(1, GameLib::R_LOGIN, 0, GameLib::ERROR);
  };
  const auto answer = phone.answers[{1, GameLib::GET_STORAGE_DATA}];
  struct Case {
    const char* name;
    Text cloud;
    int points;
  };
  for (const Case& each :
       {Case{"his save", account, 5}, Case{"nothing", {}, 3}, Case{"error", {}, 3}, Case{"silence", {}, 3}}) {
    SCOPED_TRACE(each.name);
    goOnElsewhere("");
    play("Act1", 0);
    core().getDailyReward()->setSpecialPoints(3);
    phone.savedGame = each.cloud;
    phone.answers[{1, GameLib::GET_STORAGE_DATA}] = [&](const Phone::Message& question) {
      if (each.name == std::string("silence")) return;
      if (each.name != std::string("error")) return answer(question);
      Phone::reply(1, GameLib::R_GET_STORAGE_DATA, 0, GameLib::ERROR, 0, question.data);
    };
    Phone::reply(1, GameLib::R_LOGIN, 0, 1, 0, Json::object({{"i", Phone::PLAYER}}));
    pass(20);
    EXPECT_EQ(core().getDailyReward()->getSpecialPoints(), each.points);
    EXPECT_GT(inventory().getTotalStars(), 0);
  }
  phone.answers[{1, GameLib::GET_STORAGE_DATA}] = answer;
}

TEST_F(TwoDevicesTest, ARewardStaysWithThePlayerWhoAskedForIt) {
  using NativeComm::components::GameLib;
  core().getTransactionsLog().commit();
  pass(2);
  const int gold = inventory().getGold();
  const std::string account = *phone.savedGame;
  phone.answers[{1, GameLib::INIT_LOGIN}] = [](const Phone::Message&) {
    Phone::reply(1, GameLib::R_LOGIN, 0, GameLib::ERROR);
  };
  goOnElsewhere(account);
  pass(5);
  server.setMood(Mood::Slow);
  int answers = 0;
  core().getDailyReward()->claim(Daily::Reward::Gold, [&](const auto&) { ++answers; });
  Phone::reply(1, GameLib::R_LOGIN, 0, 1, 0, Json::object({{"i", Phone::PLAYER}}));
  pass(5);
  server.setMood(Mood::Well);
  pass(2);
  EXPECT_EQ(answers, 1);
  EXPECT_EQ(inventory().getGold(), gold);
}

// --- damaged saves ---

// What a player finds in the hub. None of it may throw.
void BadDaysTest::tryEverything() {
  core().onCherenEkran();
  core().getGT().reloadAttributes();
  for (const ChestSlot slot : {ChestSlot::Temp, ChestSlot::Slot1, ChestSlot::Slot2, ChestSlot::Star}) {
    const auto found = slots().getChestAtSlot(slot);
    if (!found || slot == ChestSlot::Temp || (found->isStarChest() && !found->canOpenStarChest())) continue;
    const auto answers = std::make_shared<int>(0);
    if (found->hasStartedTimer()) {
      found->openChestWithCrystals([answers](bool, auto, Result) { ++*answers; });
    } else {
      found->startTimer([answers](bool) { ++*answers; });
    }
    pass(2);
    EXPECT_EQ(*answers, 1) << nameOf(slot) << " " << base::writeJson(found->getData());
  }
  Daily& daily = *core().getDailyReward();
  daily.hasClaimableReward();
  for (const auto reward : {Daily::Reward::Card, Daily::Reward::Gold, Daily::Reward::Tokens, Daily::Reward::Special}) {
    bool timeExists;
    if (daily.canClaim(reward, timeExists)) daily.claim(reward, [](const auto&) {});
  }
  core().getXPTimeline().setProgressSeen();
  core().getMedalsTimeline().setProgressSeen();
  for (const auto& each : inventory().getAllCards()) {
    if (each->canUpgrade()) each->upgrade()->hasSuccess();
  }
  if (!core().getHomeBase().isMaxLevel()) core().getHomeBase().purchaseUpgrade()->hasSuccess();
  loadProducts();
  for (const char* id : {"g_fistful", "c_rar"}) store().purchase(product(id), "shop");
  if (product("ca_1")->product) store().purchase(product("ca_1"), "shop");
  for (const OfferSlot slot : {OfferSlot::HomeSlot1, OfferSlot::HomeSlot2}) {
    core().getOfferManager().getOfferAtSlot(
        slot, [](std::shared_ptr<BaseOffer> offer, bool) { offer->purchase()->hasSuccess(); });
  }
  core().getFBManager().hasNewEnemyTerritoryCycle();
  core().getFBManager().startMission(
      MissionType::Daily, [](auto, auto) {}, nullptr);
  core().getRejimManager().loadState([](const RejimState&) {});
  pause();
  resume();
  pass(2);
}

bool isMoney(const std::string& key) { return key.starts_with(NativeComm::storage2::CloudLogStorage2::KEY); }

// Puts something else, or nothing, in the place of some of the document's values.
void damage(Json document, base::MersenneTwister& random, int depth = 0) {
  static const char* const OTHERS[] = {"null", "7",    "-1",     "\"x\"", "[]",        "{}",    "true", "false",
                                       "1.5",  "\"\"", "[null]", "[7]",   "{\"i\":7}", "99999", "[[]]", "{\"c\":{}}"};
  const std::vector<Json::Entry> before = document.entries();
  for (const auto& each : before) {
    if (isMoney(each.key) || each.key == "tu_0") continue;
    if (random.range(0, 12) > 0) {
      if (depth < 3 && (each.value.isObject() || each.value.isList())) damage(each.value, random, depth + 1);
    } else if (document.isObject()) {
      if (random.range(0, 4) == 0) {
        document.remove(each.key);
      } else {
        document.set(each.key, base::parseJson(OTHERS[random.range(0, static_cast<int>(std::size(OTHERS)))]));
      }
      if (random.range(0, 4) == 0) document.set(each.key + "x", base::parseJson("{\"new\":1}"));
    }
  }
}

TEST_F(BadDaysTest, ADamagedSaveStillPlaysAndKeepsTheMoney) {
  core().completeTutorial(GCore::TUTORIAL_END_STEP);
  placeChest(1);
  loadProducts();
  core().getXPTimeline().setProgressSeen();
  core().getDailyReward()->claim(Daily::Reward::Gold, [](const auto&) {});
  core().getFBManager().startMission(
      MissionType::Daily, [](auto, auto) {}, nullptr);
  core().getRejimManager().setCurrentRejim(RejimManager::RejimiType::EnemyTerritories);
  core().getOfferManager().getOfferAtSlot(OfferSlot::HomeSlot1, [](auto, bool) {});
  pass(2);
  core().getTransactionsLog().commit();
  pass(2);
  const std::string whole = base::writeJson(core().getTransactionsLog().getData());

  base::MersenneTwister random(static_cast<uint32_t>(GTEST_FLAG_GET(random_seed)));  // other seeds, other damage
  for (int round = 0; round < 100; ++round) {
    SCOPED_TRACE(round);
    Json data = core().getTransactionsLog().getData();
    const Json fresh = base::parseJson(whole), played = data.copy();
    for (const auto& each : played.entries()) {
      if (!isMoney(each.key)) data.remove(each.key);
    }
    for (const auto& each : fresh.entries()) {
      if (!isMoney(each.key)) data.set(each.key, each.value);
    }
    damage(data, random);
    core().getTransactionsLog().commit();
    pass(1);
    const int gold = inventory().getGold(), crystals = inventory().getCrystals();
    restart();
    EXPECT_EQ(inventory().getGold(), gold);
    EXPECT_EQ(inventory().getCrystals(), crystals);

    const auto result = play("Act1", 0);
    ASSERT_TRUE(result);
    EXPECT_EQ(inventory().getGold(), gold + result->gold);
    tryEverything();
  }
  errors.clear();  // about what couldn't be read
}

}  // namespace
}  // namespace kvlib
