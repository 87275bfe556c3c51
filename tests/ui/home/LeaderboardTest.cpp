#include <gmock/gmock.h>

#include "GCore/core/FBScore.h"
#include "GCore/core/MissionState.h"
#include "GCore/economy/Troopers.h"
#include "NativeComm/components/Misc.h"
#include "base/Clock.h"
#include "base/Tasks.h"
#include "engine/render/Picture.h"
#include "engine/ui/CanvasGroup.h"
#include "engine/ui/Image.h"
#include "engine/ui/Label.h"
#include "engine/ui/RectMask.h"
#include "engine/ui/ScrollRect.h"
#include "engine/ui/UiRect.h"
#include "tests/GCore/HostedServer.h"
#include "tests/GCore/Phone.h"
#include "tests/ui/framework/HubGame.h"
#include "ui/framework/UIErrorMessagePopupScreen.h"
#include "ui/home/UIHomeScreen.h"
#include "ui/home/arcade/UIArcadeMapDetailsScreen.h"
#include "ui/home/leaderboard/Leaderboard.h"
#include "ui/home/leaderboard/UILeaderboardPopupScreen.h"

using namespace KTV;
using Mood = kvlib::HostedServer::Mood;
using NativeComm::components::Misc;

namespace {

class LeaderboardTest : public testing::Test {
 protected:
  void SetUp() override {
    for (int i = 0; i < 20 && !game.core().getTallyforgeId(); ++i) game.pass(0.5f);
    ASSERT_TRUE(game.core().getTallyforgeId());
  }
  std::shared_ptr<kvlib::MissionState> mission(kvlib::MissionType type) {
    return std::make_shared<kvlib::MissionState>(type, game.core(), base::Clock::unixSeconds() + 1000, kvlib::Text(),
                                                 kvlib::Text(), kvlib::Text(), 1, kvlib::Json(), kvlib::Text(), 0);
  }
  void wait(float seconds = 1) {
    for (float time = 0; time < seconds; time += 0.25f) {
      base::Tasks::waitUntilIdle(0.2);
      game.pass(0.25f);
    }
  }
  engine::Object& part(const char* name) { return *screen.object().find(name); }
  bool hasRows() { return part("Rows").getInChildren<LeaderboardRow>(false) != nullptr; }
  std::string firstScore() {
    return part("Rows").getInChildren<LeaderboardRow>(false)->object().find("Score")->get<engine::Label>()->text();
  }

  kvlib::HostedServer server;
  HubGame game;
  UILeaderboardPopupScreen& screen = *game.screens().Get<UILeaderboardPopupScreen>();
};

// A phone that knows Facebook. Its word comes over the bridge.
struct FacebookPhone {
  FacebookPhone() {
    phone.answers[{NativeComm::NComm::COMP_MISC, Misc::MISC_PLATFORM_HARDWARE}] =
        [](const kvlib::Phone::Message& asked) {
          kvlib::Phone::reply(asked.component, Misc::R_MISC_PLATFORM_HARDWARE, asked.reqId, 2, 2,
                              base::Json::object({{"f", 1}}));
        };
  }
  kvlib::Phone phone;
};
class FacebookTest : FacebookPhone, public LeaderboardTest {};

}  // namespace

TEST_F(LeaderboardTest, GoesOnWhateverTheServerDoes) {
  server.setMood(Mood::Silent);
  game.open(screen, mission(kvlib::MissionType::Weekly));
  wait();
  EXPECT_TRUE(UIErrorMessagePopupScreen::Instance()->ErrorMessageScreenOpened());
  EXPECT_FALSE(hasRows());
  wait(3);  // the message leaves
  ASSERT_TRUE(screen.IsInteractable());

  server.setMood(Mood::Well);
  game.tap(part("Again"));
  wait();
  EXPECT_TRUE(hasRows());
  EXPECT_EQ(engine::CanvasGroup::at(engine::UiRect::of(part("Rows"))).alpha, 1);
  EXPECT_FALSE(part("Retry").isActive());
  EXPECT_THAT(firstScore(), testing::MatchesRegex("[0-9][0-9]:[0-9][0-9]"));
  const auto picture = [](const engine::Object* object) { return object->get<engine::Image>()->picture()->name(); };
  const std::string head = picture(part("Rows").getInChildren<LeaderboardRow>(false)->object().find("Face"));
  EXPECT_EQ(picture(&part("First/Figure")), "ui/heroes/" + head.substr(head.rfind('/') + 1) + "_whole");

  // Who asks again doesn't get what he asked for before.
  server.setMood(Mood::Slow);
  game.tap(part("Before"));
  wait();
  EXPECT_FALSE(screen.IsInteractable());
  game.main().Manager()->CloseScreen(&screen, false);
  game.open(screen, mission(kvlib::MissionType::Daily));
  wait();
  server.setMood(Mood::Well);
  wait();
  EXPECT_THAT(firstScore(), testing::EndsWith(" ft"));

  server.setMood(Mood::Slow);  // and never says anything again
  game.tap(part("Before"));
  wait(25);
  EXPECT_TRUE(part("Retry").isActive());
  EXPECT_TRUE(screen.IsInteractable());
  server.setMood(Mood::Well);

  game.main().Manager()->CloseScreen(&screen, false);
  game.open(screen);  // without a mission there is nothing to see, but a way back
  wait(4);
  EXPECT_TRUE(screen.IsInteractable());
  EXPECT_THAT(game.errors, testing::IsEmpty());
}

TEST_F(LeaderboardTest, LeadsBackToTheMissionAboveWhichItWasOpened) {
  UIArcadeMapDetailsScreen& details = *game.screens().Get<UIArcadeMapDetailsScreen>();
  game.open(details, UIArcadeMapDetailsScreenData(ArcadeMapDetailsType::WeeklyChallenge, false));
  wait();
  details.OpenLeaderboard();
  wait(2);
  ASSERT_TRUE(game.main().Manager()->IsScreenOnTop(&screen));
  screen.PerformBack();
  wait(2);
  EXPECT_TRUE(game.main().Manager()->IsScreenOnTop(&details));
  EXPECT_EQ(game.main().Manager()->OpenScreensCount(), 1) << "home would lie above it";
}

TEST_F(LeaderboardTest, KeepsThePlayerInSight) {
  game.open(screen, mission(kvlib::MissionType::Weekly));
  wait();
  Leaderboard& list = *screen.object().getInChildren<Leaderboard>();
  engine::ScrollRect& scroll = *list.object().getInChildren<engine::ScrollRect>();
  std::vector<Leaderboard::Score> scores;
  for (int i = 0; i < 60; ++i) {
    const base::Json row = base::Json::object({{"i", "p" + std::to_string(i)}, {"r", i + 1}, {"s", 1000 - i}});
    scores.push_back(std::make_shared<kvlib::FBScore>(kvlib::MissionType::Weekly, row, "p", kvlib::Text()));
  }
  const auto pinned = [&] {
    return std::string(part("Above").isActive() ? "above " : "") + (part("Below").isActive() ? "below" : "");
  };
  const auto show = [&](float row) {  // as the uppermost one
    engine::UiRect& content = *scroll.content();
    const float step = content.height() / static_cast<float>(scores.size());
    content.setAnchoredPosition({content.anchoredPosition().x, row * step});
    game.frames(2);
    return pinned();
  };
  list.Initalize(scores, scores[0]);
  game.frames(3);
  EXPECT_EQ(pinned(), "");
  list.Initalize(scores, scores[30]);
  game.frames(3);
  EXPECT_EQ(pinned(), "below");
  const engine::Rect others = scroll.get<engine::RectMask>()->window();
  EXPECT_LE(engine::UiRect::of(part("Below")).worldRect().max().y, others.y);  // it covers none of them
  EXPECT_EQ(show(28), "");
  EXPECT_EQ(show(30.5f), "above ");
  EXPECT_EQ(show(40), "above ");
  list.Initalize(scores, nullptr);
  game.frames(3);
  EXPECT_EQ(pinned(), "");
  EXPECT_THAT(game.errors, testing::IsEmpty());
}

TEST_F(LeaderboardTest, ShowsThePlayerAsTheHeroHePlaysWith) {
  game.open(screen, mission(kvlib::MissionType::Weekly));
  wait();
  const base::Json row = base::Json::object({{"i", "me"}, {"r", 1}, {"s", 100}});
  const auto mine = std::make_shared<kvlib::FBScore>(kvlib::MissionType::Weekly, row, "me", kvlib::Text());
  game.core().getTroopers().unlock({"rivu", "berta"});
  for (const std::string hero : {"rivu", "berta"}) {
    game.core().getTroopers().setCurrentTrooper(hero);
    screen.object().getInChildren<Leaderboard>()->Initalize({mine}, mine);
    const engine::Object& face = *part("Rows").getInChildren<LeaderboardRow>(false)->object().find("Face");
    EXPECT_EQ(face.get<engine::Image>()->picture()->name(), "ui/faces/" + hero);
  }
}

TEST_F(FacebookTest, OffersToCompareWithFriends) {
  game.open(screen, mission(kvlib::MissionType::Weekly));
  wait();
  EXPECT_FALSE(part("Whom").isActive());
  const auto answer = [&](bool ok, const base::Json& data) {
    kvlib::Phone::reply(NativeComm::NComm::COMP_MISC, Misc::R_MISC_FB_COMMAND, 0, Misc::FB_INIT_LOGIN,
                        ok ? Misc::OK : Misc::ERROR, data);
    wait(4);
  };
  game.tap(part("SignIn"));
  answer(false, base::Json::object({{"e", "Not today"}}));
  EXPECT_TRUE(part("SignIn").isActive());
  ASSERT_TRUE(screen.IsInteractable());

  game.tap(part("SignIn"));
  answer(true,
         base::Json::object({{"a", "app"}, {"u", "f1"}, {"p", base::Json::list({"user_friends"})}, {"t", "token"}}));
  EXPECT_TRUE(part("Whom").isActive());
  EXPECT_FALSE(part("SignIn").isActive());
}
