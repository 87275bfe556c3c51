#include "RenderFixture.h"
#include "engine/core/Layers.h"
#include "engine/core/Template.h"
#include "engine/core/Type.h"
#include "engine/render/Light.h"
#include "engine/render/Material.h"
#include "engine/render/Renderer.h"
#include "engine/render/Texture.h"

using engine::Blend;
using engine::Camera;
using engine::Color;
using engine::Material;
using engine::Object;
using engine::Picture;
using engine::Rect;
using engine::Renderer;
using engine::Sprite;
using engine::Vec2;

namespace {

constexpr Color RED{1, 0, 0, 1}, GREEN{0, 1, 0, 1}, BLUE{0, 0, 1, 1};

TEST_F(RenderTest, LayerThenOrderThenDepthThenAgeDecideWhatLiesOnTop) {
  Sprite& older = sprite("white", {}, RED);
  Sprite& newer = sprite("white", {}, GREEN);
  const auto top = [&] {
    draw();
    return at(0, 0);
  };
  EXPECT_EQ(top(), 0x00ff00u);
  newer.object().setPosition({0, 0, 1});
  EXPECT_EQ(top(), 0xff0000u) << "what is farther lies below";
  newer.setOrder(1);
  EXPECT_EQ(top(), 0x00ff00u);
  older.setSortingLayer("Front");
  EXPECT_EQ(top(), 0xff0000u);
  older.object().setActive(false);
  EXPECT_EQ(top(), 0x00ff00u);
  older.object().setActive(true);
  newer.setSortingLayer("Sky");
  older.setSortingLayer("Back");
  EXPECT_EQ(top(), 0xff0000u);
  older.setVisible(false);
  EXPECT_EQ(top(), 0x00ff00u);
}

// A frame like the one before is not drawn again. That must not hide what changed beneath it.
TEST_F(RenderTest, StillPicturesShowWhatTheirTextureGets) {
  engine::Pixels pixels(8, 8);
  const auto paint = [&](uint32_t color) {
    std::fill_n(pixels.data.get(), pixels.count(), color);
    return pixels.bytes();
  };
  engine::Texture texture(8, 8, engine::Texture::Format::Color, engine::Texture::Filter::Linear, paint(0xff0000ff));
  struct Area : engine::Drawable {
    const engine::Texture* texture = nullptr;
    Rect bounds() const override { return {-1, -1, 2, 2}; }
    void draw(engine::DrawList& list) override {
      list.style(nullptr);
      list.part(texture, {}, bounds(), {0, 0, 1, 1}, {});
    }
  };
  Object::create("area").add<Area>().texture = &texture;
  draw();
  EXPECT_EQ(at(0, 0), 0xff0000u);
  texture.update(0, 0, 8, 8, paint(0xff00ff00));
  draw();
  EXPECT_EQ(at(0, 0), 0x00ff00u);
}

TEST_F(RenderTest, SurfacesTakeTintBlendFlashMaterialAndTheScenesLight) {
  game.write("materials/dots.json5", "{ _MixColor: '#ff0000' }");
  game.write("materials/lamp.json5", "{ _EmissionPower: 0.8 }");
  game.write("materials/glow.json5", "{ blend: 'Add' }");
  renderer->setAmbient({0.5f, 0.5f, 0.5f, 1});
  Sprite& ground = sprite("white", {}, {0.4f, 0.4f, 0.4f, 1});
  ground.setSortingLayer("Sky");  // takes no ambient light: 0x666666
  Sprite& top = sprite("white");
  const auto shows = [&](uint32_t color, const char* what) {
    draw();
    EXPECT_THAT(at(0, 0), Looks(color)) << what;
  };
  shows(0x808080, "ambient light");
  top.setColor({1, 0.5f, 0, 1});
  shows(0x804000, "tint");
  top.setColor({1, 1, 1, 0.5f});
  shows(0x737373, "half over the ground");
  top.setColor({});
  top.setFlash({0, 0, 1, 0.5f});
  shows(0x4040bf, "flash");
  top.setFlash({0, 0, 0, 0});

  Material* dots = Material::get("dots");
  top.setMaterial(dots);
  shows(0x808080, "a colour that is not mixed in yet");
  dots->set("_Mix", 0.5f);
  shows(0xbf4040, "mixed in");
  top.overrideProperty("_Mix", 1);
  shows(0xff0000, "the sprite's own value");
  top.dropOverrides();
  shows(0xbf4040, "the material's again");

  top.setMaterial(Material::get("lamp"));
  shows(0xcccccc, "shines by itself");
  top.setMaterial(Material::get("glow"));
  top.setColor({0.2f, 0, 0, 1});
  shows(0x996666, "added, whatever the light");
  top.setMaterial(nullptr);
  top.setColor({});
  top.object().setLayer(engine::Layers::of("Unlit"));
  shows(0xffffff, "an object that needs no light");
}

TEST_F(RenderTest, CamerasShowTheirLayersInTheirPartOfTheWindow) {
  sprite("white", {0, 0, 0}, RED);
  Sprite& hidden = sprite("white", {10, 0, 0}, GREEN);
  hidden.object().setLayer(engine::Layers::of("Unlit"));
  Camera& second = Object::create("second").add<Camera>();
  second.object().setPosition({10, 0, 0});
  second.setSize(0.5f);
  second.setDepth(1);
  second.setViewport({0.5f, 0, 0.5f, 1});
  second.setBackground(BLUE);
  EXPECT_EQ(Camera::main(), camera);
  EXPECT_FLOAT_EQ(camera->aspect(), 2);
  EXPECT_FLOAT_EQ(second.aspect(), 1);

  draw();
  EXPECT_EQ(pixel(99, 50), 0xff0000u);
  EXPECT_EQ(pixel(110, 10), 0x0000ffu);
  EXPECT_EQ(pixel(150, 50), 0x00ff00u);
  EXPECT_EQ(second.worldToScreen({10, 0}), (Vec2{150, 50}));
  EXPECT_EQ(second.screenToWorld({150, 50}), (Vec2{10, 0}));
  EXPECT_EQ(second.worldToView({10.5f, -0.5f}), (Vec2{1, 0}));

  second.setLayers(1u << engine::Layers::of("Default"));
  second.setClears(false);
  draw();
  EXPECT_EQ(pixel(150, 50), 0x000000u);

  renderer->resize(400, 100);
  EXPECT_FLOAT_EQ(camera->aspect(), 4);
  draw();
  EXPECT_EQ(picture.width, 400);
}

// Shows what a drawable may ask of a draw list.
class Marks : public engine::Drawable {
 public:
  std::function<void(engine::DrawList&)> marks;
  Rect bounds() const override { return {-1, -1, 2, 2}; }
  void draw(engine::DrawList& list) override { marks(list); }
};
[[maybe_unused]] void describe(engine::Type<Marks>& type) { type.base<engine::Drawable>(); }

TEST_F(RenderTest, ClipsNestAndEnd) {
  auto& marks = Object::create("marks").add<Marks>();
  const auto fill = [](engine::DrawList& list, Color color) { list.part(nullptr, {}, {-1, -0.5f, 2, 1}, {}, color); };
  marks.marks = [&](engine::DrawList& list) {
    fill(list, {0.2f, 0.2f, 0.2f, 1});
    list.pushClip({-0.5f, -0.5f, 1, 1});
    fill(list, RED);
    list.pushClip({0, 0, 2, 2});
    fill(list, GREEN);
    list.pushClip({-0.9f, 0, 0.1f, 0.1f});
    fill(list, {});
    list.popClip();
    list.popClip();
    list.fade(0.5f);
    list.part(nullptr, {}, {-0.5f, -0.5f, 2, 0.2f}, {}, BLUE);
    list.fade(1);
    list.dim(0.5f);
    list.part(nullptr, {}, {-0.5f, -0.3f, 2, 0.1f}, {}, BLUE);
    list.popClip();
  };
  draw();
  EXPECT_THAT(at(-0.7f, 0.2f), Looks(0x333333));
  EXPECT_EQ(at(-0.2f, 0.2f), 0xff0000u);
  EXPECT_EQ(at(0.2f, 0.2f), 0x00ff00u);
  EXPECT_THAT(at(0.2f, -0.4f), Looks(0x7f0080)) << "the inner clip has ended, the fading began";
  EXPECT_THAT(at(0.2f, -0.25f), Looks(0x00007f)) << "nothing shines through what is only darker";
  EXPECT_THAT(at(0.7f, -0.4f), Looks(0x333333));
}

TEST_F(RenderTest, ADrawableThatFailsIsNamedAndTheOthersAreDrawn) {
  Object::create("broken").add<Marks>().marks = [](engine::DrawList& list) {
    list.pushClip({0.5f, 0.4f, 0.1f, 0.1f});
    throw std::runtime_error("no ink");
  };
  sprite("white", {}, RED);
  draw();
  EXPECT_EQ(at(0, 0), 0xff0000u);
  ASSERT_FALSE(game.errors.empty());
  EXPECT_THAT(game.errors[0], testing::AllOf(testing::HasSubstr("broken"), testing::HasSubstr("no ink")));
}

TEST_F(RenderTest, WhatDissolvesIsGoneBeyondTheLineAndLeavesNothingInTheEnd) {
  game.write("materials/dissolve.json5", "{ program: 'dissolve', _DissolveColor: '#ff0000', _DissolveSpread: 0.3 }");
  Sprite& body = sprite("white", {}, GREEN);
  body.setSize({1, 0.8f});
  const auto material = Material::get("dissolve")->copy();
  body.setMaterial(material.get());
  const auto greenAt = [&](float height, float direction) {
    material->set("_DissolveHeight", height);
    material->set("_DissolveDirection", direction);
    draw();
    std::pair<int, int> below, above;  // pixels left in the lower and upper quarter
    for (int x = -40; x < 40; ++x) {
      below.first += at(static_cast<float>(x) / 100, -0.35f) == 0x00ff00;
      above.first += at(static_cast<float>(x) / 100, 0.35f) == 0x00ff00;
    }
    return std::pair{below.first, above.first};
  };
  EXPECT_EQ(greenAt(0.7f, 1), (std::pair{80, 80}));
  EXPECT_EQ(greenAt(0, 1), (std::pair{80, 0}));
  EXPECT_EQ(greenAt(0, -1), (std::pair{0, 80})) << "upside down";
  EXPECT_EQ(greenAt(-0.71f, 1), (std::pair{0, 0}));
  EXPECT_EQ(at(0, -0.39f), 0u);
}

TEST_F(RenderTest, LightsGlowMoreOverTheBackdropThanOverFigures) {
  svg("level/items/glow", 20, 20, rect(0, 0, 20, 20, "#ffffff"));
  Sprite& wall = sprite("white", {-0.2f, 0, 0}, {0, 0, 0, 1});
  wall.setSortingLayer("Back");
  sprite("white", {0.2f, 0, 0}, {0, 0, 0, 1});
  auto lamp = engine::Template::read("{ Light: { range: 0.5, color: '#ff0000', intensity: 0.8 } }", "lamp");
  auto& light = *engine::Template::instantiate(*lamp).get<engine::Light>();
  draw();
  EXPECT_THAT(at(-0.2f, 0), Looks(0xff0000)) << "once behind the figures, a quarter over all";
  EXPECT_THAT(at(0.2f, 0), Looks(0x330000));
  light.setRange(0.05f);
  draw();
  EXPECT_EQ(at(-0.2f, 0), 0u);
}

TEST_F(RenderTest, InTheDarkLightsShowTheFiguresThatTheyReach) {
  svg("level/items/glow", 20, 20, "");  // only what it does to others
  renderer->setAmbient({0.2f, 0.2f, 0.2f, 1});
  sprite("white", {-0.5f, 0, 0});
  Sprite& wall = sprite("white");
  wall.setSortingLayer("Front");
  Sprite& flame = sprite("white", {0.8f, 0, 0});
  flame.setShining(true);
  auto lamp = engine::Template::read("{ at: [-0.5, 0], Light: { range: 1, color: '#ff8000' } }", "lamp");
  engine::Template::instantiate(*lamp, {-0.5f, 0, 0});
  draw();
  EXPECT_THAT(at(-0.5f, 0), Looks(0xffb033));
  EXPECT_THAT(at(0, 0), Looks(0x333333)) << "no figure";
  EXPECT_THAT(at(0.8f, 0), Looks(0xffffff)) << "fire needs no light";
}

struct RenderNothingTest : RenderTest {
  RenderNothingTest() : RenderTest(Renderer::Mode::Nothing) {}
};
TEST_F(RenderNothingTest, WithoutAContextSizesStillHold) {
  svg("wide", 300, 40, "");
  EXPECT_EQ(Picture::get("wide")->size(), (Vec2{300, 40}));
  EXPECT_FLOAT_EQ(sprite("wide").bounds().width, 3);
  EXPECT_EQ(camera->view(), (Rect{-1, -0.5f, 2, 1}));
  game.frames(1);
  EXPECT_TRUE(game.errors.empty());
}

TEST(RendererDeathTest, WithoutADisplayItSaysWhatToDo) {
  testing::FLAGS_gtest_death_test_style = "threadsafe";  // in a process of its own, whatever ran before
  EXPECT_EXIT(
      {
        for (const char* each : {"DISPLAY", "WAYLAND_DISPLAY", "SDL_VIDEODRIVER"}) unsetenv(each);
        int code = 0;
        try {
          TestGame game;
          game.app.addSystem<Renderer>(Renderer::Options{});
        } catch (const std::exception& error) {
          std::fputs(error.what(), stderr);
          code = 3;
        }
        std::_Exit(code);
      },
      testing::ExitedWithCode(3), "No display.*--offscreen");
}

}  // namespace
