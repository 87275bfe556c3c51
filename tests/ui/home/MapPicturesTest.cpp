// The world map on four shapes of screen. SCREEN=WorldMap ui_tests --gtest_filter='MapPictures*' also leaves pictures in
// the build folder, under pictures/map/.

#include <gmock/gmock.h>

#include <filesystem>

#include "base/Roots.h"
#include "tests/ui/framework/HubGame.h"
#include "tests/ui/home/MapGame.h"
#include "ui/home/map/UIWorldMapDetailsScreen.h"
#include "ui/home/map/UIWorldMapScreen.h"

using namespace KTV;

TEST(MapPictures, OnAllScreens) {
  const struct {
    const char* name;
    int width, height;
  } shapes[] = {{"", 1280, 720}, {"_phone", 1680, 720}, {"_tablet", 1024, 768}, {"_portrait", 720, 1280}};
  const std::string folder = base::buildPath("pictures/map/");
  std::filesystem::create_directories(folder);
  const bool isDrawn = std::getenv("SCREEN") != nullptr;
  MapGame game(isDrawn ? HubGame::Mode::Memory : HubGame::Mode::Nothing);
  const auto save = [&](const std::string& name) {
    if (isDrawn) engine::Renderer::get()->savePicture(folder + name + ".png");
  };
  const auto take = [&](const std::string& name) {
    for (const auto& shape : shapes) {
      engine::Renderer::get()->resize(shape.width, shape.height);
      game.pass(0.4f);
      save(name + shape.name);
    }
    engine::Renderer::get()->resize(1280, 720);
    game.pass(0.1f);
  };
  game.win("Act1", 5);
  game.win("Act2", 6);
  game.openMap(MapScreenData{nullptr, 0, true});
  game.pass(2);
  take("overview");
  game.leaveMap();

  game.win("Act3", 2);
  for (const char* world : {"Act1", "Act2", "Act3"}) {
    game.openMap(MapScreenData{game.world(world), 1, true});
    if (world == std::string("Act3")) {
      for (int i = 0; i < 12; ++i) {
        game.pass(0.15f);
        save("zoom_" + std::to_string(10 + i));
      }
    }
    game.pass(2);
    take(world);
    game.leaveMap();
  }
  game.win("Act3", 5);  // the next one opens
  game.openMap(MapScreenData{nullptr, 0, true});
  for (int i = 0; i < 12; ++i) {
    game.pass(0.1f);
    save("unlock_" + std::to_string(10 + i));
  }
  EXPECT_THAT(game.errors, testing::IsEmpty());
}
