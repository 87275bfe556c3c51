// The map of the other ways to fight, and the panels of its islands.

#include <gmock/gmock.h>

#include <random>
#include <set>

#include "base/Tasks.h"
#include "engine/core/Template.h"
#include "engine/ui/Label.h"
#include "tests/GCore/HostedServer.h"
#include "tests/ui/home/MapGame.h"
#include "ui/framework/ScreenData.h"
#include "ui/home/UIHomeScreen.h"
#include "ui/home/arcade/ArenaContainer.h"
#include "ui/home/arcade/UIArcadeMapDetailsScreen.h"
#include "ui/home/arcade/UIArcadeMapScreen.h"
#include "ui/home/map/Map.h"
#include "ui/home/map/MapObject.h"

using namespace KTV;
using State = MapObject::ObjectState;

TEST(Arcade, TheArenaNamesTheActItWaitsFor) {
  MapGame game;
  engine::Object& arena = engine::Template::instantiate(engine::Template::load("home/Arena"));
  const auto enter = [&] {
    kvlib::LevelBinder& binder = game.level("Arena", 0);
    arena.get<ArenaContainer>()->OnScreenEnter(binder.getIndex(), 3, binder);
    return arena.find("Play")->isActive() ? "open" : arena.find("Closed")->get<engine::Label>()->text();
  };
  EXPECT_EQ(enter(), "Win levels in Ember Yard to open it.");
  EXPECT_EQ(arena.find("Now")->get<engine::Label>()->text(), "1");
  game.winAll("Act1");
  game.winAll("Act2");
  game.winAll("Act3");
  EXPECT_EQ(enter(), "open");
  EXPECT_THAT(game.errors, testing::IsEmpty());
}

TEST(Arcade, ItsMapOpensWhatIsNewAndLeadsHome) {
  MapGame game;
  game.winAll("Act1");
  game.winAll("Act2");
  game.winAll("Act3");
  UIArcadeMapScreen& screen = *game.screens().Get<UIArcadeMapScreen>();
  game.open(screen, UIArcadeMapScreen::News());
  Map& map = game.map();
  const std::vector<MapObject*> all = map.object().allInChildren<MapObject>();
  EXPECT_TRUE(map.IsInUnlockAnimation);
  for (const MapObject* each : all) EXPECT_EQ(each->CurrentObjectState(), State::STATE_LOCKED) << each->object().name();
  game.pass(2);
  EXPECT_FALSE(map.IsInUnlockAnimation);
  for (const MapObject* each : all)
    EXPECT_EQ(each->CurrentObjectState(), State::STATE_UNLOCKED) << each->object().name();
  const UIArcadeMapScreenData next = UIArcadeMapScreen::News();
  EXPECT_FALSE(next.isFirstTimeArena || next.isFirstTimeChallenge || next.isFirstTimeEvent) << "told once";

  screen.PerformBack();
  game.pass(2);
  EXPECT_TRUE(game.main().Manager()->IsScreenOnTop(game.screens().Get<UIHomeScreen>()));
  EXPECT_THAT(game.errors, testing::IsEmpty());
}

TEST(Arcade, EachIslandHasItsPanelAndAWayBack) {
  MapGame game;
  game.winAll("Act1");
  UIArcadeMapDetailsScreen& screen = *game.screens().Get<UIArcadeMapDetailsScreen>();
  engine::Object& object = screen.object();
  const char* const panels[] = {"Arena", "Challenges", "Daily", "Weekly"};
  for (int i = 0; i < 4; ++i) {
    game.open(screen, UIArcadeMapDetailsScreenData(static_cast<ArcadeMapDetailsType>(i + 1), false));
    for (int other = 0; other < 4; ++other) EXPECT_EQ(object.find(panels[other])->isActive(), other == i) << panels[i];
    const bool isOpen = i > 0;  // the arena comes later
    EXPECT_EQ(screen.beginningForKeys()->name(), isOpen ? "Play" : "Map") << panels[i];
    game.pass(3);  // a mission that can't be loaded leads back by itself
    if (screen.IsOpen()) screen.PerformBack();
    game.pass(4);
    EXPECT_FALSE(screen.IsOpen()) << panels[i];
  }
  EXPECT_THAT(game.errors, testing::IsEmpty());
}

// Missions come late, never or as nonsense, and the player doesn't wait for them.
TEST(Arcade, ComesToRestWhateverHappens) {
  kvlib::HostedServer server;
  MapGame game;
  game.winAll("Act1");
  UIArcadeMapDetailsScreen& details = *game.screens().Get<UIArcadeMapDetailsScreen>();
  std::mt19937 random(5);
  const auto chance = [&](size_t of) { return random() % of; };
  const auto wait = [&](float seconds) {
    for (float time = 0; time < seconds; time += 0.25f) {
      base::Tasks::waitUntilIdle(0.05);
      game.pass(0.25f);
    }
  };
  while (!game.core().getTallyforgeId()) wait(0.5f);  // the server knows the player
  std::set<std::string> visited;
  for (int round = 0; round < 40; ++round) {
    using Mood = kvlib::HostedServer::Mood;
    constexpr Mood MOODS[] = {Mood::Well, Mood::Silent, Mood::Gone, Mood::Slow, Mood::Nonsense};
    server.setMood(MOODS[chance(std::size(MOODS))], "{}");
    const auto island = static_cast<ArcadeMapDetailsType>(1 + chance(4));
    const UIArcadeMapDetailsScreenData data(island, chance(2) == 0);
    game.main().Manager()->OpenScreen(&details, data, true);
    for (int step = 0; step < 6; ++step) {
      wait(static_cast<float>(chance(4)) * 0.25f);
      ScreenBase* top = game.main().Manager()->GetScreenOnTop();
      if (top) visited.insert(top->object().name());
      const size_t what = chance(5);
      if (what == 0 && top) top->PerformBack();
      if (what == 1) details.OpenLeaderboard();
      if (what == 2 && data.IsWeeklyChallenge()) details.OnUIPlayButtonPressed();
      if (what == 3 && details.IsOpen()) details.ReloadCards();
    }
    server.setMood(Mood::Well);
    wait(24);
    const ScreenBase* top = game.main().Manager()->GetScreenOnTop();
    EXPECT_FALSE(game.main().Manager()->IsAnyScreenAnimating()) << round;
    if (top) EXPECT_TRUE(top->IsInteractable()) << round << " " << top->object().name();
    game.main().Manager()->CloseAllScreensAndClearQueue({});
    wait(1);
  }
  EXPECT_TRUE(visited.count("Leaderboard") && visited.count("Boosters")) << testing::PrintToString(visited);
}
