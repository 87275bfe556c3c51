// Where things stand: the short form, parents that change, portrait screens, moves from one canvas to another.

#include <gmock/gmock.h>
#include <gtest/gtest.h>

#include "engine/ui/CanvasGroup.h"
#include "tests/engine/ui/UiGame.h"

using namespace engine;
using testing::ElementsAre;
using testing::HasSubstr;

namespace {

// Its place on the canvas, from the lower left corner.
std::vector<int> placeOf(const Object& object) {
  const UiRect& rect = *UiRect::find(object);
  const Rect world = rect.worldRect(), screen = Ui::camera()->view();
  return {static_cast<int>(std::lround(world.x - screen.x)), static_cast<int>(std::lround(world.y - screen.y)),
          static_cast<int>(std::lround(world.width)), static_cast<int>(std::lround(world.height))};
}

}  // namespace

TEST(UiRects, StandWhereContentSays) {
  UiGame game;  // 3840 x 2160 units
  const struct {
    const char* content;
    std::vector<int> place;
  } cases[] = {
      {"rect: { size: [400, 200] }", {1720, 980, 400, 200}},
      {"rect: { left: 48, top: -48, size: [400, 200] }", {48, 1912, 400, 200}},
      {"rect: { right: -48, bottom: 90, width: 400, height: 200 }", {3392, 90, 400, 200}},
      {"rect: { bottom: 90, x: 300, size: [400, 200] }", {2020, 90, 400, 200}},
      {"rect: { left: 24, right: -24, height: 168, y: 100 }", {24, 1096, 3792, 168}},
      {"rect: { left: 100 }", {100, 0, 3740, 2160}},
      {"rect: {}", {0, 0, 3840, 2160}},
      {"rect: { left: 0, pivot: [0, 0], size: [400, 200] }", {0, 980, 400, 200}},
      {"rect: { top: 0 }, picture: 'ui/icons/gold'", {1856, 2032, 128, 128}},  // the picture's own size
      {"rect: { top: -10 }, picture: 'ui/panel'", {0, 0, 3840, 2150}},         // one that stretches
      {"use: 'ui/GreenButton', rect: { left: 0, bottom: 0 }", {0, 0, 480, 168}},
      {"use: 'ui/GreenButton', rect: { left: 0, bottom: 0, height: 228 }", {0, 0, 480, 228}},
      {"use: 'ui/Heading', rect: { top: -100 }", {0, 1964, 3840, 96}},
      {"use: 'ui/Heading', rect: { left: 50, width: 500 }", {50, 2064, 500, 96}},
  };
  for (const auto& each : cases) {
    Object& screen = game.show("It: {" + std::string(each.content) + "}");
    EXPECT_EQ(placeOf(*screen.find("It")), each.place) << each.content;
  }
  for (const auto& [content, error] : {std::pair{"{ rect: { lfet: 3 } }", "did you mean 'left'?"},
                                       {"{ rect: { left: 3, x: 3 } }", "x and an edge"},
                                       {"{ rect: { left: 0, right: 0, width: 3 } }", "how large it is already"}}) {
    try {
      Template::read(content, "bad");
      ADD_FAILURE() << content;
    } catch (const ContentError& problem) {
      EXPECT_THAT(problem.what(), HasSubstr(error));
    }
  }
}

TEST(UiRects, FollowTheirParents) {
  UiGame game;
  Object& screen = game.show(R"(Box: { rect: { size: [1000, 500] }, in: {
      Corner: { rect: { right: -10, top: -10, size: [100, 50] } },
      Plain: { in: { Wide: { rect: { left: 10, right: -10, height: 20 } } } } } })");
  UiRect& box = *screen.find("Box")->get<UiRect>();
  UiRect& corner = *screen.find("Corner")->get<UiRect>();
  UiRect& wide = *screen.find("Wide")->get<UiRect>();
  const Vec2 before = corner.anchoredPosition();
  box.setSize(Vec2{2000, 800});
  EXPECT_EQ(corner.anchoredPosition(), before);
  EXPECT_THAT(placeOf(corner.object()), ElementsAre(1920 + 1000 - 110, 1080 + 400 - 60, 100, 50));
  EXPECT_EQ(wide.width(), 1980);  // through an object without a rectangle

  // The object's position and the anchored one are the same thing.
  corner.object().setPosition({0, 0, 3});
  EXPECT_EQ(corner.anchoredPosition(), (Vec2{-1000, -400}));
  corner.setAnchoredPosition({-500, 0});
  EXPECT_EQ(corner.object().position(), (Vec3{500, 400, 3}));

  corner.setPivot({0, 0});
  corner.setAnchors({0, 0});
  corner.setAnchoredPosition({});
  EXPECT_THAT(placeOf(corner.object()), ElementsAre(920, 680, 100, 50));
}

TEST(UiRects, HaveOtherValuesOnPortraitScreens) {
  UiGame game;
  Object& screen =
      game.show("It: { rect: { left: 48, size: [400, 200], portrait: { x: 0, bottom: 24, width: 800 } } }");
  const Object& it = *screen.find("It");
  UiRect& rect = *UiRect::find(it);
  EXPECT_THAT(placeOf(it), ElementsAre(48, 980, 400, 200));
  rect.setAnchoredPosition(rect.anchoredPosition() + Vec2{2, 0});  // stays with the landscape values
  game.renderer->resize(1080, 1920);
  game.frames();
  EXPECT_THAT(placeOf(it), ElementsAre(680, 24, 800, 200));
  game.renderer->resize(1920, 1080);
  game.frames();
  EXPECT_THAT(placeOf(it), ElementsAre(50, 980, 400, 200));
}

TEST(UiRects, KeepClearOfNotches) {
  UiGame game;
  const Object& screen = game.show(R"(Shade: { rect: {} }, Group: { rect: {}, in: {
        Corner: { rect: { right: -48, top: -36, size: [144, 156] } },
        Strip: { rect: { left: 0, right: 0, bottom: 0, height: 300 }, in: { Word: { rect: { left: 60, bottom: 40, size: [100, 50] } } } },
        Panel: { rect: { left: 0, top: -300, size: [600, 400] }, in: { Word: { rect: { left: 60, top: -40, size: [100, 50] } } } },
        Middle: { rect: { size: [200, 100] } },
        Line: { rect: { left: 48, right: -48, y: 0, height: 100 } },
        Row: { rect: { left: 0, right: 0, top: 0, height: 200 }, HorizontalLayout: { align: 'Left' }, in: { First: { rect: { size: [100, 100] } } } },
        List: { rect: { left: 0, right: 0, y: 0, height: 300 }, RectMask: {}, in: { Items: { rect: { left: 0, width: 5000, height: 300 } } } },
      } })");
  const auto expectPlaces = [&](float left, float right, float bottom, float top) {
    game.frames(2);
    const auto at = [&](const char* name) { return placeOf(*screen.find(name)); };
    EXPECT_THAT(at("Shade"), ElementsAre(0, 0, 3840, 2160));
    EXPECT_THAT(at("Corner"), ElementsAre(3840 - 48 - 144 - right, 2160 - 36 - 156 - top, 144, 156));
    EXPECT_THAT(at("Strip"), ElementsAre(0, 0, 3840, 300 + bottom));
    EXPECT_THAT(at("Strip/Word"), ElementsAre(60 + left, 40 + bottom, 100, 50));
    EXPECT_THAT(at("Panel"), ElementsAre(0, 2160 - 300 - 400 - top, 600 + left, 400));
    EXPECT_THAT(at("Panel/Word"), ElementsAre(60 + left, 2160 - 300 - 40 - 50 - top, 100, 50));
    EXPECT_THAT(at("Middle"), ElementsAre(1820, 1030, 200, 100));
    EXPECT_THAT(at("Line"), ElementsAre(48 + left, 1030, 3840 - 96 - left - right, 100));
    EXPECT_THAT(at("First"), ElementsAre(left, 2160 - 150 - top, 100, 100));
    EXPECT_THAT(at("Items"), ElementsAre(0, 930, 5000 + left + right, 300));
  };
  expectPlaces(0, 0, 0, 0);
  Ui::setCovered({{100, 50}, {30, 10}});  // pixels; a unit is half of one
  expectPlaces(200, 60, 100, 20);
  screen.find("Panel/Word")->get<UiRect>()->setAnchoredPosition({0, 0});
  screen.find("Panel/Word")->get<UiRect>()->setWidth(300);
  EXPECT_THAT(placeOf(*screen.find("Panel/Word")), ElementsAre(200 - 150, 2160 - 300 - 25 - 20, 300, 50));
  Ui::setCovered({});
  EXPECT_EQ(UiRect::of(*screen.find("Panel")).width(), 600);
}

TEST(UiRects, MoveBetweenCanvasesKeepingTheirPlace) {
  UiGame game;
  Object& first =
      game.show("Row: { rect: { left: 0, width: 1000 }, in: { Coin: { rect: { right: 0, size: [90, 90] } } } }");
  Object& second = game.show("Deep: { rect: { top: 0, size: [500, 500] } }");
  UiRect& coin = *first.find("Coin")->get<UiRect>();
  const auto place = placeOf(coin.object());
  coin.object().setParent(second.find("Deep"), true);
  EXPECT_EQ(placeOf(coin.object()), place);
  EXPECT_EQ(coin.canvas(), second.get<Canvas>());
  coin.object().setParent(first.find("Row"), false);  // where it's anchored instead
  const Vec2 anchored = coin.anchoredPosition();
  coin.object().setParent(second.find("Deep"), false);
  EXPECT_EQ(coin.anchoredPosition(), anchored);
  coin.setAnchoredPosition({});
  EXPECT_THAT(placeOf(coin.object()), ElementsAre(1920 + 250 - 45, 2160 - 250 - 45, 90, 90));
}

TEST(UiCanvases, FillTheirScreenOrCamera) {
  UiGame game;
  const struct {
    int width, height;
    float match;
    Vec2 size;
  } cases[] = {{1920, 1080, Canvas::FIT, {3840, 2160}}, {2560, 1080, Canvas::FIT, {5120, 2160}},
               {1024, 768, Canvas::FIT, {3840, 2880}},  {1024, 768, 1, {2880, 2160}},
               {2560, 1080, 0, {3840, 1620}},           {1080, 2400, Canvas::FIT, {2160, 4800}}};
  Canvas& canvas = *game.show("Top: { rect: { top: 0, size: [10, 10] } }").get<Canvas>();
  for (const auto& each : cases) {
    canvas.setMatch(each.match);
    game.renderer->resize(each.width, each.height);
    game.frames();
    EXPECT_NEAR(canvas.size().x, each.size.x, 1) << each.width;
    EXPECT_NEAR(canvas.size().y, each.size.y, 1) << each.width;
    const Rect top = UiRect::find(*canvas.object().find("Top"))->worldRect();
    EXPECT_NEAR(top.y + top.height, Ui::camera()->view().max().y, 0.1f);  // whatever its units are
  }

  game.renderer->resize(1920, 1080);
  canvas.setMatch(Canvas::FIT);
  auto& camera = Object::create("Map camera").add<Camera>();
  camera.setSize(7.2f);
  canvas.setCamera(&camera);
  camera.object().setPosition({100, 50, -10});
  game.frames();
  const Rect top = UiRect::find(*canvas.object().find("Top"))->worldRect();
  EXPECT_NEAR(top.centre().x, 100, 0.001f);
  EXPECT_NEAR(top.max().y, 57.2f, 0.001f);
  EXPECT_TRUE(canvas.isSeenBy(camera));
  EXPECT_FALSE(canvas.isSeenBy(*Ui::camera()));
}

TEST(UiCanvases, PutAMarkOverAPlaceInTheLevel) {
  UiGame game;
  auto& camera = Object::create("Camera").add<Camera>();
  camera.setSize(5);
  Object& screen = game.show("Mark: { rect: { left: 0, bottom: 0, size: [10, 10] } }");
  const UiRect& area = *screen.get<UiRect>();
  const Vec2 over = Ui::toRect(area, {5, 5}, camera);  // at the upper edge, a little right of the middle
  EXPECT_NEAR(over.x, 1080, 0.1f);
  EXPECT_NEAR(over.y, 1080, 0.1f);
}
