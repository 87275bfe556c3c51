/*
 * Renders sprites, lines and trails into an image and compares single pixels with the colours
 * their small SVG pictures should leave there. Tests write pictures and settings into the game's
 * content first, then create the objects, call draw() and read colours at world positions with
 * at() or at image positions with pixel(); 0 is the empty background. The final test works without
 * drawing: it saves pixels in a PictureCache and checks when they are given back.
 */
#include "RenderFixture.h"
#include "engine/core/Template.h"
#include "engine/render/Line.h"
#include "engine/render/Picture.h"
#include "engine/render/PictureCache.h"
#include "engine/render/PictureForm.h"
#include "engine/render/Trail.h"

using engine::Color;
using engine::Object;
using engine::Picture;
using engine::Sprite;
using engine::Template;
using engine::Vec2;

namespace {

TEST_F(RenderTest, StretchedPicturesKeepTheirBorders) {
  game.write(
      "art/pictures.json5",
      "{ screen: 100, pictures: { plate: { borders: [10, 5, 10, 5], padding: [1, 2, 3, 4], pivot: [0, 20] } } }");
  svg("plate", 40, 20, rect(0, 0, 40, 20, "#ff0000") + rect(10, 5, 20, 10, "#00ff00"));
  Sprite& plate = sprite("plate", {-0.8f, -0.4f, 0});
  plate.setSize({1.6f, 0.8f});
  // The last of the four numbers is the bottom.
  EXPECT_EQ(plate.picture()->padding.bottom, 4);
  draw();
  // Borders keep their own size: 10 units are 0.1 in the world, so the left one runs from -0.8 to
  // -0.7 and the top one from 0.35 to 0.4. Stretched along with the picture, the left border would
  // reach -0.4 and the point at -0.64 would be red.
  for (const auto& [x, y, color] : {std::tuple{-0.72f, 0.0f, 0xff0000u},
                                    {-0.64f, 0, 0x00ff00u},
                                    {0.64f, 0, 0x00ff00u},
                                    {0.72f, 0, 0xff0000u},
                                    {0, 0.37f, 0xff0000u},
                                    {0, 0.3f, 0x00ff00u},
                                    {0, -0.3f, 0x00ff00u},
                                    {0, -0.37f, 0xff0000u},
                                    {0.82f, 0, 0u}}) {
    EXPECT_EQ(at(x, y), color) << x << ", " << y;
  }
  // The borders need 0.1 each but only 0.1 is there in all, so each gets 0.05 and no green is left
  // between them.
  plate.setSize({0.1f, 0.8f});  // narrower than both borders: they share the room
  draw();
  EXPECT_EQ(at(-0.78f, 0), 0xff0000u);
  EXPECT_EQ(at(-0.72f, 0), 0xff0000u);
}

TEST_F(RenderTest, NeighboursOnATextureDontMixWhenDrawnSmall) {
  const std::string names[] = {"a", "b", "c"};
  for (const std::string& name : names) svg(name, 64, 64, rect(0, 0, 64, 64, name == "b" ? "#ffffff" : "#ff0000"));
  // Fetched in this order to bring the white picture in between the two red ones. Colour taken
  // from a neighbour would then tint its edge pixels.
  for (const std::string& name : names) Picture::get(name);
  Sprite& small = sprite("b");
  small.object().setScale(0.125f);  // 8 pixels
  draw();
  // Eight pixels about the middle at 100 are 96 to 103; the ones on either side, 95 and 104, must
  // stay empty.
  for (int i = -4; i < 4; ++i) EXPECT_EQ(pixel(100 + i, 50), 0xffffffu) << i;
  EXPECT_EQ(pixel(95, 50), 0u);
  EXPECT_EQ(pixel(104, 50), 0u);
}

TEST_F(RenderTest, TilesRepeatAndFlippedSpritesMirrorAboutTheirPivot) {
  game.write("art/pictures.json5", "{ screen: 100, pictures: { half: { pivot: [0, 10] } } }");
  svg("half", 20, 20, rect(0, 0, 10, 20, "#ff0000") + rect(10, 0, 10, 20, "#0000ff"));
  Sprite& row = sprite("half");
  row.setSize({0.5f, 0.2f});
  row.setTiled(true);
  draw();
  // A picture is 0.2 wide, so a width of 0.5 holds two and a half: red, blue, red, blue, red, then
  // nothing.
  const uint32_t expected[] = {0xff0000, 0x0000ff, 0xff0000, 0x0000ff, 0xff0000, 0};
  for (int i = 0; i < 6; ++i) EXPECT_EQ(at(static_cast<float>(i) * 0.1f + 0.05f, 0), expected[i]) << i;
  // The pivot is on the left edge, so the mirrored row reaches to the left of the object, and what
  // lay to the right is now empty.
  row.setFlipped(true, false);
  draw();
  EXPECT_EQ(at(-0.05f, 0), 0xff0000u);
  EXPECT_EQ(at(-0.15f, 0), 0x0000ffu);
  EXPECT_EQ(at(0.05f, 0), 0u);
}

TEST_F(RenderTest, PicturesGetFinerWithTheScreen) {
  game.write("art/pictures.json5", "{ scale: 2, screen: 100 }");
  svg("ruler", 32, 32, [] {
    std::string lines;
    for (int x = 0; x < 32; x += 2) lines += rect(x, 0, 1, 32, "#ffffff");
    return lines;
  }());
  sprite("ruler");
  const auto contrast = [&] {  // of lines that are one unit wide
    draw();
    // At 400 pixels high a unit is 4 pixels, and the samples at 2 and 6 past the middle fall on a
    // line and the gap beside it. At 100 high they are neighbouring pixels.
    const int x = picture.width / 2, y = picture.height / 2, unit = picture.height / 100;
    return std::abs(static_cast<int>(pixel(x + unit / 2, y) & 255) -
                    static_cast<int>(pixel(x + unit + unit / 2, y) & 255));
  };
  renderer->resize(800, 400);
  EXPECT_EQ(contrast(), 255);
  renderer->resize(200, 100);
  EXPECT_EQ(contrast(), 255);
  // Going back up must bring back the full sharpness; an enlarged small drawing would blur the
  // lines.
  renderer->resize(800, 400);
  EXPECT_EQ(contrast(), 255);
}

TEST_F(RenderTest, BackdropsThatNobodySawForLongComeBack) {
  std::vector<Sprite*> backdrops;
  for (int i = 0; i < 10; ++i) {
    const std::string name = "backdrop" + std::to_string(i);
    // Only the first is red. The others, created later, cover it in the first draw, so red at the
    // end can come from no other picture.
    svg(name, 1100, 20, rect(0, 0, 1100, 20, i ? "#0000ff" : "#ff0000"));
    backdrops.push_back(&sprite(name));
  }
  draw();
  EXPECT_EQ(at(0, 0), 0x0000ffu);
  for (Sprite* each : backdrops) each->setVisible(false);
  game.frames(130);
  backdrops[0]->setVisible(true);
  draw();
  EXPECT_EQ(at(0, 0), 0xff0000u);
}

TEST_F(RenderTest, AMissingPictureIsNamedOnceAndSomethingStrikingStandsIn) {
  Sprite& lost = sprite("level/lost");
  EXPECT_EQ(Picture::get("level/lost"), lost.picture());
  EXPECT_EQ(Picture::missing(), 1);
  ASSERT_EQ(game.errors.size(), 1u);
  EXPECT_THAT(game.errors[0], testing::HasSubstr("level/lost"));
  draw();
  EXPECT_EQ(at(0.04f, 0.04f), 0xffff00u);
  EXPECT_EQ(at(-0.04f, 0.04f), 0xff00ffu);
  // A change of size must not report the picture a second time.
  renderer->resize(800, 400);
  EXPECT_EQ(game.errors.size(), 1u);
}

TEST_F(RenderTest, ContentShowsPicturesInShort) {
  // Claims objects named button, so that the short form adds no Sprite to them.
  engine::PictureForm::add([](Object& object, Picture*) { return object.name() == "button"; });
  auto tree =
      Template::read("{ picture: 'white', Sprite: { color: '#ff0000' }, in: { button: { picture: 'white' } } }", "t");
  // The short form and the written Sprite share one component instead of making two.
  EXPECT_EQ(tree->all<Sprite>().size(), 1u);
  EXPECT_EQ(tree->get<Sprite>()->picture(), Picture::get("white"));
  EXPECT_EQ(tree->find("button")->get<Sprite>(), nullptr) << "an interface shows it in its own way";
  EXPECT_THROW(Template::read("{ Sprite: { sortingLayer: 'Middle' } }", "t"), engine::ContentError);
}

TEST_F(RenderTest, LinesCarryTheirPictureAndMoveItWithTheMaterial) {
  svg("dash", 40, 10, rect(0, 0, 20, 10, "#ff0000"));
  game.write("materials/beam.json5", "{}");
  auto tree = Template::read(
      "{ Line: { picture: 'dash', tiled: true, material: 'beam', startWidth: 0.2, endWidth: 0.2 } }", "t");
  auto& line = *Template::instantiate(*tree, {-0.5f, 0, 0}).get<engine::Line>();
  // Counted from the object at -0.5, so the line ends at 0.4 and the last sample, at 0.45, is
  // always empty.
  line.setPoint(1, {0.9f, 0, 0});
  draw();
  const auto dashes = [&] {
    std::string result;
    for (int i = 0; i < 10; ++i) result += at(-0.45f + static_cast<float>(i) * 0.1f, 0.05f) ? 'x' : '.';
    return result;
  };
  // The picture repeats every 0.4 and its left half is red, which makes two samples on and two
  // off.
  EXPECT_EQ(dashes(), "xx..xx..x.");
  line.material()->set("_OffsetX", -0.25f);  // a quarter of a picture on
  draw();
  // A quarter of 0.4 is 0.1, so the pattern moves by one sample to the right.
  EXPECT_EQ(dashes(), ".xx..xx...");
  // The line reaches 0.1 to either side of its middle, so 0.12 is outside.
  EXPECT_EQ(at(-0.35f, 0.12f), 0u);
}

TEST_F(RenderTest, TrailsFollowTheirObjectAndFadeWhereItWas) {
  auto tree = Template::read("{ Trail: { time: 0.1, startWidth: 0.2, endWidth: 0.2 } }", "t");
  Object& object = Template::instantiate(*tree, {-0.5f, 0, 0});
  // Lets the trail begin at the old place before the object jumps.
  game.frames(1);
  object.setPosition({0.5f, 0, 0});
  draw();
  EXPECT_GT(at(0.4f, 0) & 255, 230u);
  EXPECT_EQ(at(-0.6f, 0), 0u);
  // The older end has begun to fade but is still well visible; its brightness here is what the
  // later frames are measured against.
  const uint32_t tail = at(-0.4f, 0) & 255;
  EXPECT_GT(tail, 150u);
  game.frames(3);
  draw();
  EXPECT_LT(at(-0.4f, 0) & 255, tail - 50);
  game.frames(6);
  draw();
  EXPECT_EQ(at(0, 0), 0u);
}

TEST(PictureCacheTest, KeepsWhatWasDrawnFromTheSameTextAndScale) {
  TestGame game;
  const engine::PictureCache cache(game.app.dataFolder() + "pixels");
  engine::Pixels pixels(130, 70);
  // Begins with a run of equal values and goes on with changing ones, so both kinds of data make
  // the round trip.
  for (size_t i = 0; i < pixels.count(); ++i) pixels.data[i] = i < 50 ? 7 : static_cast<uint32_t>(i);
  const engine::AtlasBlock block(pixels);
  cache.save("hero/head", "<svg/>", 2, block);
  // Loading may leave out the finest levels. The number of levels and the full width stay the
  // same, and only the levels from skipped on hold pixels to compare.
  for (const int skipped : {0, 1}) {
    const engine::AtlasBlock loaded = cache.load("hero/head", "<svg/>", 2, skipped);
    ASSERT_EQ(loaded.levels.size(), block.levels.size());
    EXPECT_EQ(loaded.width, 130);
    for (size_t i = static_cast<size_t>(skipped); i < block.levels.size(); ++i) {
      EXPECT_TRUE(std::ranges::equal(loaded.levels[i].bytes(), block.levels[i].bytes())) << i;
    }
  }
  // A width of 0 says that nothing fitting was stored. The text and the scale must both match what
  // was saved.
  EXPECT_EQ(cache.load("hero/head", "<svg> </svg>", 2, 0).width, 0) << "drawn anew";
  EXPECT_EQ(cache.load("hero/head", "<svg/>", 1, 0).width, 0) << "in another size";
  // A file cut to 100 bytes has to count as not stored and must not give back part of a picture.
  std::filesystem::resize_file(game.app.dataFolder() + "pixels/hero/head.pixels", 100);
  EXPECT_EQ(cache.load("hero/head", "<svg/>", 2, 0).width, 0) << "cut off";
}

}  // namespace
