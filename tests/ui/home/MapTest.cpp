// The world map: how it lays itself out, how it comes near to an island and goes back, and that no way through it ends
// nowhere.

#include <gmock/gmock.h>

#include <random>

#include "engine/core/Template.h"
#include "engine/input/Input.h"
#include "engine/render/Camera.h"
#include "engine/render/Renderer.h"
#include "engine/ui/Canvas.h"
#include "engine/ui/CanvasGroup.h"
#include "engine/ui/EventSystem.h"
#include "engine/ui/Label.h"
#include "game/framework/LevelController.h"
#include "game/framework/scenes/SceneTransitionController.h"
#include "game/levels/Level.h"
#include "tests/ui/home/MapGame.h"
#include "ui/framework/UIDeepLinkController.h"
#include "ui/framework/widgets/UILevelSelectButton.h"
#include "ui/home/UIHomeScreen.h"
#include "ui/home/arcade/UIArcadeMapScreen.h"
#include "ui/home/map/Map.h"
#include "ui/home/map/MapCamera.h"
#include "ui/home/map/MapCanvas.h"
#include "ui/home/map/MapObject.h"
#include "ui/home/map/MapObjectLevels.h"
#include "ui/home/map/MapObjectState.h"
#include "ui/home/map/MapReward.h"
#include "ui/home/map/UIWorldMapDetailsScreen.h"
#include "ui/home/map/UIWorldMapScreen.h"
#include "ui/store/daily/UIDailyScreen.h"

using namespace KTV;
using testing::ElementsAre;
using testing::IsEmpty;
using State = MapObject::ObjectState;

namespace {

const MapScreenData OVERVIEW{nullptr, 0, true};

std::vector<MapObject*> islands(const MapGame& game) { return game.map().object().allInChildren<MapObject>(); }

// L: locked, U: open, -: bare, D: from near, x: without a world.
std::string statesOf(const MapGame& game) {
  std::string result;
  for (const MapObject* each : islands(game)) result += "LU-Dx"[static_cast<int>(each->CurrentObjectState())];
  return result;
}

engine::Object& island(const MapGame& game, const char* name) {
  return *game.map().object().find("View/Sheet")->find(name);
}

}  // namespace

TEST(Map, ShowsTheSameStretchOnAllShapesOfScreen) {
  const struct {
    float aspect, size, shift;
  } shapes[] = {{4.0f / 3, 9.6f, 0}, {16.0f / 9, 7.2f, 0}, {2, 7.2f, -1.6f}};
  for (const auto& shape : shapes) {
    EXPECT_NEAR(MapView().orthographicSize(shape.aspect), shape.size, 1e-4) << shape.aspect;
    EXPECT_NEAR(MapView().shift(shape.aspect), shape.shift, 1e-4) << shape.aspect;
  }
}

TEST(Map, LeadsIntoTheReachedWorldAndBack) {
  MapGame game;
  game.winAll("Act1");
  game.win("Act2", 2, 1);
  game.openMap({});
  EXPECT_TRUE(game.map().IsInUnlockAnimation) << "the marsh opens";
  game.pass(1.5f);
  EXPECT_FALSE(game.map().IsInUnlockAnimation);
  EXPECT_EQ(statesOf(game), "UULLL");
  EXPECT_TRUE(game.main().Manager()->IsScreenOnTop(game.screens().Get<UIWorldMapScreen>()))
      << "a new world is looked at first";

  const engine::UiRect& sheet = *engine::UiRect::find(*game.map().object().find("View/Sheet"));
  const engine::Vec2 before = sheet.anchoredPosition();
  game.tap(*island(game, "Marsh").find("Touch"));
  game.pass(2);
  UIWorldMapDetailsScreen& details = *game.screens().Get<UIWorldMapDetailsScreen>();
  ASSERT_TRUE(game.main().Manager()->IsScreenOnTop(&details));
  EXPECT_EQ(statesOf(game), "-D---");
  EXPECT_EQ(details.object().find("World")->get<engine::Label>()->text(), "Bell Marsh");
  EXPECT_EQ(details.object().find("Level")->get<engine::Label>()->text(),
            "Level " + std::to_string(game.world("Act2")->Levels()[2]->LevelTotalIndex() + 1));
  EXPECT_EQ(details.object().find("Hint")->get<engine::Label>()->text(), "Disarm one side, then turn.");
  EXPECT_LT(distance(islands(game)[1]->PivotPoint().xy(), game.map().object().find("Middle")->worldPosition().xy()), 1);

  details.PerformBack();
  game.pass(1);
  EXPECT_EQ(statesOf(game), "UULLL");
  EXPECT_EQ(sheet.anchoredPosition(), before);
  EXPECT_TRUE(game.main().Manager()->IsScreenOnTop(game.screens().Get<UIWorldMapScreen>()));
  EXPECT_TRUE(game.map().CanSelectMapObject());
  game.tap(*island(game, "Yard").find("Touch"));
  game.pass(2);
  EXPECT_EQ(statesOf(game), "UULLL") << "that one is locked";
  EXPECT_THAT(game.errors, IsEmpty());
}

TEST(Map, ShowsWhereTheHeroIsAlsoOnATurnedScreen) {
  MapGame game;
  for (const char* world : {"Act1", "Act2", "Act3"}) game.winAll(world);
  game.openMap(OVERVIEW);
  const engine::UiRect& pass = engine::UiRect::of(island(game, "Pass"));
  const auto turn = [&](int width, int height) {
    engine::Renderer::get()->resize(width, height);
    game.pass(1);
  };
  const auto expectInSight = [&](const std::string& when) {
    const engine::Vec2 screen = engine::Renderer::get()->screenSize();
    const engine::Vec2 place = pass.canvas()->camera()->worldToScreen(pass.worldCentre());
    EXPECT_GT(place.x, 0.2f * screen.x) << when;
    EXPECT_LT(place.x, 0.8f * screen.x) << when;
    EXPECT_GT(place.y, 0.1f * screen.y) << when;
    EXPECT_LT(place.y, 0.9f * screen.y) << when;
  };
  for (const auto& [width, height] : {std::pair(1280, 720), std::pair(720, 1280), std::pair(1680, 720)}) {
    turn(width, height);
    expectInSight(std::to_string(width));
  }
  game.tap(*pass.object().find("Touch"));
  game.pass(2);
  ASSERT_EQ(statesOf(game), "---D-");
  turn(720, 1280);
  game.screens().Get<UIWorldMapDetailsScreen>()->PerformBack();
  game.pass(1);
  expectInSight("turned while he was near");
  turn(1280, 720);
  expectInSight("and back");
}

TEST(Map, FocusesTheLevelThatComesNext) {
  MapGame game;
  const int all1 = static_cast<int>(game.world("Act1")->Levels().size());
  const int all2 = static_cast<int>(game.world("Act2")->Levels().size());
  const struct {
    int act1, act2;
    std::vector<int> focused;  // of each island; -1 for none
  } careers[] = {{0, 0, {0, -1, -1, -1, -1}},
                 {2, 0, {2, -1, -1, -1, -1}},
                 {all1, 3, {all1 - 1, 3, -1, -1, -1}},
                 {all1, all2, {all1 - 1, all2 - 1, 0, -1, -1}}};
  for (const auto& career : careers) {
    game.win("Act1", career.act1);
    game.win("Act2", career.act2);
    game.openMap(OVERVIEW);
    std::vector<int> focused;
    for (const MapObject* each : islands(game)) focused.push_back(each->MapObjectLevels()->SelectedLevelIx());
    EXPECT_EQ(focused, career.focused);
    game.leaveMap();
  }
}

TEST(Map, RewardsLieByTheRoadUntilTheHeroHasThem) {
  MapGame game;
  game.giveFirstWeapons();
  const auto onTheRoad = [&] {
    const MapObjectLevels& levels = *islands(game)[0]->MapObjectLevels();
    std::string seen;
    for (const auto& [level, reward] : levels.RewardsByLevelIx) {
      if (reward->object().isActive() && reward->CanvasGroup()->alpha() > 0) seen += std::to_string(level + 1);
    }
    return seen;
  };
  for (const auto& [won, before, after] : std::initializer_list<std::tuple<int, const char*, const char*>>{
           {2, "345", "345"}, {3, "345", "45"}, {3, "45", "45"}, {5, "45", ""}, {5, "", ""}}) {
    game.win("Act1", won);
    game.openMap(MapScreenData{game.world("Act1"), std::min(won, 4), false});
    EXPECT_EQ(onTheRoad(), before) << won;
    game.pass(4);  // the next island may open first
    EXPECT_EQ(onTheRoad(), after) << won;
    game.leaveMap();
  }
  EXPECT_THAT(game.errors, IsEmpty());
}

TEST(Map, NoRewardLiesWhereTheHeroStands) {
  MapGame game;
  game.openMap(OVERVIEW);
  for (const MapObject* island : islands(game)) {
    for (const auto& reward : island->MapObjectLevels()->MapRewards()) {
      for (const auto* button : island->MapObjectLevels()->object().allInChildren<UILevelSelectButton>()) {
        for (const bool isUpright : {false, true}) {
          const engine::Vec2 way =
              engine::UiRect::of(reward.mapRewardPlaceholder->object()).values(isUpright).position -
              engine::UiRect::of(button->object()).values(isUpright).position;
          const float height = isUpright ? 200 : 400;
          EXPECT_FALSE(std::abs(way.x) < height / 3 && way.y > 0 && way.y < height)
              << island->object().name() << ", " << button->object().name() << (isUpright ? ", upright" : "");
        }
      }
    }
  }
}

TEST(Map, KeysChooseAnIslandAndALevel) {
  MapGame game;
  game.useKeys();
  const auto press = [&](const char* key) { game.press(key); };
  const auto selected = [&] {
    const engine::Object* object = engine::EventSystem::get().selected();
    return object ? object->parent()->name() + "/" + object->name() : "";
  };
  game.win("Act1", 2);
  game.openMap(OVERVIEW);
  press("right");
  EXPECT_EQ(selected(), "Bottom/GoOn");
  press("left");
  EXPECT_EQ(selected(), "Road/Touch");
  press("return");
  game.pass(2);
  ASSERT_TRUE(game.main().Manager()->IsScreenOnTop(game.screens().Get<UIWorldMapDetailsScreen>()));
  EXPECT_EQ(selected(), "Bottom/Play");
  press("up");
  EXPECT_EQ(selected(), "Levels/Level3");
  press("left");
  EXPECT_EQ(selected(), "Levels/Level2");
  press("escape");
  game.pass(1);
  EXPECT_TRUE(game.main().Manager()->IsScreenOnTop(game.screens().Get<UIWorldMapScreen>()));
  EXPECT_THAT(game.errors, IsEmpty());
}

// An island's own buttons have replaced those of the country. He must not see both for a moment on his way home.
TEST(Map, LeavesAnIslandWithoutTheButtonsOfTheCountry) {
  MapGame game;
  game.openMap(OVERVIEW);
  game.screens().Get<UIWorldMapScreen>()->OnGoOnButtonPressed();
  game.pass(2);
  UIWorldMapDetailsScreen& details = *game.screens().Get<UIWorldMapDetailsScreen>();
  ASSERT_TRUE(game.main().Manager()->IsScreenOnTop(&details));
  const UIWorldMapScreen& country = *game.screens().Get<UIWorldMapScreen>();
  details.OnHomeScreenClick();
  for (int frame = 0; frame < 50; ++frame) {
    game.pass(0.02f);
    if (!country.object().isActive()) break;
    ASSERT_EQ(country.object().find("Bottom")->get<engine::CanvasGroup>()->alpha(), 0) << "frame " << frame;
  }
  game.pass(1);
  EXPECT_TRUE(game.main().Manager()->IsScreenOnTop(game.screens().Get<UIHomeScreen>()));
}

// A notice of the device leads elsewhere at once. The map must not go on being drawn behind all screens.
TEST(Map, IsGoneWithItsScreen) {
  MapGame game;
  game.openMap(OVERVIEW);
  const engine::Canvas& canvas = *game.map().object().get<MapCanvas>()->MainCanvas();
  ASSERT_TRUE(canvas.isShown());
  game.main().Manager()->CloseAllScreensAndClearQueue({});
  game.pass(1);
  EXPECT_FALSE(canvas.isShown());
  game.openMap(OVERVIEW);
  EXPECT_TRUE(canvas.isShown());
}

// Whatever is pressed, also twice and while it moves: it comes to rest, and each island shows one look.
TEST(Map, ComesToRestWhateverHappens) {
  MapGame game;
  game.winAll("Act1");
  game.win("Act2", 3);
  UIArcadeMapScreen::MarkSeen(UIArcadeMapScreen::News());  // home has told it
  std::mt19937 random(7);
  UIWorldMapScreen& screen = *game.screens().Get<UIWorldMapScreen>();
  UIWorldMapDetailsScreen& details = *game.screens().Get<UIWorldMapDetailsScreen>();
  UIDeepLinkController& links = *engine::Assets::only<UIDeepLinkController>();
  for (int round = 0; round < 60; ++round) {
    if (!screen.IsOpen()) {
      const int way = static_cast<int>(random() % 3);
      game.openMap(way == 0
                       ? std::nullopt
                       : std::optional(way == 1 ? OVERVIEW : MapScreenData{game.world("Act2"), 1, round % 2 == 0}));
    }
    for (int step = 0; step < 8; ++step) {
      switch (random() % 8) {
        case 0:
          screen.OnGoOnButtonPressed();
          break;
        case 1:
          if (screen.IsOpen()) game.main().Manager()->GetScreenOnTop()->PerformBack();
          break;
        case 2:
          if (step > 5) details.OnHomeScreenClick();
          break;
        case 3:
          if (step == 7) links.DoDeepLink(game.screens().Get<UIDailyScreen>());  // a notice of the device was touched
          break;
        case 4:
          game.map().DeepLinkToWorld(*game.world("Act1"), 2, random() % 2);
          break;
        default:
          game.tap(*island(game, random() % 2 ? "Road" : "Marsh").find("Touch"));
      }
      game.frames(static_cast<int>(random() % 40));
    }
    game.pass(3);
    if (!screen.IsOpen()) {
      ScreenBase* top = game.main().Manager()->GetScreenOnTop();
      EXPECT_TRUE(top == game.screens().Get<UIHomeScreen>() || top == game.screens().Get<UIDailyScreen>()) << round;
      game.main().Manager()->CloseAllScreensAndClearQueue({});
      game.pass(1);
      continue;
    }
    EXPECT_FALSE(game.map().InStateTransition()) << round;
    EXPECT_TRUE(game.main().Manager()->GetScreenOnTop()->IsInteractable()) << round;
    const bool isNear = details.IsOpen();
    EXPECT_EQ(isNear, !game.map().CanSelectMapObject()) << round;
    for (const MapObject* each : islands(game)) {
      const State state = each->CurrentObjectState();
      int seen = 0;
      for (const auto* look : each->object().allInChildren<MapObjectState>()) {
        seen += look->object().get<engine::CanvasGroup>()->alpha() > 0;
      }
      EXPECT_EQ(seen, isNear ? 0 : 1) << round << " " << each->object().name();
      EXPECT_EQ(isNear, state == State::STATE_NONE || state == State::STATE_DETAIL) << round;
    }
  }
  EXPECT_THAT(game.errors, IsEmpty());
}
