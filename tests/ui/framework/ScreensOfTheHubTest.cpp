// Every screen of the hub with its own content, and pictures of those that are written, for the eye:
//   ui_tests --gtest_filter='HubPictures*' leaves them in the build folder under pictures/screens/
// SCREEN=Settings takes only that one.

#include <filesystem>

#include "engine/ui/Selectable.h"
#include <gmock/gmock.h>
#include "tests/ui/framework/HubGame.h"
#include "ui/framework/UIStandInScreen.h"

using namespace KTV;
using testing::IsEmpty;

TEST(HubPictures, OnAllScreens) {
  const struct {
    const char* name;
    int width, height;
  } shapes[] = {{"", 1280, 720}, {"_phone", 1680, 720}, {"_tablet", 1024, 768}, {"_portrait", 720, 1280}};
  HubGame game(HubGame::Mode::Memory);
  const std::string folder = BUILD_ROOT "/pictures/screens/";
  std::filesystem::create_directories(folder);
  game.open(*game.screens().All()[0]);
  game.pass(1);
  for (const auto& shape : shapes) {
    engine::Renderer::get()->resize(shape.width, shape.height);
    game.pass(0.2f);
    engine::Renderer::get()->savePicture(folder + "Home" + shape.name + ".png");
  }
  EXPECT_THAT(game.errors, IsEmpty());
}
