#include <gmock/gmock.h>

#include "engine/core/Assets.h"
#include "engine/core/Template.h"
#include "engine/render/Camera.h"
#include "engine/render/Renderer.h"
#include "engine/ui/Label.h"
#include "engine/ui/Ui.h"
#include "game/framework/camera/CameraController.h"
#include "game/framework/camera/CameraProfile.h"
#include "game/framework/camera/CameraShakeConfig.h"
#include "game/framework/camera/CameraStatistics.h"
#include "game/player/LevelObstacle.h"
#include "tests/engine/core/TestGame.h"

using namespace KTV;
using engine::Vec3;
using testing::ElementsAre;
using testing::FloatNear;

namespace {

// A camera over a country of its own, on a screen twice as wide as high.
class CameraTest : public testing::Test {
 protected:
  CameraTest() {
    game.write("assets/camera.json5", R"({
      CameraStatistics: {},
      in: {
        Plain: { CameraProfile: {} },
        High: { CameraProfile: { followOffset: [2, 1, -10] } },
        Narrow: { CameraProfile: { referenceOrthoSize: 4, referenceAspectRatio: 2 } },
        Shake: { CameraShakeConfig: {} },
        Way: { WPMove: { reactions: ['#Half', '#Repeat', '#Obstacles'] } },
        Half: { WRMove: { followCamera: [0.5, 0] } },
        Repeat: { WRRepeater: {} },
        Obstacles: { WRObstacleActivator: {} },
        Register: { LevelObstacleRegister: {} },
      },
    })");
    game.app.addSystem<engine::Renderer>(
        engine::Renderer::Options{.mode = engine::Renderer::Mode::Nothing, .width = 1280, .height = 640});
    game.app.addSystem<engine::Ui>();
    game.app.start();
    add("{ CameraController: {}, in: { View: { Camera: {}, CameraShaker: {} } } }");
    game.frames(1);
  }
  ~CameraTest() override { EXPECT_THAT(game.errors, ElementsAre()); }

  engine::Object& add(const std::string& json5) {
    templates.push_back(engine::Template::read(json5, "test"));
    return engine::Template::instantiate(*templates.back());
  }
  template <class T>
  T& asset(const std::string& name) {
    return dynamic_cast<T&>(*engine::Assets::find("camera" + name));
  }
  CameraStatistics& camera() { return asset<CameraStatistics>(""); }
  CameraProfile& profile(const std::string& name) { return asset<CameraProfile>("/" + name); }
  Vec3 place() { return camera().CameraTransform()->worldPosition(); }
  void lookAt(float x) { camera().InitializeCamera(profile("Plain"), Vec3{x, 0}); }

  TestGame game;
  std::vector<std::unique_ptr<engine::Object>> templates;
};

TEST_F(CameraTest, ShowsTheSameWidthOnNarrowScreensUpToAHeight) {
  engine::Renderer::get()->resize(1000, 1000);
  game.frames(2);
  EXPECT_FLOAT_EQ(camera().OrthoSize(), 3.6f) << "not before a level";
  const std::pair<int, float> cases[] = {{2000, 7.2f}, {1778, 7.874f}, {1333, 9.6f}};
  camera().InitializeCamera(profile("Plain"), Vec3{});
  add("{ ScreenAspectChangeDetector: {} }");
  for (const auto& [width, height] : cases) {
    engine::Renderer::get()->resize(width, 1000);
    game.frames(2);
    EXPECT_NEAR(camera().OrthoSize(), height, 1e-3) << width;
    EXPECT_NEAR(camera().HalfWidth(), height * static_cast<float>(width) / 1000, 1e-3);
  }
}

TEST_F(CameraTest, FollowsSmoothlyAndKeepsItsHeight) {
  engine::Object& hero = engine::Object::create("hero");
  camera().InitializeCamera(profile("Plain"), &hero);
  hero.setWorldPosition({10, 3});
  std::vector<float> way;
  for (int frame = 1; frame <= 30; ++frame) {
    game.frames(1);
    way.push_back(place().x);
  }
  EXPECT_NEAR(way[0], 0.1221, 1e-4);
  EXPECT_NEAR(way[1], 0.4418, 1e-4);
  EXPECT_NEAR(way[2], 0.8957, 1e-4);
  EXPECT_NEAR(way[29], 9.593, 1e-3);
  EXPECT_EQ(place().y, 0);

  camera().RemoveFollowTransform({4, 9});
  hero.destroy();
  game.frames(120);
  EXPECT_NEAR(place().x, 4, 1e-3);

  // At first it stands beside the point itself, then it goes to its own height.
  camera().InitializeCamera(profile("High"), Vec3{10, 3, 0});
  EXPECT_EQ(place(), Vec3(12, 4, -10));
  game.frames(120);
  EXPECT_NEAR(place().y, 1, 1e-3);
  EXPECT_FLOAT_EQ(place().z, -10);
}

TEST_F(CameraTest, ShakesAndComesToRest) {
  lookAt(5);
  const CameraShaker::ShakeId shake = asset<CameraShakeConfig>("/Shake").Shake();
  const engine::Object& view = camera().Camera()->object();
  float furthest = 0;
  for (int frame = 0; frame < 11; ++frame) {
    game.frames(1);
    furthest = std::max(furthest, view.position().length());
  }
  EXPECT_TRUE(CameraShaker::Instance()->IsShaking(shake));
  EXPECT_GT(furthest, 0.02f);
  EXPECT_LT(furthest, 0.6f);
  game.frames(3);
  EXPECT_FALSE(CameraShaker::Instance()->IsShaking(shake));
  EXPECT_EQ(view.position(), Vec3());
  EXPECT_EQ(place().x, 5);
}

TEST_F(CameraTest, ABackdropCoversTheViewWhateverTheScreen) {
  const engine::Object& backdrop = add("{ SpriteScreenFitter: {} }");
  const engine::Object& scale = add("{ Label: {}, ResolutionScaleDebug: {} }");
  add("{ ScreenAspectChangeDetector: {} }");
  lookAt(0);
  for (const int width : {2000, 1000}) {
    engine::Renderer::get()->resize(width, 1000);
    game.frames(2);
    EXPECT_FLOAT_EQ(backdrop.scale().x * 4, camera().HalfWidth() * 2) << width;
    EXPECT_FLOAT_EQ(backdrop.scale().y * 2, camera().OrthoSize() * 2);
  }
  EXPECT_EQ(scale.get<engine::Label>()->text(), "1");
}

TEST_F(CameraTest, LayersScrollAtTheirPartOfTheWay) {
  engine::Object& layer = add("{ WorldLayer: { reactions: ['@camera/Half'] }, in: { Container: {} } }");
  layer.setPosition({3, 1});
  lookAt(20);
  EXPECT_EQ(layer.position(), Vec3(20, 1));
  EXPECT_EQ(layer.children()[0]->position(), Vec3(-10, 0));
}

// Three pieces that are ten wide, on a screen whose half width is 8.
TEST_F(CameraTest, AStripOfSceneryNeverEnds) {
  engine::Object& layer = add(R"({
    WorldLayer: { reactions: ['@camera/Repeat'] },
    in: { Container: { in: {
      Third: { at: [20, 2], Sprite: { size: [10, 1] } },
      First: { at: [0, 2], in: { Sleeps: { active: false, Sprite: { size: [90, 1] } }, Picture: { Sprite: { size: [10, 1] } } } },
      Second: { at: [10, 2], Sprite: { size: [10, 1] } },
      Hidden: { at: [-50, 2], active: false, Sprite: { size: [10, 1] } },
    } } },
  })");
  const auto& pieces = layer.children()[0]->children();
  const auto places = [&] {
    return std::vector<float>{pieces[1]->worldPosition().x, pieces[2]->worldPosition().x, pieces[0]->worldPosition().x};
  };
  const std::pair<float, std::vector<float>> cases[] = {{12.9f, {0, 10, 20}},
                                                        {13.01f, {30, 10, 20}},
                                                        {23.01f, {30, 40, 20}},
                                                        {33.01f, {30, 40, 50}},
                                                        {43.01f, {60, 40, 50}}};
  camera().InitializeCamera(profile("Narrow"), Vec3{});
  for (const auto& [x, expected] : cases) {
    camera().CameraTransform()->setWorldPosition({x, 0});
    camera().RemoveFollowTransform({x, 0});
    game.frames(1);
    EXPECT_EQ(places(), expected) << x;
  }
  EXPECT_EQ(pieces[1]->position(), Vec3(60, 2));
  EXPECT_EQ(pieces[3]->position().x, -50);

  camera().InitializeCamera(profile("Narrow"), Vec3{});
  EXPECT_EQ(places(), (std::vector<float>{0, 10, 20})) << "the next level begins";
  layer.destroy();
  game.frames(1);
}

TEST_F(CameraTest, ObstaclesStandAgainWhenALevelBegins) {
  engine::Object& layer = add(R"({
    WorldLayer: { reactions: ['@camera/Obstacles'] },
    in: { Container: { in: { Wall: { active: false, LevelObstacle: {} } } } },
  })");
  lookAt(0);
  EXPECT_TRUE(layer.find("Container/Wall")->isActive());
}

}  // namespace
