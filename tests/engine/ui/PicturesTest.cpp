#include <gtest/gtest.h>

#include "tests/engine/ui/UiGame.h"

using namespace engine;

TEST(UiPictures, Kit) {
  UiGame game(1920, 1080, Renderer::Mode::Memory);
  Template::instantiate(Template::load("test/Kit"));
  game.frames(2);
  game.renderer->savePicture("/tmp/ui/kit.png");
  EXPECT_EQ(game.errors, std::vector<std::string>{});
}
