// What a canvas shows, read from the pixels of a small window.

#include <gtest/gtest.h>

#include "engine/render/Pixels.h"
#include "engine/render/Sprite.h"
#include "engine/ui/CanvasGroup.h"
#include "engine/ui/Image.h"
#include "engine/ui/RectMask.h"
#include "tests/engine/ui/UiGame.h"

using namespace engine;

class UiDrawing : public testing::Test {
 protected:
  static constexpr int WIDTH = 384, HEIGHT = 216;  // ten units for a pixel

  // The colour at a place of the screen, in units from its middle.
  std::string at(float x, float y) {
    game.frames();
    const std::string file = game.app.dataFolder() + "frame.png";
    game.renderer->savePicture(file);
    const Pixels picture = decodePicture(file);
    const uint32_t abgr = picture.row(HEIGHT / 2 - static_cast<int>(y / 10))[WIDTH / 2 + static_cast<int>(x / 10)];
    const auto part = [&](int shift) {
      return (abgr >> shift & 255) > 200 ? 'F' : (abgr >> shift & 255) > 100 ? '8' : '0';
    };
    return {part(0), part(8), part(16)};
  }
  Image& image(const Object& screen, const char* name) { return *screen.find(name)->get<Image>(); }

  UiGame game{WIDTH, HEIGHT, Renderer::Mode::Memory};
  static constexpr const char* RED = "F00";
  static constexpr const char* GREEN = "0F0";
  static constexpr const char* BLUE = "00F";
};

TEST_F(UiDrawing, FollowsTheTree) {
  auto& camera = Object::create("Camera").add<Camera>();
  camera.setBackground({0, 0, 0, 1});
  Object& screen = game.show(R"(
      Red: { rect: { size: [1000, 1000] }, Image: { color: '#ff0000' } },
      Flight: { rect: {}, CanvasGroup: {}, in: { Coin: { scale: 500 } } },
      Green: { rect: { size: [200, 200] }, Image: { color: '#00ff00' } })");
  auto& coin = screen.find("Coin")->add<Sprite>();  // anything that cameras see may stand in a canvas
  coin.setSize({1, 1});
  coin.setColor({0, 0, 1, 1});
  coin.setInCanvas(true);
  EXPECT_EQ(at(0, 0), GREEN);
  EXPECT_EQ(at(200, 0), BLUE);
  EXPECT_EQ(at(400, 0), RED);
  EXPECT_EQ(at(600, 0), "000");

  screen.find("Flight")->get<CanvasGroup>()->setAlpha(0.5f);
  EXPECT_EQ(at(200, 0), "808");
  screen.find("Flight")->setIndex(3);
  EXPECT_EQ(at(0, 0), "088");
  screen.find("Flight")->get<CanvasGroup>()->setAlpha(0);
  EXPECT_EQ(at(200, 0), RED);

  image(screen, "Green").setFillAmount(0.25f);
  image(screen, "Green").setKind(Image::Kind::Filled);
  EXPECT_EQ(at(-60, 0), GREEN);
  EXPECT_EQ(at(-40, 0), RED);
  image(screen, "Green").setFill(Image::Fill::Clockwise);
  EXPECT_EQ(at(50, 50), GREEN);
  EXPECT_EQ(at(50, -50), RED);

  screen.get<Canvas>()->setEnabled(false);
  EXPECT_EQ(at(400, 0), "000");
}

// An object without a rectangle that only groups others.
TEST_F(UiDrawing, ShowsAndHidesAGroup) {
  Object& screen = game.show("Group: { in: { Red: { rect: { size: [1000, 1000] }, Image: { color: '#ff0000' } } } }");
  EXPECT_EQ(at(0, 0), RED);
  const auto coin = Template::read("{ scale: 500, Sprite: { size: [1, 1], color: '#0000ff' } }", "coin");
  Template::instantiate(*coin, {}, {}, screen.find("Group"));
  EXPECT_EQ(at(0, 0), BLUE);
  screen.find("coin")->destroy();
  screen.find("Group")->setActive(false);
  EXPECT_NE(at(0, 0), RED);
  screen.find("Group")->setActive(true);
  EXPECT_EQ(at(0, 0), RED);
}

TEST_F(UiDrawing, KeepsCanvasesInOrderAndMasksShut) {
  game.show("Blue: { rect: { size: [400, 400] }, Image: { color: '#0000ff' } }");
  Object& screen = game.show(R"(
      Window: { rect: { size: [1000, 1000] }, RectMask: {}, CanvasGroup: {}, in: {
        Chest: { rect: { x: 500, size: [600, 600] }, Canvas: {}, Image: { color: '#ff0000' } } } },
      Green: { rect: { size: [1000, 1000] }, Image: { color: '#00ff00' } })");
  Canvas& chest = *screen.find("Chest")->get<Canvas>();
  EXPECT_EQ(at(300, 0), GREEN);
  chest.setOwnOrder(true);
  chest.setOrder(1);
  EXPECT_EQ(at(300, 0), RED);
  EXPECT_EQ(at(600, 0), "000");  // beyond the window
  screen.find("Window")->get<CanvasGroup>()->setAlpha(0);
  EXPECT_EQ(at(300, 0), GREEN);
  screen.get<Canvas>()->setOrder(-1);
  EXPECT_EQ(at(100, 0), BLUE);
  screen.get<Canvas>()->setEnabled(false);
  screen.find("Window")->get<CanvasGroup>()->setAlpha(1);
  EXPECT_EQ(at(300, 0), "000");
}
