#include "GCore/core/GroupTestManager.h"
#include "GCore/core/ICardBooster.h"
#include "GCore/core/InventoryInternal.h"
#include "GCore/economy/QuickPurchase.h"
#include "NativeComm/storage2/CloudLogStorage2.h"
#include "tests/GCore/CoreFixture.h"

namespace kvlib {
namespace {

using testing::ElementsAre;
using testing::IsEmpty;

// An A/B service that answers when the test says so.
struct SlowAnswers : GroupTestWrapper {
  void init(const std::string&, bool, bool, bool, int) override {}
  void setGdprConsent(bool) override {}
  void ask(const std::string& question, const std::vector<std::string>&, AnswerCallback cb, bool) override {
    asked.push_back(question);
    waiting = std::move(cb);
  }
  void ask(const std::string& question, const std::vector<GTAlt>& options, AnswerCallback cb, bool) override {
    asked.push_back(question);
    for (const GTAlt& option : options) asked.back() += " " + option.name + base::writeJson(option.props);
    waiting = std::move(cb);
  }
  void reward(const std::string& reward) override { rewards.push_back(reward); }
  void reward(const std::string& reward, const Json& attr) override {
    rewards.push_back(reward + base::writeJson(attr));
  }
  void setAttributes(const Json&) override {}
  Text getAPKSignKey() override { return {}; }

  void answer(const std::string& value) {
    GenericAns given(value);
    std::exchange(waiting, nullptr)(given);
  }
  AnswerCallback waiting;
  std::vector<std::string> asked, rewards;
};

class CardsTest : public CoreFixture {
 protected:
  void SetUp() override {
    CoreFixture::SetUp();
    core().completeTutorial(0);
    takeEvents();
  }
  InventoryInternal& inventory() { return core().getInventoryInternal(); }
  SlowAnswers& answers() {
    auto made = std::make_unique<SlowAnswers>();
    SlowAnswers& result = *made;
    core().setGTWrapper(std::move(made));
    return result;
  }
};

TEST_F(CardsTest, CopiesCountTowardsTheNextLevelAndAreNeverUsedUp) {
  struct Case {
    const char* id;
    int copies, savedLevel;
    int level, count, needed;
    bool canUpgrade;
  };
  for (const Case& each : {Case{"w_pi", 0, 0, 0, 0, 1, false}, Case{"w_pi", 1, 0, 0, 1, 1, true},
                           Case{"w_pi", 2, 1, 1, 1, 2, false}, Case{"w_pi", 3, 1, 1, 2, 2, true},
                           Case{"w_pi", 20, 3, 3, 13, 10, true}, Case{"w_pi", 3500, 12, 12, 83, -9999, false},
                           Case{"w_ak47", 77, 9, 6, 0, -9999, false}, Case{"b_dro", 7, 3, 3, 0, 10, false}}) {
    SCOPED_TRACE(std::string(each.id) + " " + std::to_string(each.copies));
    ICard& one = card(each.id);
    one.setSimulationParams(each.copies, each.savedLevel);
    EXPECT_EQ(one.getLevel(), each.level);
    EXPECT_EQ(one.getCount(), each.count);
    EXPECT_EQ(one.getCountForNextLevel(), each.needed);
    EXPECT_EQ(one.canUpgrade(), each.canUpgrade);
  }
}

class FirstPlayTest : public CoreFixture {};

TEST_F(FirstPlayTest, EveryCardIsCompleteUntilTheFirstTutorialStep) {
  InventoryInternal& inventory = core().getInventoryInternal();
  EXPECT_EQ(card("w_pi").getLevel(), 12);
  EXPECT_EQ(card("b_dro").getLevel(), 4);
  EXPECT_THAT([&] { card("w_pi").upgrade(); }, fails("Card is max level: w_pi, level: 12"));
  EXPECT_THAT([&] { card("w_pi").upgradeToNextLevel(); }, fails("Card is max level: w_pi, level: 12"));
  EXPECT_THAT(inventory.getAvailableCardsByRarity(Rarity::Common), IsEmpty());
  EXPECT_TRUE(inventory.isRarityAvailable(Rarity::Common));
  core().completeTutorial(0);
  EXPECT_EQ(card("w_pi").getLevel(), 0);
  EXPECT_FALSE(inventory.isRarityAvailable(Rarity::Common));
}

TEST_F(CardsTest, AnUpgradeIsPaidOnceAndGrantedBeforeTheGoldGoes) {
  ICard& pistol = card("w_pi");
  pistol.setSimulationParams(3, 1);
  const auto purchase = pistol.upgrade(), second = pistol.upgrade();
  EXPECT_EQ(purchase->getPrice(), 50);
  EXPECT_TRUE(purchase->hasSuccess());
  EXPECT_FALSE(second->hasSuccess());
  EXPECT_THAT(events(), ElementsAre("5: 1 2 w_pi", "2: 200 150 up_w_pi", "1: 0 10"));
  EXPECT_EQ(pistol.getLevel(), 2);
  EXPECT_EQ(pistol.getTotalCount(), 3);
  EXPECT_THAT([&] { pistol.upgrade(); },
              fails("Not enough cards for upgrade: w_pi, level: 2, cards: 0, required cards: 4"));

  pistol.setSimulationParams(40, 4);
  EXPECT_FALSE(pistol.upgrade()->hasSuccess()) << "600 gold";
  EXPECT_EQ(pistol.getLevel(), 4);

  restart();
  EXPECT_EQ(card("w_pi").getLevel(), 4);
  EXPECT_EQ(inventory().getGold(), 150);
}

TEST_F(CardsTest, LowCardsGoUpForAVideoWhenTheServiceSaysSo) {
  ICard& pistol = card("w_pi");
  pistol.setSimulationParams(7, 2);
  EXPECT_THAT([&] { pistol.upgradeAd([](bool) {}); }, fails("No ad upgrade opportunity for card: w_pi"));

  SlowAnswers& service = answers();
  std::vector<bool> heard;
  const auto hear = [&](bool answer) { heard.push_back(answer); };
  pistol.checkAdUpgradeOpportunity(hear, true);
  EXPECT_THAT(heard, ElementsAre(false));
  pistol.checkAdUpgradeOpportunity(hear, false);
  EXPECT_THAT(service.asked, ElementsAre("up_card uads{\"value\":150} ugold{\"value\":150}"));
  pistol.cancelCheckAdUpgradeOpportunity();
  service.answer("uads");
  EXPECT_THAT(heard, ElementsAre(false)) << "nobody waits for it any more";

  pistol.checkAdUpgradeOpportunity(hear, false);
  service.answer("uads");
  EXPECT_THAT(heard, ElementsAre(false, true));
  pistol.upgradeAd(hear);
  pass(4);
  EXPECT_THAT(heard, ElementsAre(false, true, true));
  EXPECT_EQ(pistol.getLevel(), 3);
  EXPECT_EQ(inventory().getXP(), 20);
  EXPECT_EQ(inventory().getGold(), 200);
  EXPECT_THAT(service.rewards, ElementsAre("up_card_r{\"value\":150}"));

  pistol.setSimulationParams(17, 3);
  EXPECT_THAT([&] { pistol.checkAdUpgradeOpportunity(hear, false); },
              fails("Card can not be upgraded with an ad: w_pi"));
}

TEST_F(CardsTest, AnActivationIsTakenByTheNextLevelOrGivenBack) {
  ICard& drone = card("b_dro");
  EXPECT_THAT([&] { drone.boosterActivate(); }, fails("Booster b_dro is not active yet"));
  drone.upgradeToNextLevel();
  EXPECT_THAT([&] { drone.boosterActivate(); }, fails("Can not activate booster: b_dro"));
  drone.boosterAddActivationsComradesLetsGiveToGive();
  EXPECT_THAT(events(), IsEmpty());

  drone.boosterActivate();
  EXPECT_TRUE(drone.boosterIsActive());
  EXPECT_EQ(drone.boosterGetActivationCount(), 0);
  EXPECT_THAT([&] { drone.boosterActivate(); }, fails("Booster b_dro is already active"));
  restart();
  ICard& same = card("b_dro");
  same.boosterDeactivate();
  EXPECT_EQ(same.boosterGetActivationCount(), 1);
  EXPECT_THAT(events(), ElementsAre("19: 1 0 b_dro {\"d\":0}", "19: 0 1 b_dro {\"d\":1}"));
  EXPECT_THAT([&] { same.boosterDeactivate(); }, fails("Booster is not active: b_dro"));

  for (const auto& [stored, after] : std::vector<std::pair<int, int>>{{0, 2}, {1, 2}, {3, 3}}) {
    core().getTransactionsLog().addTransaction(43, stored);
    same.boosterTutorialAddActivations();
    EXPECT_EQ(same.boosterGetActivationCount(), after);
  }
}

TEST_F(CardsTest, ActivationsAreBoughtOneByOneInPacksOrForAVideo) {
  EXPECT_TRUE(card("b_ve").boosterBuyActivation(PurchaseSource::MapScreen)->hasSuccess());
  EXPECT_FALSE(card("b_sp").boosterBuyMultipleActivations(PurchaseSource::None)->hasSuccess()) << "180 of 270 tokens";
  inventory().addTokens(90, false, false, false);
  takeEvents();
  EXPECT_TRUE(card("b_sp").boosterBuyMultipleActivations(PurchaseSource::None)->hasSuccess());
  EXPECT_THAT(events(), ElementsAre("19: 0 5 b_sp {\"d\":0,\"p\":270,\"s\":0}", "34: 270 0 act_b_sp"));

  bool offered = true;
  card("b_dro").boosterCanBuyWithAd([&](bool answer) { offered = answer; });
  EXPECT_FALSE(offered);
  SlowAnswers& service = answers();
  ICard& vest = card("b_ve");
  const auto watch = [&] {
    vest.boosterBuyActivationWithAd(PurchaseSource::MapScreen, [&](bool) { offered = false; });
  };
  EXPECT_THAT(watch, fails("Can not buy with ad. call boosterCanBuyWithAd()"));
  vest.boosterCanBuyWithAd([&](bool answer) { offered = answer; });
  service.answer("b_ad");
  EXPECT_TRUE(offered);
  takeEvents();
  watch();
  vest.cancelBoosterBuyActivationWithAd();
  pass(4);
  EXPECT_TRUE(offered) << "the screen has gone";
  EXPECT_THAT(events(), ElementsAre("11: 1 0 ba b_ve", "19: 1 2 b_ve {\"d\":0}")) << "but who watched gets it";
}

TEST_F(CardsTest, APackCostsATenthLessThanItsActivations) {
  for (const auto& each : inventory().getAllCards()) {
    if (each->canEquip()) {
      EXPECT_THAT([&] { each->boosterGetActivationCount(); }, fails("Operation not supported on non-booster cards"));
      EXPECT_THAT([&] { ICardMeta(*each).setBoosterCount(1); },
                  fails("Card " + each->getId() + " is not a booster. Can't set boosterCount."));
    } else {
      EXPECT_EQ(each->boosterGetMultipleActivationsCostInTokens(),
                each->boosterGetMultipleActivationsCount() * each->boosterGetCostInTokens() * 9 / 10);
      EXPECT_EQ(ICardMeta(*each).setBoosterCount(2).getBoosterCount(), 2);
    }
  }
}

TEST_F(CardsTest, OfTwoCopiesOfACardTheBetterValuesStay) {
  ICard& pistol = card("w_pi");
  const auto merge = [&](const char* mine, const char* other) {
    inventory().getCardsStorage().set("w_pi", base::parseJson(mine));
    pistol.mergeInternal(base::parseJson(other));
    return base::writeJson(pistol.getCardStorage());
  };
  EXPECT_EQ(merge(R"({"c":7,"l":1,"n":true})", R"({"c":5,"l":2,"n":false,"p":true})"),
            R"({"c":7,"l":2,"n":false,"p":true})");
  EXPECT_EQ(merge(R"({"c":7,"n":false,"p":true})", R"({"c":null,"l":2,"n":true,"p":false,"x":1})"),
            R"({"c":7,"n":false,"p":true,"l":2,"x":1})");
}

}  // namespace
}  // namespace kvlib
