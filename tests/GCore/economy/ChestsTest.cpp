#include "GCore/core/InventoryInternal.h"
#include "GCore/core/Tallyforge.h"
#include "GCore/economy/Chest.h"
#include "GCore/economy/ChestOpenResult.h"
#include "GCore/economy/HomeBase.h"
#include "GCore/economy/QuickPurchase.h"
#include "GCore/economy/SlotsMasterInternal.h"
#include "GCore/economy/Timeline.h"
#include "GCore/economy/Troopers.h"
#include "NativeComm/components/Misc.h"
#include "NativeComm/storage2/CloudLogStorage2.h"
#include "tests/GCore/CoreFixture.h"
#include "tests/GCore/HostedServer.h"
#include "tests/GCore/Phone.h"

namespace kvlib {
namespace {

using testing::Contains;
using testing::ElementsAre;
using testing::HasSubstr;
using testing::IsEmpty;
using testing::ThrowsMessage;
using Slot = ChestSlot;
using Mood = HostedServer::Mood;

// A player who knows the game, and whom the game server knows.
class ChestsTest : public CoreFixture {
 protected:
  static constexpr int GOLD = 100;  // in every chest of these tests

  void SetUp() override {
    CoreFixture::SetUp();
    core().getTransactionsLog().set(GCore::PREF_TUTORIAL_OLD_USER, true);
    core().completeTutorial(0);
    core().getXPTimeline().initialSetup();
    pass(10);
  }
  SlotsMasterInternal& slots() { return core().getSlotsMasterInternal(); }
  InventoryInternal& inventory() { return core().getInventoryInternal(); }
  std::shared_ptr<Chest> at(Slot s) { return slots().getChestAtSlot(s); }

  std::shared_ptr<Chest> put(Slot s, Rarity rarity = Rarity::Common, int tier = 1) {
    const auto chest = slots().createChestAtTempSlot(
        {.rarity = rarity, .tier = tier, .gold = GOLD, .slotsData = Json::list({0, 0, 0})}, false, false);
    return s == Slot::Temp ? chest : slots().moveChestOnSlot(s, *chest);
  }
  bool startTimer(Chest& chest) {
    bool isOK = false;
    chest.startTimer([&](bool status) { isOK = status; });
    pass(3);
    return isOK;
  }
  std::shared_ptr<Chest> putReady(Slot s) {
    const auto chest = put(s);
    EXPECT_TRUE(startTimer(*chest));
    sleep(2 * 3600);
    return chest;
  }
  std::shared_ptr<ChestOpenResult> open(Chest& chest) {
    std::shared_ptr<ChestOpenResult> opened;
    chest.openChest([&](bool status, std::shared_ptr<ChestOpenResult> result) {
      EXPECT_EQ(status, result != nullptr);
      opened = std::move(result);
    });
    pass(20);  // as long as a silent server is waited for
    return opened;
  }
  void own(int crystals) { inventory().addCrystals(crystals - inventory().getCrystals(), false, true, true); }

  HostedServer server;
};

// --- the way of a chest ---

TEST_F(ChestsTest, AChestWaitsOnItsSlotRunsAndOpensOnce) {
  const auto won = put(Slot::Temp, Rarity::Rare, 2);
  const std::string id = won->getId();
  EXPECT_FALSE(won->hasStartedTimer());
  const auto chest = slots().moveChestOnSlot(Slot::Slot2, *won);
  EXPECT_FALSE(at(Slot::Temp));
  EXPECT_THAT([&] { open(*chest); }, fails("Timer has not been started"));
  ASSERT_TRUE(startTimer(*chest));
  EXPECT_THAT([&] { open(*chest); }, ThrowsMessage<std::runtime_error>(HasSubstr("There is still 2159")));

  restart();
  sleep(6 * 3600);
  takeEvents();
  const int gold = inventory().getGold();
  const auto shown = at(Slot::Slot2);
  int opened = 0, refused = 0;
  std::vector<std::string> logged;  // soon the server has it
  const auto count = [&](bool status, const auto&...) {
    ++(status ? opened : refused);
    if (status) logged = events();
  };
  for (int taps = 0; taps < 2; ++taps) shown->openChest(count);
  pass(3);
  EXPECT_EQ(std::pair(opened, refused), std::pair(1, 1));
  shown->startTimer(count);  // a screen may still show it
  shown->watchAd(count);
  EXPECT_EQ(std::pair(opened, refused), std::pair(1, 3));
  EXPECT_EQ(inventory().getGold(), gold + GOLD);
  EXPECT_THAT(logged, Contains("9: 1 2 " + id));
  restart();
  EXPECT_FALSE(at(Slot::Slot2));
  EXPECT_EQ(inventory().getGold(), gold + GOLD);
  EXPECT_EQ(slots().getDeletedChestsList().at(0).get("i"), Json(id));
}

// The game may also end at any moment: what was not saved by then has not happened.
TEST_F(ChestsTest, WhateverTheServerAnswersAChestIsOpenedExactlyOnce) {
  const std::pair<Mood, const char*> days[] = {
      {Mood::Silent, ""},
      {Mood::Gone, ""},
      {Mood::Nonsense, "<html>"},
      {Mood::Nonsense, R"({"s":0,"t":5,"d":{"2_x":"?","9_y":"{}","z":1}})"},
  };
  for (const auto& [mood, answer] : days) {
    for (const bool ends : {false, true}) {
      SCOPED_TRACE(std::string(answer) + (ends ? " and the game ends" : ""));
      const std::string id = putReady(Slot::Slot1)->getId();
      const int gold = inventory().getGold();
      server.setMood(mood, answer);
      if (ends) {
        at(Slot::Slot1)->openChest([](bool, const auto&) {});
        restart();
      } else {
        EXPECT_FALSE(open(*at(Slot::Slot1)));
      }
      server.setMood(Mood::Well);
      errors.clear();

      ASSERT_TRUE(startTimer(*put(Slot::Slot2)));  // the server's list may lack the other chest by now
      ASSERT_TRUE(at(Slot::Slot1));
      EXPECT_EQ(at(Slot::Slot1)->getId(), id);
      sleep(2 * 3600);
      EXPECT_TRUE(open(*at(Slot::Slot1)));
      EXPECT_EQ(inventory().getGold(), gold + GOLD);
      EXPECT_TRUE(open(*at(Slot::Slot2)));
    }
  }
}

TEST_F(ChestsTest, ADamagedRecordStillOpensAndOnlyOnce) {
  const std::pair<const char*, Json> cases[] = {{"t", 0}, {"t", 9},       {"t", nullptr},
                                                {"r", 4}, {"i", nullptr}, {"i", ""}};
  for (const auto& [key, value] : cases) {
    SCOPED_TRACE(key + base::writeJson(value));
    putReady(Slot::Slot1)->getData().set(key, value);
    if (!at(Slot::Slot1)->hasStartedTimer()) {  // one that the server doesn't know starts over
      ASSERT_TRUE(startTimer(*at(Slot::Slot1)));
      sleep(2 * 3600);
    }
    EXPECT_TRUE(open(*at(Slot::Slot1)));
    EXPECT_FALSE(at(Slot::Slot1));
  }
}

TEST_F(ChestsTest, TheServersListRulesTheRunningChests) {
  const auto update = [&](const std::vector<std::pair<std::string, std::string>>& list) {
    Json chests = Json::object();
    for (const auto& [key, text] : list) chests.set(key, text);
    slots().updateChestsData(chests);
    return std::exchange(errors, {}).size();
  };
  const std::string running = putReady(Slot::Slot1)->getId();
  const std::string waiting = put(Slot::Slot2)->getId();
  const std::string onTemp = put(Slot::Temp)->getId();
  at(Slot::Slot1)->getData().set("a", 2);

  for (const char* damaged : {"damaged", "[]", "{}", R"({"t":1,"r":4})"}) {
    EXPECT_EQ(update({{"2_" + running, damaged}, {"8_" + running, R"({"t":1})"}, {"2_a_b", "{}"}, {"x", "{}"}}), 2u);
  }
  ASSERT_TRUE(at(Slot::Slot1)) << "the server knows it";
  EXPECT_EQ(update({{"2_" + running, R"({"r":0,"t":1,"m":5})"}, {"4_" + onTemp, R"({"t":1,"m":6})"}}), 0u);
  EXPECT_EQ(base::writeJson(at(Slot::Slot1)->getData()), R"({"r":0,"t":1,"m":5,"i":")" + running + R"(","a":2})");
  EXPECT_FALSE(at(Slot::Temp));
  EXPECT_EQ(at(Slot::Slot3)->getId(), onTemp);
  EXPECT_EQ(at(Slot::Slot2)->getId(), waiting);

  update({{"2_" + running, R"({"t":1,"m":5})"}});
  EXPECT_FALSE(at(Slot::Slot3));
  EXPECT_TRUE(open(*at(Slot::Slot1)));
  update({{"2_" + running, R"({"t":1,"m":5})"}});
  EXPECT_FALSE(at(Slot::Slot1)) << "an answer from before the opening";
}

// --- crystals ---

TEST_F(ChestsTest, CrystalsAreSpentWhenTheChestOpens) {
  struct Answer {
    bool status, wasPaid;
    std::shared_ptr<ChestOpenResult> result;
  };
  std::vector<std::string> logged;  // when the answer came
  const auto openNow = [&](
                           Chest& chest, const Action<>& meanwhile = [] {}) {
    std::optional<Answer> answer;
    chest.openChestWithCrystals([&](bool status, std::shared_ptr<QuickPurchase> purchase, const auto& result) {
      answer = {status, purchase->hasSuccess(), result};
      logged = events();
    });
    meanwhile();
    pass(3);
    return answer.value();
  };
  const auto chest = put(Slot::Slot1, Rarity::Epic, 2);
  ASSERT_TRUE(startTimer(*chest));
  EXPECT_EQ(chest->getOpenPriceInCrystals(), 150);
  own(149);
  EXPECT_FALSE(openNow(*chest).wasPaid);

  own(150);
  const Answer late = openNow(*chest, [&] { own(100); });  // spent elsewhere while the server is asked
  EXPECT_FALSE(late.status || late.wasPaid || late.result);
  EXPECT_EQ(inventory().getCrystals(), 100);
  ASSERT_TRUE(startTimer(*put(Slot::Slot2)));
  ASSERT_TRUE(at(Slot::Slot1)) << "though the server has given it up";

  own(200);
  const Answer now = openNow(*chest);
  EXPECT_TRUE(now.status && now.wasPaid && now.result);
  EXPECT_EQ(inventory().getCrystals(), 50);
  EXPECT_THAT(logged, Contains("12: 200 50 chest_open_Epic_2"));

  // A chest for which there is no room can be opened where it is.
  ASSERT_TRUE(put(Slot::Slot1));
  const auto common = put(Slot::Temp);
  EXPECT_FALSE(common->canOpenChestOnTempSlotWithCrystals());
  const auto rare = put(Slot::Temp, Rarity::Rare);
  own(45);
  EXPECT_TRUE(openNow(*rare).status);
  EXPECT_EQ(inventory().getCrystals(), 0);
  EXPECT_FALSE(at(Slot::Temp));
}

TEST_F(ChestsTest, TheContentsAreDoubledOnce) {
  const auto result = open(*putReady(Slot::Slot1));
  ASSERT_TRUE(result && result->canDoubleCards());
  result->doublePriceCrystls = 80;
  own(79);
  EXPECT_FALSE(result->doubleCards(core())->hasSuccess());
  own(200);
  const int gold = inventory().getGold();
  const auto first = result->doubleCards(core()), second = result->doubleCards(core());
  EXPECT_EQ(first->getBaseProductId(), "doub_cards_0_1");
  EXPECT_TRUE(first->hasSuccess());
  EXPECT_FALSE(second->hasSuccess());
  EXPECT_EQ(inventory().getCrystals(), 120);
  EXPECT_EQ(inventory().getGold(), gold + GOLD);
  EXPECT_EQ(result->gold, 2 * GOLD);
  EXPECT_ANY_THROW(result->doubleCards(core()));
}

// --- time ---

TEST_F(ChestsTest, TimeAndPriceFollowTheTimerAndTheAds) {
  const struct {
    Rarity rarity;
    int tier, started, ads, lastAd;  // both so many seconds ago
    int left, price, adPause;
  } cases[] = {
      {Rarity::Epic, 2, 21'000, 0, 0, 15'000, 63, 0},
      {Rarity::Rare, 3, 23'400, 0, 0, 9'000, 40, 0},  // single precision: exact arithmetic would give 38
      {Rarity::Common, 2, 0, 3, 100, 3'600, 15, 0},
      {Rarity::Common, 2, 0, 2, 100, 7'200, 30, 800},
      {Rarity::Common, 2, 0, 2, 900, 7'200, 30, 0},
      {Rarity::Common, 1, 7'200, 0, 0, 0, 0, 0},
      {Rarity::Legendary, 1, -1, 0, 0, 0, 0, 0},  // the clock went back
  };
  const auto chest = put(Slot::Slot1);
  const int now = Tallyforge::getTimeSinceEpoch();
  for (const auto& each : cases) {
    SCOPED_TRACE(std::string(nameOf(each.rarity)) + " " + std::to_string(each.started));
    Json data = chest->getData();
    data.set("r", static_cast<int>(each.rarity));
    data.set("t", each.tier);
    data.set("m", now - each.started);
    data.set("a", each.ads);
    data.set("at", now - each.lastAd);
    EXPECT_EQ(chest->getTimeLeft(), each.left);
    EXPECT_EQ(chest->getOpenPriceInCrystals(), each.price);
    EXPECT_EQ(chest->getNextAdTimeLeft(), each.adPause);
  }
  chest->getData().set("a", 1);
  chest->setStartTimeOffset(77);
  EXPECT_EQ(chest->getTimeLeft(), 77);
}

TEST_F(ChestsTest, EachAdTakesAnHourAndTheServerWatchesThePauses) {
  const auto chest = put(Slot::Slot1, Rarity::Common, 2);
  ASSERT_TRUE(startTimer(*chest));
  const auto watch = [&] {
    std::string answer = "-";
    chest->watchAd([&](bool ok) { answer = ok ? "yes" : "no"; });
    pass(6);
    return answer;
  };
  EXPECT_EQ(watch(), "yes");
  server.setMood(Mood::Gone);
  EXPECT_EQ(watch(), "yes") << "he has seen all of it";
  server.setMood(Mood::Well);
  EXPECT_EQ(chest->getAdsCount(), 2);
  EXPECT_EQ(watch(), "no");
  chest->getData().set("at", 0);  // forged
  EXPECT_EQ(watch(), "no");
  EXPECT_GT(chest->getNextAdTimeLeft(), 800);
  sleep(900);
  chest->watchAd([](bool ok) { EXPECT_FALSE(ok); });
  core().cancelRewardLoad();  // he left before the server allowed it
  pass(6);
  EXPECT_EQ(chest->getAdsCount(), 2);
  EXPECT_EQ(watch(), "yes");
  EXPECT_EQ(chest->getCurrentAdTimeReductionInSeconds(), 3 * 3600);
  sleep(2700);
  EXPECT_EQ(chest->getTimeLeft(), 0);
  EXPECT_TRUE(open(*chest));
}

// --- slots ---

TEST_F(ChestsTest, SlotsAreBoughtAndHoldOneChestEach) {
  own(60);
  EXPECT_FALSE(slots().isSlotLocked(Slot::Slot2));
  EXPECT_EQ(slots().getSlotUnlockPriceInCrystals(Slot::Slot4), 650);
  EXPECT_FALSE(slots().purchaseSlot(Slot::Slot4)->hasSuccess());
  const auto first = slots().purchaseSlot(Slot::Slot3), second = slots().purchaseSlot(Slot::Slot3);
  EXPECT_TRUE(first->hasSuccess());
  EXPECT_FALSE(second->hasSuccess());
  EXPECT_THAT(events(), Contains("24: 4 0"));
  restart();
  EXPECT_EQ(inventory().getCrystals(), 10);
  EXPECT_FALSE(slots().isSlotLocked(Slot::Slot3));

  const auto onSlot2 = put(Slot::Slot2), onTemp = put(Slot::Temp);
  EXPECT_THAT([&] { slots().purchaseSlot(Slot::Slot3); }, fails("Slot Slot3 can not be purchased"));
  EXPECT_THAT([&] { slots().getSlotUnlockPriceInCrystals(Slot::Star); }, fails("Slot Star IS NOT FOR SALE!!!"));
  EXPECT_THAT([&] { slots().moveChestOnSlot(Slot::Temp, *onTemp); }, fails("Chest is already on requested slot: Temp"));
  EXPECT_THAT([&] { slots().moveChestOnSlot(Slot::Slot4, *onTemp); }, fails("Slot Slot4 is locked"));
  EXPECT_THAT([&] { slots().moveChestOnSlot(Slot::Slot2, *onTemp); }, fails("There is already a chest at slot: Slot2"));
  EXPECT_THAT([&] { slots().moveChestOnSlot(Slot::Slot3, *onSlot2); }, fails("Chest is not at Temp slot"));
  EXPECT_THAT([&] { onTemp->startTimer(nullptr); }, fails("Can't start chest timer on Temp slot"));
}

TEST_F(ChestsTest, WhoBeatsAGreatOneForTheFirstTimeGetsWhatHeWillRemember) {
  for (const auto& card : inventory().getAllCards()) {
    if (!card->isAvailable()) card->upgradeToNextLevel();
  }
  for (const auto& [act, rarity] :
       {std::pair{"Act1", Rarity::Epic}, {"Act4", Rarity::Epic}, {"Act5", Rarity::Legendary}}) {
    play(act, 5);
    EXPECT_EQ(at(Slot::Temp)->getRarity(), rarity) << act;
  }
  int common = 0;
  for (int i = 0; i < 20; ++i) {
    play("Act1", 5);
    common += at(Slot::Temp)->getRarity() == Rarity::Common;
  }
  EXPECT_GT(common, 0) << "not each time";
}

TEST_F(ChestsTest, TheFirstChestOfTheGameOpensInThreeSecondsAndOutlastsTheNext) {
  core().getTransactionsLog().set(GCore::PREF_TUTORIAL_OLD_USER, false);
  play("Act1", 0);
  const std::string id = at(Slot::Temp)->getId();
  const auto show = [&] { return slots().moveChestOnSlot(Slot::Slot1, *at(Slot::Temp)); };
  show();
  restart();
  ASSERT_TRUE(at(Slot::Temp)) << "only the running game shows it elsewhere";
  const auto shown = show();
  EXPECT_FALSE(at(Slot::Temp) || at(Slot::Star));
  EXPECT_EQ(shown->getTotalSecondsToUnlock(), 3);
  ASSERT_TRUE(startTimer(*shown));
  EXPECT_EQ(shown->getTimeLeft(), 0);

  play("Act1", 1);
  ASSERT_TRUE(at(Slot::Temp) && at(Slot::Slot1));
  EXPECT_NE(at(Slot::Temp)->getId(), id);
  const auto first = at(Slot::Slot1);
  EXPECT_EQ(first->getId(), id);
  ASSERT_TRUE(startTimer(*first));
  EXPECT_GT(first->getTimeLeft(), 7000) << "this is where the player learns what crystals are for";
  EXPECT_EQ(first->getOpenPriceInCrystals(), 1);
  const int crystals = inventory().getCrystals();
  bool isOpen = false;
  first->openChestWithCrystals([&](bool status, const auto&, const auto&) { isOpen = status; });
  EXPECT_TRUE(isOpen);
  EXPECT_EQ(inventory().getCrystals(), crystals - 1);
  EXPECT_FALSE(at(Slot::Slot1));
  EXPECT_TRUE(at(Slot::Temp));
}

// While the game teaches, chests run without the server, whose list lacks them ever after.
TEST_F(ChestsTest, AChestOfTheTutorialOutlastsItAndOpensOnce) {
  core().getTransactionsLog().set(GCore::PREF_TUTORIAL_OLD_USER, false);
  play("Act1", 0);
  EXPECT_TRUE(at(Slot::Temp)->isTutorialChest());
  core().completeTutorial(200);  // he has opened it
  play("Act1", 0);
  slots().moveChestOnSlot(Slot::Slot2, *at(Slot::Temp));
  EXPECT_TRUE(at(Slot::Star) && at(Slot::Slot2)) << "the first level's second chest hides nothing";
  slots().deleteChest(*at(Slot::Slot2));
  play("Act1", 1);
  const std::string id = slots().moveChestOnSlot(Slot::Slot1, *at(Slot::Temp))->getId();
  EXPECT_TRUE(at(Slot::Star)) << "that of the first lesson alone hides the others";
  ASSERT_TRUE(startTimer(*at(Slot::Slot1)));
  play("Act1", 1);
  EXPECT_TRUE(at(Slot::Slot1)->hasStartedTimer());
  const auto shown = slots().moveChestOnSlot(Slot::Slot2, *at(Slot::Temp));
  ASSERT_TRUE(startTimer(*shown));
  sleep(24 * 3600);
  const int gold = inventory().getGold();
  EXPECT_TRUE(open(*shown));
  const int richer = inventory().getGold();
  EXPECT_GT(richer, gold);
  EXPECT_FALSE(open(*shown)) << "tapped twice";
  EXPECT_EQ(inventory().getGold(), richer);

  play("Act1", 2);
  ASSERT_TRUE(startTimer(*slots().moveChestOnSlot(Slot::Slot2, *at(Slot::Temp))));
  ASSERT_TRUE(at(Slot::Slot1));
  EXPECT_EQ(at(Slot::Slot1)->getId(), id);
  EXPECT_TRUE(open(*at(Slot::Slot1)));
}

TEST_F(ChestsTest, SevenStarChestsComeOneAfterTheOther) {
  const auto first = at(Slot::Star);
  EXPECT_THAT([&] { open(*first); }, fails("Not enough stars to open star chest. Stars: 0, required: 10"));
  inventory().setStars(0, 192);
  for (int tier = 1; tier <= 7; ++tier) {
    const auto chest = at(Slot::Star);
    ASSERT_TRUE(chest);
    EXPECT_EQ(chest->getTier(), tier);
    EXPECT_EQ(at(Slot::Star)->getId(), chest->getId());
    EXPECT_TRUE(open(*chest)->isStarChest);
  }
  EXPECT_FALSE(at(Slot::Star));
  EXPECT_THAT(slots().getDeletedChestsList().entries(), IsEmpty());
}

TEST_F(ChestsTest, AChestOfTheStoreFollowsThePlayersTierUntilItIsBought) {
  const auto offered = [&](int tier) {
    return slots().getChestAtSlot(Slot::Store3, {.chest = {{Rarity::Epic, tier}}});
  };
  const std::string id = offered(1)->getId();
  EXPECT_EQ(offered(1)->getId(), id);
  EXPECT_NE(offered(2)->getId(), id);
  EXPECT_THAT([&] { open(*offered(2)); },
              fails("Store managed chest is not ready to be opened. Did you make a purchase first?"));
  offered(2)->setStoreChestReady();
  EXPECT_EQ(offered(3)->getTier(), 2);
  const Json other = slots().getData().copy();  // another device still has it
  EXPECT_EQ(open(*offered(3))->chestTier, 2);
  slots().merge(other);
  EXPECT_EQ(offered(3)->getTier(), 3);
}

// --- two copies of a save ---

TEST_F(ChestsTest, MergingLosesNoChestAndBringsNoneBack) {
  const struct {
    const char *own, *other, *merged;  // the last one: slots and ids
  } cases[] = {
      {R"({})", R"({"s_2":{"i":"b"}})", "2b"},
      {R"({"s_2":{"i":"a"}})", R"({"s_2":{"i":"b"}})", "2a"},
      {R"({"s_2":{"i":"a"}})", R"({"s_2":{"i":"b","m":1}})", "2b"},
      {R"({"s_2":{"i":"a","m":1,"r":1,"t":1}})", R"({"s_2":{"i":"b","m":1,"r":1,"t":2}})", "2b"},
      {R"({"s_2":{"i":"a","m":1,"r":1,"t":1}})", R"({"s_2":{"i":"b","m":1,"r":0,"t":2}})", "2a"},
      // the same chest, moved or started on one of the devices
      {R"({"s_1":{"i":"a"}})", R"({"s_3":{"i":"a"}})", "3a"},
      {R"({"s_3":{"i":"a"}})", R"({"s_1":{"i":"a"}})", "3a"},
      {R"({"s_2":{"i":"a","m":1}})", R"({"s_3":{"i":"a"}})", "2a"},
      {R"({"s_1":{"i":"a"},"s_3":{"i":"c"}})", R"({"s_3":{"i":"a"}})", "1a 3c"},
      {R"({"s_1":{"i":"a"}})", R"({"s_1":{"i":"b"},"s_2":{"i":"a"}})", "1b 2a"},
      // opened on one of them
      {R"({"d":[{"i":"b","t":1}]})", R"({"s_2":{"i":"b"}})", ""},
      {R"({"s_2":{"i":"a","m":1}})", R"({"s_2":{"i":"b"},"d":[{"i":"a","t":1}]})", "2b"},
      // of the store: only what was paid for counts
      {R"({"s_7":{"i":"a"}})", R"({"s_7":{"i":"b"}})", "7a"},
      {R"({"s_7":{"i":"b"}})", R"({"s_7":{"i":"a"}})", "7a"},
      {R"({"s_9":{"i":"a"}})", R"({"s_9":{"i":"b","scre":true}})", "9b"},
      {R"({"s_9":{"i":"a","t":1,"scre":true}})", R"({"s_9":{"i":"b","t":1,"scre":true}})", "9a"},
      {R"({})", R"({"s_19":{"i":"b"},"s_46":{"i":"c"},"s_6":null,"s_x":{"i":"d"}})", ""},
  };
  Json data = slots().getData();
  for (const auto& each : cases) {
    data.clear();
    const Json own = base::parseJson(each.own);
    for (const auto& entry : own.entries()) data.set(entry.key, entry.value);
    slots().merge(base::parseJson(each.other));
    std::string merged;
    for (int slot = 1; slot <= 46; ++slot) {
      const Json record = data.get("s_" + std::to_string(slot));
      if (!record.isNull()) merged += (merged.empty() ? "" : " ") + std::to_string(slot) + record.get("i").asString();
    }
    EXPECT_EQ(merged, each.merged) << each.own << " and " << each.other;
  }

  data.clear();
  Json deleted = Json::list();
  for (int i = 0; i < 20; ++i) deleted.push(Json::object({{"i", std::to_string(i)}, {"t", 100 + i}}));
  slots().merge(Json::object({{"d", deleted}, {"sct", 3}, {"spp_4", false}, {"spp_5", true}, {"new", 1}}));
  slots().merge(base::parseJson(R"({"d":[{"i":"x","t":105},{"i":"7","t":1}],"sct":2,"spp_4":true})"));
  EXPECT_EQ(slots().getDeletedChestsList().size(), 20u);
  EXPECT_EQ(slots().getDeletedChestsList().at(0).get("i"), Json("1"));
  EXPECT_EQ(slots().getDeletedChestsList().at(5).get("i"), Json("x"));
  EXPECT_EQ(slots().getOpenedStarChestTier(), 3);
  EXPECT_FALSE(slots().isSlotLocked(Slot::Slot3));
  EXPECT_TRUE(slots().isSlotLocked(Slot::Slot4));
}

TEST_F(ChestsTest, MergingASaveWithItselfChangesNothing) {
  own(50);
  EXPECT_TRUE(slots().purchaseSlot(Slot::Slot3)->hasSuccess());
  EXPECT_TRUE(open(*putReady(Slot::Slot1)));
  putReady(Slot::Slot3);
  put(Slot::Slot2, Rarity::Rare);
  put(Slot::Temp);
  inventory().setStars(0, 10);
  EXPECT_TRUE(open(*at(Slot::Star)));
  inventory().addXP(300, false);
  inventory().addMedals(120, false);
  core().getXPTimeline().setProgressSeen();
  core().getMedalsTimeline().setProgressSeen();
  core().getTroopers().setCurrentTrooper(Troopers::TROOPER_RIVU);
  core().getHomeBase().incrPlays();

  const auto check = [](auto& part) {
    const Json before = part.getData().copy();
    part.merge(before.copy());
    EXPECT_EQ(part.getData(), before);
  };
  check(slots());
  check(core().getXPTimeline());
  check(core().getMedalsTimeline());
  check(core().getTroopers());
  check(core().getHomeBase());
}

// --- what the device says of chests ---

class ChestNotificationsTest : public ChestsTest {
 protected:
  std::vector<std::string> schedule(bool hasFastNotification) {
    using NativeComm::components::Misc;
    phone.sent.clear();
    slots().scheduleNotifications(hasFastNotification);
    std::vector<std::string> result;
    for (const Phone::Message& each : phone.sent) {
      if (each.component != 4 || each.command != Misc::MISC_SCHEDULE_NOTIFICATION) continue;
      result.push_back(each.data.get("d").asString() + " " + each.data.get("p").asString() + " " +
                       each.data.get("i").asString() + " " + std::to_string(each.arg1) + "/" +
                       std::to_string(each.arg2));
    }
    return result;
  }
  Phone phone;
};

TEST_F(ChestNotificationsTest, TheLastChestToGetReadySpeaksForAll) {
  const std::string away = "You haven't played for a while! brann 14 518400/518400";
  EXPECT_THAT(schedule(false), ElementsAre(away));
  put(Slot::Slot2, Rarity::Rare);
  EXPECT_THAT(schedule(true), ElementsAre(away));
  EXPECT_THAT(schedule(false), ElementsAre(away, "You didn't start the timer of one of your chests! c_rare 11 2/0"));
  const int now = Tallyforge::getTimeSinceEpoch();
  at(Slot::Slot2)->getData().set("m", now);
  put(Slot::Slot1)->getData().set("m", now - 7199);
  EXPECT_THAT(schedule(false), ElementsAre(away, "Chest is ready! c_rare 11 10800/86400"));
}

}  // namespace
}  // namespace kvlib
