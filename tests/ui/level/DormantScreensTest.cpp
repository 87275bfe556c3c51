// Screens that no road leads to today: whoever opens one finds it whole, and the way out of it.
#include <gmock/gmock.h>

#include "GCore/core/EndLevelResult.h"
#include "GCore/core/ICardMeta.h"
#include "GCore/core/Inventory.h"
#include "GCore/core/LevelCompletedMapReward.h"
#include "engine/core/Template.h"
#include "engine/ui/Label.h"
#include "tests/ui/framework/HubGame.h"
#include "ui/framework/ScreenData.h"
#include "ui/level/results/dormant/UIArcadeGameOverLostScreen.h"
#include "ui/level/results/dormant/UIInAppPurchaseSuccessScreen.h"
#include "ui/level/results/dormant/UIMapRewardScreen.h"
#include "ui/level/results/dormant/UIMissionCycleCompleteScreen.h"
#include "ui/level/results/dormant/UIRankUpScreen.h"

using namespace KTV;
using testing::IsEmpty;

namespace {

class DormantScreens : public testing::Test {
 protected:
  ~DormantScreens() override { EXPECT_THAT(game.errors, IsEmpty()); }
  template <class T>
  T& make(const char* path) {
    engine::Object& object =
        engine::Template::instantiate(engine::Template::load(path), {}, {}, &game.main().Manager()->object());
    game.frames();
    T& screen = *object.get<T>();
    screen.Initialize(&game.main());
    return screen;
  }
  bool isOpen(ScreenBase& screen) { return game.main().Manager()->IsScreenOpen(&screen); }
  HubGame game;
};

}  // namespace

TEST_F(DormantScreens, CloseAtOnceWithNothingToShow) {
  auto& rankUp = make<UIRankUpScreen>("screens/RankUp");
  game.open(rankUp);
  EXPECT_FALSE(isOpen(rankUp));
  EXPECT_EQ(rankUp.object().find("Zoom/Message")->get<engine::Label>()->text(), "Rank 0");
  auto& cycle = make<UIMissionCycleCompleteScreen>("screens/MissionCycle");
  game.open(cycle);
  EXPECT_FALSE(isOpen(cycle));
}

TEST_F(DormantScreens, AMissionsRewardsComeOneAfterTheOther) {
  auto& cycle = make<UIMissionCycleCompleteScreen>("screens/MissionCycle");
  kvlib::MissionReward xp, gold, nothing;
  xp.isXPReward = true;
  xp.value = 40;
  gold.value = 1234;
  cycle.SetRewards({xp, nothing, gold});
  game.open(cycle);
  game.pass(0.5f);
  const engine::Object& money = *cycle.object().find("Money");
  EXPECT_FALSE(money.isActive());
  cycle.OnTap();
  game.pass(3);
  ASSERT_TRUE(money.isActive()) << "a reward of 0 is passed over";
  EXPECT_EQ(money.find("Amount")->get<engine::Label>()->text(), "+1,234");
  cycle.OnTap();
  game.pass(4);
  EXPECT_FALSE(isOpen(cycle));
}

TEST_F(DormantScreens, ALostArenaShowsWhatItGave) {
  auto& lost = make<UIArcadeGameOverLostScreen>("screens/ArcadeLost");
  game.open(lost, UIGameOverLostScreenData(std::make_shared<kvlib::EndLevelResult>(nullptr, false, 0, 30, 0, 0, false,
                                                                                   kvlib::Text(), kvlib::Text())));
  for (int taps = 0; taps < 4 && isOpen(lost); ++taps) {
    game.pass(2);
    lost.OnTap();
  }
  game.pass(3);
  EXPECT_FALSE(isOpen(lost));
}

TEST_F(DormantScreens, AMapRewardWithoutItsThingIgnoresTaps) {
  auto& screen = make<UIMapRewardScreen>("screens/MapReward");
  auto reward = std::make_shared<kvlib::LevelCompletedMapReward>();
  reward->rewardType = kvlib::LevelCompletedMapReward::RewardType::Gold;
  reward->count = 500;
  game.open(screen, UIMapRewardScreenData(reward));
  EXPECT_EQ(screen.object().find("Money/Amount")->get<engine::Label>()->text(), "500 Gold");
  screen.OnTapEvent();
  game.pass(1);
  EXPECT_TRUE(isOpen(screen));
}

TEST_F(DormantScreens, WhatWasBoughtIsSeenAndLeft) {
  auto& bought = make<UIInAppPurchaseSuccessScreen>("screens/PurchaseSuccess");
  kvlib::ICard& rifle = *game.core().getInventory().getCardById("w_m16");
  const auto expectTaps = [&](const char* what, UIPurchaseSuccessScreenData data, int most) {
    game.open(bought, std::move(data));
    game.pass(2);
    EXPECT_TRUE(isOpen(bought)) << what;
    int taps = 0;
    for (; taps < 10 && isOpen(bought); ++taps) {
      bought.OnTap();
      game.pass(2.5f);
    }
    EXPECT_EQ(taps, most) << what;
  };
  expectTaps("a better weapon", UIPurchaseSuccessScreenData(&rifle), 1);
  expectTaps("daily gold", UIPurchaseSuccessScreenData(300), 2);
  expectTaps("a hero", UIPurchaseSuccessScreenData(std::vector<std::string>{"ram"}), 1);
}
