// Every screen of the hub with its own content, and pictures of them for the eye.

#include <gmock/gmock.h>

#include <filesystem>

#include "engine/ui/Selectable.h"
#include "tests/ui/framework/HubGame.h"
#include "tests/ui/framework/RandomPlay.h"
#include "ui/framework/ScreenData.h"
#include "ui/framework/UIConfirmScreen.h"
#include "ui/framework/UIErrorMessagePopupScreen.h"
#include "ui/framework/UIStandInScreen.h"
#include "ui/home/UIHomeScreen.h"
#include "ui/home/UISettingsScreen.h"
#include "ui/store/shop/UIStoreScreen.h"

using namespace KTV;
using testing::IsEmpty;

TEST(HubScreens, ComeToRestWhateverHappens) {
  HubGame game;
  const auto dataFor = [&](ScreenBase* screen) -> std::any {
    if (screen == game.screens().ConfirmPopupScreen()) {
      return UIConfirmScreenData(
          ConfirmType::CT_CRYSTALS, [](bool) {}, false, 50);
    }
    return screen == game.screens().ErrorMessagePopupScreen() ? std::any(std::string("Hello")) : std::any();
  };
  playAtRandom(
      *game.main().Manager(), game.screens().All(), [&](int frames) { game.frames(frames); }, 60, dataFor);
}

// ui_tests --gtest_filter='HubPictures*' leaves them in the build folder under pictures/screens/; with SCREEN=Settings
// before it only those of that screen.
TEST(HubPictures, OnAllScreens) {
  const struct {
    const char* name;
    int width, height;
  } shapes[] = {{"", 1280, 720}, {"_phone", 1680, 720}, {"_tablet", 1024, 768}, {"_portrait", 720, 1280}};
  const std::string folder = BUILD_ROOT "/pictures/screens/";
  std::filesystem::create_directories(folder);
  HubGame game(HubGame::Mode::Memory);
  const char* only = std::getenv("SCREEN");

  const auto take = [&](ScreenBase* screen, std::any data) {
    const std::string& name = screen->object().name();
    if (only && name != only) return;
    if (!game.main().Manager()->IsScreenOpen(screen)) game.open(*screen, std::move(data));
    for (const auto& shape : shapes) {
      engine::Renderer::get()->resize(shape.width, shape.height);
      game.pass(0.2f);
      engine::Renderer::get()->savePicture(folder + name + shape.name + ".png");
    }
    game.main().Manager()->CloseScreen(screen, false);
    game.frames();
  };
  UIScreensMain& screens = game.screens();
  game.open(*screens.HomeScreen());
  game.pass(0.5f);
  take(screens.SettingsScreen(), {});
  take(screens.ConfirmPopupScreen(), UIConfirmScreenData(ConfirmType::CT_APP_QUIT, {}, false, 0));
  UIErrorMessagePopupScreen::Instance()->OpenScreenWithMessage("No connection. Please try again.", true);
  take(screens.ErrorMessagePopupScreen(), {});
  take(screens.StoreScreen(), {});
  take(screens.HomeScreen(), {});
  EXPECT_THAT(game.errors, IsEmpty());
}
