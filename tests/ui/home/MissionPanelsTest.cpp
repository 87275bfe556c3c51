// The panels of the missions of the day and of the week, and the screen that asks for friends.
#include <gmock/gmock.h>

#include "GCore/core/MissionState.h"
#include "base/Clock.h"
#include "base/Roots.h"
#include "engine/core/Template.h"
#include "engine/ui/Label.h"
#include "tests/ui/framework/HubGame.h"
#include "ui/home/friends/UIFacebookLoginScreen.h"
#include "ui/home/missions/DailyTaskContainer.h"
#include "ui/home/missions/WeeklyTaskContainer.h"
#include "ui/home/modes/RejimColorData.h"

using namespace KTV;
using kvlib::MissionType;
using kvlib::PurchaseCurrency;

namespace {

class MissionPanels : public testing::Test {
 protected:
  MissionPanels() { game.pass(1); }
  std::shared_ptr<kvlib::MissionState> mission(MissionType type, const kvlib::Text& environmentGear, double seconds) {
    const auto state =
        std::make_shared<kvlib::MissionState>(type, game.core(), base::Clock::unixSeconds() + seconds, "w_sg", "g_gre",
                                              environmentGear, 7, kvlib::Json(), kvlib::Text(), 0);
    for (const int value : {12345, 9999}) {
      kvlib::MissionReward reward;
      reward.value = value;
      state->rewards.push_back(reward);
    }
    return state;
  }
  template <class T>
  T& panel(const char* name) {
    engine::Object& made = engine::Template::instantiate(engine::Template::load(name));
    made.setParent(&game.main().Manager()->object(), false);
    return *made.get<T>();
  }
  static std::string text(const engine::Component& panel, const char* name) {
    return panel.object().find(name)->getInChildren<engine::Label>()->text();
  }
  HubGame game{HubGame::forPictures()};
};

}  // namespace

TEST_F(MissionPanels, SayWhatAMissionBrings) {
  DailyTaskContainer& daily = panel<DailyTaskContainer>("home/DailyTask");
  daily.OnScreenEnter(false);
  daily.InitWithMissionState(mission(MissionType::Daily, "g_gt", 30 * 3600 + 309), false, PurchaseCurrency::Gold, 0);
  game.pass(0.5f);
  const engine::Object& cards = *daily.object().find("Cards");
  EXPECT_EQ(cards.children().size(), 3u);
  EXPECT_EQ(text(daily, "Ends"), "Ends in 30:05:09");
  EXPECT_THAT(text(daily, "First/Text"), testing::EndsWith("12K"));
  EXPECT_THAT(text(daily, "Second/Text"), testing::EndsWith("9,999"));
  EXPECT_TRUE(daily.object().find("Play")->isActive());
  game.savePicture("screens/DailyTask.png");

  EXPECT_FALSE(daily.object().find("SignIn")->isActive()) << "a desktop knows no Facebook";
  EXPECT_TRUE(daily.object().find("Best")->isActive());

  daily.InitWithMissionState(mission(MissionType::Daily, {}, 3 * 86400 + 5), true, PurchaseCurrency::Gold, 50);
  EXPECT_EQ(cards.children().size(), 2u);
  EXPECT_EQ(text(daily, "Ends"), "3 days left");
  EXPECT_FALSE(daily.object().find("Play")->isActive());
  EXPECT_THAT(text(daily, "PlayForGold"), testing::EndsWith("50"));
  daily.OnScreenExit();
  EXPECT_TRUE(cards.children().empty());
  daily.object().destroy();

  WeeklyTaskContainer& weekly = panel<WeeklyTaskContainer>("home/WeeklyTask");
  weekly.OnScreenEnter(false);
  weekly.InitWithMissionState(mission(MissionType::Weekly, {}, 100), true, PurchaseCurrency::Ad, 0);
  game.pass(0.5f);
  EXPECT_TRUE(weekly.object().find("PlayForAd")->isActive());
  game.savePicture("screens/WeeklyTask.png");
  weekly.OnScreenExit();
  EXPECT_THAT(game.errors, testing::IsEmpty());
}

TEST_F(MissionPanels, HaveAColourForEachMode) {
  using Mode = kvlib::RejimManager::RejimiType;
  const RejimColorData& colors = *engine::Assets::only<RejimColorData>();
  EXPECT_NE(colors.GetRejimColor(Mode::Campaign), colors.GetRejimColor(Mode::DefendYourHome));
  EXPECT_EQ(colors.GetRejimColor(static_cast<Mode>(9)), (engine::Color{0, 0, 0, 1}));
}

TEST_F(MissionPanels, ThankForFriends) {
  UIFacebookLoginScreen& screen = *game.screens().Get<UIFacebookLoginScreen>();
  const auto isOpen = [&] { return game.main().Manager()->IsScreenOpen(&screen); };
  game.open(screen, FacebookLoginScreenData{FacebookLoginScreenState::LoginSuccess});
  EXPECT_EQ(text(screen, "SignedIn/Money/Amount"), "300");
  screen.PerformBack();
  game.pass(1);
  EXPECT_TRUE(isOpen()) << "the reward is to be taken";
  game.tap(*screen.object().find("Tap"));
  game.pass(6);
  EXPECT_FALSE(isOpen());

  game.open(screen, FacebookLoginScreenData{FacebookLoginScreenState::Request});
  screen.PerformBack();
  game.pass(1);
  EXPECT_FALSE(isOpen());
  EXPECT_THAT(game.errors, testing::IsEmpty());
}
