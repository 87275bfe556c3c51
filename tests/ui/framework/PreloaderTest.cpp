#include <filesystem>

#include "base/Roots.h"
#include "engine/ui/CanvasGroup.h"
#include "engine/ui/Image.h"
#include "engine/ui/Label.h"
#include "tests/ui/framework/ScreensGame.h"
#include "ui/framework/widgets/UIPreloaderScreen.h"

using KTV::UIPreloaderScreen;

TEST(Preloader, ShowsHowFarTheStartIs) {
  ScreensGame game(engine::Renderer::Mode::Memory);
  engine::Object& object = engine::Template::instantiate(engine::Template::load("screens/Preloader"));
  auto& preloader = *object.get<UIPreloaderScreen>();
  const auto picture = [](const char* name) {
    std::filesystem::create_directories(base::buildPath("pictures/screens"));
    engine::Renderer::get()->savePicture(std::string(base::buildPath("pictures/screens/Preloader")) + name + ".png");
  };
  const auto shown = [&] {
    std::string result;
    for (const char* group : {"Waiting", "Progress", "Error"}) {
      const engine::Object& each = *object.find(group);
      if (each.isActive() && each.get<engine::CanvasGroup>()->alpha() == 1) result += group;
    }
    return result;
  };
  preloader.Show();
  game.pass(1.2f);
  EXPECT_EQ(shown(), "Waiting");
  picture("");

  int retries = 0;
  const auto retry = [&] { ++retries; };
  preloader.OnErrorMessage("No connection", retry);
  game.pass(1.1f);
  EXPECT_EQ(shown(), "Error");
  picture("_error");
  for (int i = 0; i < 2; ++i) preloader.OnRetryButtonPressed();
  EXPECT_EQ(retries, 1);  // nothing was loaded yet
  game.pass(1.1f);
  EXPECT_EQ(shown(), "Waiting");

  preloader.OnNewProgress(0);
  preloader.OnNewProgress(37);
  game.pass(1.1f);
  EXPECT_EQ(shown(), "Progress");
  EXPECT_FLOAT_EQ(object.find("Fill")->get<engine::Image>()->fillAmount(), 0.37f);
  picture("_progress");
  engine::Renderer::get()->resize(720, 1280);
  game.frames(2);
  picture("_portrait");
  preloader.OnErrorMessage("Disk full", retry);
  preloader.OnRetryButtonPressed();
  EXPECT_EQ(preloader.State(), UIPreloaderScreen::PreloadState::Progress);

  bool done = false;
  preloader.Hide([&] { done = true; });
  game.pass(1.1f);
  EXPECT_TRUE(done);
  EXPECT_FALSE(UIPreloaderScreen::Instance());
  EXPECT_THAT(game.errors, testing::IsEmpty());
}
