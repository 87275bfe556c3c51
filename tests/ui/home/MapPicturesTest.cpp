// Pictures of the world map for the eye: SCREEN=Map ui_tests --gtest_filter='MapPictures*' leaves them in the build
// folder under pictures/map/.

#include <gmock/gmock.h>

#include <filesystem>

#include "base/Roots.h"
#include "base/Tasks.h"
#include "game/levels/World.h"
#include "tests/GCore/HostedServer.h"
#include "tests/ui/framework/ScreenShapes.h"
#include "tests/ui/home/MapGame.h"
#include "ui/framework/ScreenData.h"
#include "ui/home/arcade/UIArcadeMapDetailsScreen.h"
#include "ui/home/arcade/UIArcadeMapScreen.h"
#include "ui/home/map/Map.h"
#include "ui/home/map/UIWorldMapScreen.h"

using namespace KTV;

class MapPictures : public testing::Test {
 protected:
  void SetUp() override {
    const char* drawn = std::getenv("SCREEN");
    if (!drawn || std::string(drawn) != "Map") GTEST_SKIP() << "nothing to look at";
    std::filesystem::create_directories(folder_);
    server_.emplace();
    game_.emplace(HubGame::Mode::Memory);
  }
  void TearDown() override {
    if (game_) EXPECT_THAT(game_->errors, testing::IsEmpty());
  }
  void save(const std::string& name) { engine::Renderer::get()->savePicture(folder_ + name + ".png"); }
  void onAllScreens(const std::string& name) {
    for (const ScreenShape& shape : SCREEN_SHAPES) {
      shape.show();
      game_->pass(0.2f);
      save(name + shape.name);
    }
    SCREEN_SHAPES[0].show();
  }
  void film(const std::string& name, int pictures, float seconds) {
    for (int i = 0; i < pictures; ++i) {
      game_->pass(seconds);
      save(name + "_" + std::to_string(10 + i));
    }
  }

  const std::string folder_ = base::buildPath("pictures/map/");
  std::optional<kvlib::HostedServer> server_;
  std::optional<MapGame> game_;
};

TEST_F(MapPictures, TheCountry) {
  game_->win("Act1", 5);
  game_->win("Act2", 6, 2);
  game_->openMap(MapScreenData{nullptr, 0, true});
  game_->pass(2);
  onAllScreens("country");
}

TEST_F(MapPictures, EachIslandFromNear) {
  for (const auto& [world, won] : std::initializer_list<std::pair<const char*, int>>{
           {"Act1", 5}, {"Act2", 4}, {"Act2", 6}, {"Act3", 3}, {"Act3", 6}, {"Act4", 2}, {"Act4", 6}, {"Act5", 0}}) {
    game_->win(world, won, 2);
    game_->openMap(
        MapScreenData{game_->world(world), std::min<int>(won, game_->world(world)->Levels().size() - 1), false});
    game_->pass(0.5f);
    onAllScreens(std::string(world) + "_" + std::to_string(won));
    game_->leaveMap();
  }
}

TEST_F(MapPictures, TheWayIntoAnIslandAndANewOneThatOpens) {
  game_->giveFirstWeapons();
  game_->win("Act1", 2);
  game_->openMap(MapScreenData{game_->world("Act1"), 2, true});
  film("zoom", 12, 0.12f);
  onAllScreens("rewards");
  game_->leaveMap();
  game_->win("Act1", 3);
  game_->openMap(MapScreenData{game_->world("Act1"), 3, false});
  film("collect", 12, 0.12f);
  game_->leaveMap();
  game_->win("Act1", 5);
  game_->openMap(MapScreenData{nullptr, 0, true});
  film("unlock", 12, 0.1f);
  game_->leaveMap();
  game_->openMap(MapScreenData{game_->world("Act2"), 0, false});
  game_->pass(1);
  onAllScreens("rewards_marsh");
}

TEST_F(MapPictures, TheOtherWaysToFight) {
  game_->giveFirstWeapons();
  game_->win("Act1", 5);
  ScreenBase& map = *game_->screens().Get<UIArcadeMapScreen>();
  game_->open(map, UIArcadeMapScreenData(false, true, false));
  game_->pass(2);
  onAllScreens("arcade");
  game_->main().Manager()->CloseScreen(&map, false);
  ScreenBase& details = *game_->screens().Get<UIArcadeMapDetailsScreen>();
  for (int type = 1; type <= 4; ++type) {
    game_->open(details, UIArcadeMapDetailsScreenData(static_cast<ArcadeMapDetailsType>(type), false));
    for (int i = 0; i < 10; ++i) {
      base::Tasks::waitUntilIdle(0.2);
      game_->pass(0.2f);
    }
    onAllScreens("arcade_" + std::to_string(type));
    game_->main().Manager()->CloseScreen(&details, false);
  }
}
