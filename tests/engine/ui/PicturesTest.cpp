// Screens made of the game's templates, without errors and without anything that hangs out of the screen. Their
// pictures are left in the build folder for the eye.

#include <gtest/gtest.h>

#include <filesystem>

#include "base/Roots.h"
#include "engine/skeleton/Skeleton.h"
#include "engine/ui/Selectable.h"
#include "tests/engine/ui/UiGame.h"

using namespace engine;

namespace {

std::string picture(const std::string& name) {
  const std::string folder = base::buildPath("pictures/ui");
  std::filesystem::create_directories(folder);
  return folder + "/" + name + ".png";
}

}  // namespace

TEST(UiPictures, Kit) {
  UiGame game(1920, 1080, Renderer::Mode::Memory);
  Object& kit = Template::instantiate(Template::load("test/Kit"));
  game.frames(2);
  for (Selectable* control : kit.allInChildren<Selectable>()) {
    if (control->object().name() == "Pressed") control->doStateTransition(Selectable::State::Pressed, true);
  }
  game.ui->events().select(kit.find("Quiet/Normal"));
  game.frames(2);
  game.renderer->savePicture(picture("kit"));
  EXPECT_EQ(game.errors, std::vector<std::string>{});
}

TEST(UiPictures, HomeOnAllScreens) {
  const struct {
    int width, height;
    const char* name;
  } screens[] = {
      {1280, 720, "home"}, {1680, 720, "home_wide"}, {1024, 768, "home_tablet"}, {720, 1280, "home_portrait"}};
  UiGame game(1280, 720, Renderer::Mode::Memory);
  Object& home = Template::instantiate(Template::load("test/Home"));
  Object& card = Template::instantiate(Template::load("test/Card"));
  card.get<Canvas>()->setEnabled(false);
  auto& hero = *home.find("Hero")->get<Skeleton>();
  hero.tracks().set(0, "idle");
  hero.tracks().set(1, "rifle_aim");
  for (const auto& screen : screens) {
    game.renderer->resize(screen.width, screen.height);
    game.frames(2);
    game.renderer->savePicture(picture(screen.name));
    card.get<Canvas>()->setEnabled(true);
    game.frames(2);
    game.renderer->savePicture(picture(std::string(screen.name) + "_card"));
    card.get<Canvas>()->setEnabled(false);
    const Rect seen = Ui::camera()->view();
    for (Selectable* control : home.allInChildren<Selectable>(false)) {
      const Rect place = control->rect().worldRect();
      EXPECT_TRUE(seen.contains(place.min()) && seen.contains(place.max())) << screen.name << control->object().name();
    }
  }
  EXPECT_EQ(game.errors, std::vector<std::string>{});
}
