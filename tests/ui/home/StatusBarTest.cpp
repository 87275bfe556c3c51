// The strip above the screens: what it counts and when it may, and what each screen sees of it.

#include <gmock/gmock.h>

#include "GCore/core/EndCycleRewards.h"
#include "engine/ui/CanvasGroup.h"
#include "engine/ui/Label.h"
#include "tests/ui/framework/HubGame.h"
#include "ui/home/UIFacebookRequestHelper.h"
#include "ui/home/UIHomeScreen.h"
#include "ui/home/UIPlayerStatusScreen.h"
#include "ui/home/UIPreGameStatusBarData.h"
#include "ui/home/UISettingsScreen.h"
#include "ui/store/timelines/UITimelineScreen.h"

using namespace KTV;

namespace {

class StatusBar : public testing::Test {
 protected:
  StatusBar() { game.open(home); }
  std::string balances() {  // gold, crystals, tokens
    std::string result;
    for (const char* each : {"Gold", "Crystals", "Tokens"}) {
      result += (result.empty() ? "" : " ") + bar.object().find(each)->getInChildren<engine::Label>()->text();
    }
    return result;
  }
  std::string parts() {  // that are seen; small letters: only to look at
    std::string result;
    for (const std::string each : {"Bars", "Balances", "Options", "Return"}) {
      const auto& group = *bar.object().find(each)->get<engine::CanvasGroup>();
      const bool isSeen = group.alpha() == 1;
      EXPECT_TRUE(isSeen || !group.isInteractable()) << each;
      if (isSeen) result += static_cast<char>(group.isInteractable() ? each[0] : std::tolower(each[0]));
    }
    return result;
  }

  HubGame game;
  UIHomeScreen& home = *game.screens().Get<UIHomeScreen>();
  UIPlayerStatusScreen& bar = *engine::Assets::only<UIInstancePlayerStatus>()->Screens().Get<UIPlayerStatusScreen>();
};

}  // namespace

TEST_F(StatusBar, BalancesCountOneCallAtATime) {
  ASSERT_EQ(balances(), "200 100 300");
  bar.UpdateGoldAmount(0);
  bar.UpdateCrystalsAmount(1234);
  EXPECT_EQ(balances(), "0 1,234 300");
  std::string calls;
  const auto note = [&](char letter) { return [&calls, letter] { calls += letter; }; };
  bar.UpdateGoldAmountAnimated(0, 0.2f, note('g'));
  bar.UpdateCrystalsAmountAnimated(50, 0.2f, note('c'));
  bar.UpdateCrystalsAmountAnimated(7, 0.2f, note('x'));  // passes unheard
  bar.UpdateTokensAmountAnimated(5, 0.2f, {});
  bar.UpdateTokensAmountAnimated(9, 0.2f, note('t'));
  game.pass(1);
  EXPECT_EQ(balances(), "200 50 9");
  EXPECT_THAT(calls, testing::UnorderedElementsAre('g', 'c', 't'));
}

TEST_F(StatusBar, AMissionsRewardCountsOnFromItsOwnBalances) {
  auto& helper = *engine::Assets::only<UIFacebookRequestHelper>();
  const auto rewards = std::make_shared<kvlib::EndCycleRewards>([] { return kvlib::EndCycleRewards::Rewards(); });
  helper.StoreEndCycleRewards(rewards);
  EXPECT_TRUE(helper.HasPendingMissionRewards());
  EXPECT_TRUE(helper.ConsumeMissionCycleReward());
  EXPECT_FALSE(helper.ConsumeMissionCycleReward());

  bar.OnRewardScreenEnter();
  bar.UpdateCrystalsAmount(3);
  bar.UpdateMIssionRewardsCrystals(50, true, 0.2f);
  bar.UpdateMissionRewardsGold(1000, false, 0);
  game.pass(1);
  EXPECT_EQ(balances(), "1,200 150 300");
  bar.OnRewardScreenExit();
  bar.UpdateCrystalsAmount(-1);
  EXPECT_EQ(balances(), "1,200 100 300");

  rewards->invalidate();
  helper.StoreEndCycleRewards(rewards);
  EXPECT_FALSE(helper.HasPendingMissionRewards());
}

TEST_F(StatusBar, ShowsOnceWhatWasThereBeforeTheLevel) {
  engine::Assets::only<UIPreGameStatusBarData>()->Initalize(0.5f, 5, 0.25f, 7, 1, 2, 3);
  bar.ReloadData();
  EXPECT_EQ(balances(), "3 1 2");
  bar.UpdateGoldAmount(4);
  bar.ReloadData();
  EXPECT_EQ(balances(), "4 1 2");
}

TEST_F(StatusBar, EveryScreenSeesWhatItAskedFor) {
  const std::pair<StatsState, const char*> layouts[] = {
      {StatsState::NONE, ""},        {StatsState::BARS_STATS_SETTINGS, "BBO"},
      {StatsState::BACK, "R"},       {StatsState::BACK_STATS_SETTINGS, "BOR"},
      {StatsState::STATS, "B"},      {StatsState::SAME, "B"},
      {StatsState::BARS_STATS, "bB"}};
  for (const auto& [state, expected] : layouts) {
    bar.TransitionToState(state, 0.3f);
    game.pass(0.4f);
    EXPECT_EQ(parts(), expected) << static_cast<int>(state);
  }
  bar.TransitionToState(StatsState::BARS_STATS_SETTINGS, 0.3f);
  game.frames(5);
  bar.TransitionToState(StatsState::BACK, 0.3f);
  game.pass(0.1f);
  EXPECT_EQ(bar.object().find("Bars")->get<engine::CanvasGroup>()->alpha(), 0);
  bar.TransitionToState(StatsState::SAME, 0.3f);  // lets it go on
  game.pass(0.4f);
  EXPECT_EQ(parts(), "R");

  // What SAME let go on ends with the next one.
  bar.TransitionToState(StatsState::BARS_STATS, 0.3f);
  game.frames(5);
  bar.TransitionToState(StatsState::SAME, 0.3f);
  bar.TransitionToState(StatsState::BACK, 0.3f);
  game.pass(0.4f);
  EXPECT_EQ(parts(), "R");
}

TEST_F(StatusBar, LeadsToTheTimelinesFromTheHomeScreenOnly) {
  const ScreenManagerBase& main = *game.main().Manager();
  game.tap(*bar.object().find("Settings"));
  game.pass(0.5f);
  ASSERT_TRUE(main.IsScreenOnTop(game.screens().Get<UISettingsScreen>()));
  bar.OnXpTimelineClick();
  game.pass(0.5f);
  EXPECT_TRUE(main.IsScreenOnTop(game.screens().Get<UISettingsScreen>()));
  bar.DoBack();
  game.main().Manager()->OpenScreen(game.screens().Get<UISettingsScreen>(), {}, true);  // waits until it has left
  bar.OnXpTimelineClick();
  game.pass(1);
  EXPECT_TRUE(main.IsScreenOpen(&home)) << "what waits comes first";
  EXPECT_FALSE(main.IsScreenOpen(game.screens().Get<UITimelineScreen>()));
  bar.DoBack();
  game.pass(0.5f);
  game.tap(*bar.object().find("Medals"));
  game.pass(0.6f);
  EXPECT_TRUE(main.IsScreenOnTop(game.screens().Get<UITimelineScreen>()));
  EXPECT_FALSE(main.IsScreenOpen(&home));
}
