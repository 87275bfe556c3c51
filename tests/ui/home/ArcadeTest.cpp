// The map of the other modes and the panel of the arena. Nothing leads to them yet.

#include <gmock/gmock.h>

#include "engine/core/Template.h"
#include "engine/ui/Label.h"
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

TEST(Arcade, TheArenaNamesTheLevelItWaitsFor) {
  MapGame game;
  const auto tree = engine::Template::read(R"({ rect: {},
    ArenaContainer: { totalArenasCountText: '#All', currentArenaCountText: '#Now', playButton: '#Play', lockedText: '#Locked', lockedTextStr: '{0} {1}' },
    in: { All: { use: 'ui/Text' }, Now: { use: 'ui/Text' }, Locked: { use: 'ui/Text' }, Play: { use: 'ui/GreenButton' }, Gold: { use: 'cards/Gold' } } })", "arena");
  engine::Object& arena = engine::Template::instantiate(*tree);
  const auto enter = [&] {
    kvlib::LevelBinder& binder = game.level("Arena", 0);
    arena.get<ArenaContainer>()->OnScreenEnter(binder.getIndex(), 3, binder);
    return arena.find("Play")->isActive() ? "open" : arena.find("Locked")->get<engine::Label>()->text();
  };
  EXPECT_EQ(enter(), "Ember Yard 15");
  EXPECT_EQ(arena.find("Now")->get<engine::Label>()->text(), "1");
  game.win("Act1", 5);
  game.win("Act2", 6);
  game.win("Act3", 5);
  EXPECT_EQ(enter(), "open");
  EXPECT_THAT(game.errors, testing::IsEmpty());
}

TEST(Arcade, ItsMapOpensWhatIsNewAndLeadsHome) {
  MapGame game;
  game.win("Act1", 5);
  game.win("Act2", 6);
  game.win("Act3", 5);
  std::string islands;
  for (const char* name : {"Arena", "Challenges", "Daily", "Weekly"}) {
    islands += std::string(name) + ": { use: 'map/Island', MapObject: { detailedState: '#Near' }, in: { Land: { Sprite: { picture: 'ui/map/road' } } } }, ";
  }
  const auto tree = engine::Template::read(R"({ MapContainer: {}, in: {
    Camera: { Camera: { depth: 10, layers: [] }, MapCamera: {} },
    Country: {
      rect: {}, Canvas: { camera: '#Camera' }, CanvasGroup: {}, MapCanvas: { viewPortRT: '#View', contentPanel: '#Sheet', holyPivotRT: '#Middle' },
      Map: {
        mapType: 'MAP_TYPE_ARCADE', defaultMaterial: 'map', selectedMaterial: 'map_chosen', overlay: '#Overlay', arcadeMapObjects: ['#Arena', '#Challenges', '#Daily', '#Weekly'],
        arenaMapObject: '#Arena', challangeMapObject: '#Challenges', dailyMapObject: '#Daily', weeklyMapObject: '#Weekly',
        arenaShaker: '#Arena/Land', challangesShaker: '#Challenges/Land', arenaUIMapObj: '#Middle', challengesUIMapObj: '#Middle', dailyUIMapObj: '#Middle',
      },
      in: {
        View: { rect: {}, ScrollRect: { content: '#Sheet', horizontal: true }, in: { Sheet: { rect: { left: 0, width: 6000 }, in: { )" + islands + R"( } } } },
        Near: { rect: {}, CanvasGroup: {}, MapObjectState: {} }, Overlay: { Sprite: { size: [9, 9] } }, Middle: { rect: { size: [0, 0] } },
      },
    } } })", "arcade");
  engine::Template::instantiate(*tree);
  Map& map = game.map();
  const std::vector<MapObject*> all = map.object().allInChildren<MapObject>();
  map.Initalize(true, true, false, true, false);
  EXPECT_TRUE(map.IsInUnlockAnimation);
  EXPECT_EQ(all[0]->CurrentObjectState(), State::STATE_LOCKED);
  game.pass(2);
  EXPECT_FALSE(map.IsInUnlockAnimation);
  for (const MapObject* each : all) EXPECT_EQ(each->CurrentObjectState(), State::STATE_UNLOCKED) << each->object().name();

  const auto screenTree = engine::Template::read("{ use: 'ui/Screen', UIArcadeMapScreen: {} }", "screen");
  engine::Object& object = engine::Template::instantiate(*screenTree);
  object.setParent(&game.main().Manager()->object());
  auto& screen = *object.get<UIArcadeMapScreen>();
  screen.Initialize(&game.main());
  game.open(screen, UIArcadeMapScreenData(ARCADE_DL_TYPE::ADL_ARENA));
  EXPECT_EQ(map.SelectedMapObject(), all[0]);
  game.pass(2);
  screen.PerformBack();
  game.pass(2);
  EXPECT_TRUE(game.main().Manager()->IsScreenOnTop(game.screens().HomeScreen()));
  EXPECT_THAT(game.errors, testing::IsEmpty());
}

TEST(Arcade, EachIslandHasItsPanelAndAWayBack) {
  MapGame game;
  const auto tree = engine::Template::read(R"({ use: 'ui/Screen', UIArcadeMapDetailsScreen: { screenLoadingPanel: '#Wait' }, in: {
    Wait: { use: 'screens/Loading' },
    Arena: { rect: {}, ArenaContainer: { totalArenasCountText: '#All', currentArenaCountText: '#All', playButton: '#Play', lockedText: '#All' },
      in: { All: { use: 'ui/Text' }, Play: { use: 'ui/GreenButton' }, Gold: { use: 'cards/Gold' } } },
    Challenges: { rect: {}, ChallangesContainer: { totalChallangesCount: '#Text', currentChallangeCountText: '#Text', levelObjectiveText: '#Text', lockedText: '#Text',
      cardRewardsContainer: '#Cards', equipmentPlaceholder: '#Cards', playButton: '#Go', dataCanvasGroup: '#Cards', completedCanvasGroup: '#Done' },
      in: { Text: { use: 'ui/Text' }, Cards: { rect: {}, CanvasGroup: {} }, Done: { rect: {}, CanvasGroup: {} }, Go: { use: 'ui/GreenButton' } } },
    Daily: { use: 'home/DailyTask' }, Weekly: { use: 'home/WeeklyTask' },
  } })", "details");
  engine::Object& object = engine::Template::instantiate(*tree);
  object.setParent(&game.main().Manager()->object());
  auto& screen = *object.get<UIArcadeMapDetailsScreen>();
  screen.Initialize(&game.main());
  const char* const panels[] = {"Arena", "Challenges", "Daily", "Weekly"};
  for (int i = 0; i < 4; ++i) {
    game.open(screen, UIArcadeMapDetailsScreenData(static_cast<ArcadeMapDetailsType>(i + 1), false));
    for (int other = 0; other < 4; ++other) EXPECT_EQ(object.find(panels[other])->isActive(), other == i) << panels[i];
    game.pass(3);  // a mission that can't be loaded leads back by itself
    if (screen.IsOpen()) screen.PerformBack();
    game.pass(4);
    EXPECT_FALSE(screen.IsOpen()) << panels[i];
  }
  EXPECT_THAT(game.errors, testing::IsEmpty());
}
