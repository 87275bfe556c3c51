/*
 * Checks what a level's scenery does to layers, materials, lights, smoke and the player's bounds,
 * without a level around it. The fixture writes layers, materials and the info assets, then starts
 * the app with a renderer that draws nothing. Each test builds its scenery from a short JSON5
 * text, lets frames of 1/60 s pass and reads the values of the objects. Sceneries and the rest of
 * the game meet in the info assets, which name the current environment and the bounds.
 */
#include <gmock/gmock.h>

#include "engine/core/Assets.h"
#include "engine/core/Layers.h"
#include "engine/core/Template.h"
#include "engine/particles/ParticleSystem.h"
#include "engine/particles/Particles.h"
#include "engine/render/Light.h"
#include "engine/render/Material.h"
#include "engine/render/Renderer.h"
#include "engine/render/Sprite.h"
#include "engine/tween/Tweens.h"
#include "game/framework/EventsController.h"
#include "game/levels/SceneEnvironment.h"
#include "game/levels/scenery/GenericLightDimmer.h"
#include "game/levels/scenery/SwingingOscillator.h"
#include "game/player/PlayerMovementBoundsInfo.h"
#include "tests/engine/core/TestGame.h"

using namespace KTV;
using testing::IsEmpty;

namespace {

// A level's scenery without the level.
class Scenery : public testing::Test {
 protected:
  Scenery() {
    game.write("layers.json5", "['Default', 'Ceiling', 'Unlit']");
    game.write("materials/lamp.json5", "{ _EmissionPower: 0.8 }");
    game.write("materials/lit.json5", "{ _EmissionPower: 0.1 }");
    game.write("materials/unlit.json5", "{ _EmissionPower: 1 }");
    game.write("assets/level.json5", R"({
      in: { Scenery: { SceneEnvironmentInfo: {} }, Bounds: { PlayerMovementBoundsInfo: {} }, Skins: { PlayerSkinControllerInfo: {} } },
    })");
    game.app.addSystem<engine::Renderer>(engine::Renderer::Options{.mode = engine::Renderer::Mode::Nothing});
    game.app.addSystem<engine::Tweens>();
    game.app.addSystem<engine::Particles>();
    game.app.start();
  }
  // Errors in any of these tests fail it here, while the game still exists.
  ~Scenery() override { EXPECT_THAT(game.errors, IsEmpty()); }

  // Keeps the template until the test ends, next to the instance made from it.
  engine::Object& add(const std::string& json5) {
    templates.push_back(engine::Template::read(json5, "test"));
    return engine::Template::instantiate(*templates.back());
  }
  static SceneEnvironment* current() { return engine::Assets::only<SceneEnvironmentInfo>()->SceneEnvironment(); }

  TestGame game;
  std::vector<std::unique_ptr<engine::Object>> templates;
};

}  // namespace

TEST_F(Scenery, FarAndNearestLayersKeepTheirBrightness) {
  // The two material lists are pairs: lamp stays lamp, lit becomes unlit. Sky in layer 0 and Front
  // in layer 5 are moved to Unlit, while Hills in between keeps its layer and its lit material.
  // Front has no material to replace, and its inactive parent must not keep it from being found.
  engine::Object& scenery = add(R"({
    SceneEnvironment: { environmentMaterials: ['lamp', 'lit'], replacementMaterials: ['lamp', 'unlit'] },
    in: {
      Ceiling: {},
      Layer0Sky: { WorldLayer: {}, in: { Container: { in: { Sky: { Sprite: { material: 'lit' } } } } } },
      Layer1Hills: { WorldLayer: {}, in: { Container: { in: { Hills: { Sprite: { material: 'lit' } } } } } },
      Layer5Front: { active: false, WorldLayer: {}, in: { Container: { in: { Front: { Sprite: {} } } } } },
    },
  })");
  EXPECT_EQ(scenery.find("Ceiling")->layer(), engine::Layers::of("Ceiling"));
  const std::tuple<const char*, bool, const char*> LAYERS[] = {
      {"Sky", true, "unlit"}, {"Hills", false, "lit"}, {"Front", true, nullptr}};
  for (const auto& [name, isUnlit, material] : LAYERS) {
    const engine::Object& picture = *scenery.find(name);
    EXPECT_EQ(picture.layer() == engine::Layers::of("Unlit"), isUnlit) << name;
    EXPECT_EQ(picture.get<engine::Sprite>()->material(), material ? engine::Material::get(material) : nullptr) << name;
  }
}

TEST_F(Scenery, TheNewOneStaysWhenTheOldOneGoes) {
  engine::Object& old = add("{ SceneEnvironment: { hasCeiling: false } }");
  SceneEnvironment* next = add("{ SceneEnvironment: { hasCeiling: false } }").get<SceneEnvironment>();
  // The old one goes after its successor has taken over, and must not clear the successor's entry
  // on its way out.
  old.destroy();
  game.frames(1);
  EXPECT_EQ(current(), next);
  next->object().destroy();
  game.frames(1);
  EXPECT_EQ(current(), nullptr);
}

// A second time they go on from where they are, without a flash; the lamps of the next level burn again.
TEST_F(Scenery, LightsGoDown) {
  engine::Object& scenery = add(R"({
    SceneEnvironment: { hasCeiling: false, ambientLightColor: '#ffffff' },
    GenericLightDimmer: { dimAmbientLightColor: '#000000', dimMaterial: 'lamp', dimLights: ['#Lamp'], dimSprites: ['#Glow'] },
    in: { Lamp: { Light: { range: 4 } }, Glow: { scale: 2, Sprite: {} } },
  })");
  const engine::Material& lamp = *engine::Material::get("lamp");
  current()->DimLights();
  // Half a second, which is half of the dimming: ambient light from 1 to 0 stands at 0.5, the
  // lamp's power from 0.8 to 0.2 at 0.5, the range of 4 at 2 and the scale of 2 at 1.
  game.frames(30);
  EXPECT_NEAR(engine::Renderer::get()->ambient().r, 0.5f, 0.03f);
  EXPECT_NEAR(lamp.number("_EmissionPower"), 0.5f, 0.03f);
  EXPECT_NEAR(scenery.find("Lamp")->get<engine::Light>()->range(), 2, 0.1f);
  EXPECT_NEAR(scenery.find("Glow")->scale().x, 1, 0.05f);
  game.frames(40);
  EXPECT_FLOAT_EQ(lamp.number("_EmissionPower"), 0.2f);
  current()->DimLights();
  // Two frames are enough to notice a restart: the power would be back near 0.8.
  game.frames(2);
  EXPECT_FLOAT_EQ(lamp.number("_EmissionPower"), 0.2f);
  EXPECT_EQ(engine::Renderer::get()->ambient().r, 0);
  scenery.destroy();
  game.frames(1);
  // The material is shared and outlives the scenery, so its old power must return when the scenery
  // goes.
  EXPECT_FLOAT_EQ(lamp.number("_EmissionPower"), 0.8f);
}

TEST_F(Scenery, ItsEndsBoundThePlayerAndStopSmokingAfterAVictory) {
  engine::Object& scenery = add(R"({
    SceneEnvironment: { hasCeiling: false },
    in: {
      Left: { at: [-20, 0], EnvironmentEndLimit: {}, in: { Smoke: { ParticleSystem: { rate: 10, loops: true, playsOnEnable: true } } } },
      Right: { at: [60, 0], EnvironmentEndLimit: { isRightLimit: true } },
    },
  })");
  const PlayerMovementBoundsInfo& bounds = *engine::Assets::only<PlayerMovementBoundsInfo>();
  // Each end enters its own x position in the bounds; isRightLimit picks the side, and without it
  // the end is the left one.
  EXPECT_EQ(bounds.LeftOuterLimitPositionX(), -20);
  EXPECT_EQ(bounds.RightOuterLimitPositionX(), 60);
  const engine::ParticleSystem& smoke = *scenery.find("Smoke")->get<engine::ParticleSystem>();
  game.frames(30);
  EXPECT_TRUE(smoke.isEmitting());
  EventsController::OnGameOverWon.raise(false);
  // No frame passes in between: the smoke must stop emitting while the event is being raised.
  EXPECT_FALSE(smoke.isEmitting());
}

TEST_F(Scenery, LampsFlickerAndSignsSwing) {
  // Equal minimum and maximum values take the chance out of the flicker: it starts after 0.1 s and
  // lasts 0.5 s.
  engine::Object& street = add(R"({ in: {
    Lamp: { Light: { intensity: 2 }, EnvironmentLight: {
      minFlickerTime: 0.1, maxFlickerTime: 0.1, minFlickerDuration: 0.5, maxFlickerDuration: 0.5, flickerCurve: 0.25, lightSources: ['#Lamp'] } },
    Sign: { angle: 10, SwingingOscillator: { angle: 40, duration: 0.5 } },
  } })");
  const engine::Light& lamp = *street.find("Lamp")->get<engine::Light>();
  engine::Object& sign = *street.find("Sign");
  EXPECT_EQ(lamp.intensity(), 2);
  // A third of a second falls within the flicker, from 0.1 s to 0.6 s, where the curve gives 0.25
  // of the intensity of 2, that is 0.5.
  game.frames(20);
  EXPECT_FLOAT_EQ(lamp.intensity(), 0.5f);

  float least = 360, most = -360;
  // 65 frames are a little over 1 s, enough for one swing there and back at 0.5 s each.
  for (int i = 0; i < 65; ++i) {
    game.frames(1);
    // Brings the angle into the range from -180 to 180, so that 350 counts as -10.
    const float angle = std::remainder(sign.angle(), 360.0f);
    least = std::min(least, angle);
    most = std::max(most, angle);
  }
  // The 40 degrees are the whole arc around the starting angle of 10, so 20 to each side: from -10
  // to 30.
  EXPECT_NEAR(least, -10, 1);
  EXPECT_NEAR(most, 30, 1);
  sign.get<SwingingOscillator>()->CancelSwinging();
  game.frames(40);
  // Once cancelled, the sign comes to rest at 0, not at the 10 degrees it began with.
  EXPECT_NEAR(std::remainder(sign.angle(), 360.0f), 0, 0.01f);
}
