#include <gmock/gmock.h>

#include "engine/core/Assets.h"
#include "engine/core/Template.h"
#include "engine/particles/ParticleSystem.h"
#include "engine/particles/Particles.h"
#include "engine/render/Light.h"
#include "engine/render/Line.h"
#include "engine/render/Material.h"
#include "engine/render/Sprite.h"
#include "engine/skeleton/Skeleton.h"
#include "engine/tween/Tweens.h"
#include "game/framework/EventsController.h"
#include "game/framework/TimeController.h"
#include "game/framework/effects/ActorLightsController.h"
#include "game/framework/effects/Dissolver.h"
#include "game/framework/effects/ElectricLineRenderer.h"
#include "game/framework/effects/FadingLight.h"
#include "game/framework/effects/LineRendererFlasher.h"
#include "game/framework/effects/SkeletonColorTweener.h"
#include "game/framework/effects/SpriteFlasher.h"
#include "game/framework/pools/PoolManager.h"
#include "game/framework/pools/PoolableBurstParticleSystem.h"
#include "game/framework/pools/PoolableLoopedParticleSystem.h"
#include "game/framework/pools/PoolableSingleCycleParticleSystem.h"
#include "game/framework/pools/PoolableTrailRenderer.h"
#include "tests/engine/core/TestGame.h"

using engine::Object;
using engine::Vec3;
using KTV::PoolManager;
using testing::ElementsAre;

namespace {

class Effects : public testing::Test {
 protected:
  void SetUp() override {
    game.app.addSystem<engine::Tweens>();
    game.app.addSystem<engine::Particles>();
    game.write("materials/dissolve.json5", "{ program: 'dissolve' }");
    Object& services = Object::create("services");
    services.add<KTV::TimeController>();
    services.add<PoolManager>();
  }
  void TearDown() override { EXPECT_THAT(game.errors, ElementsAre()); }
  void pass(float seconds) { game.frames(static_cast<int>(seconds * 100 + 0.5f), 0.01f); }
  // A template that lives as long as the test.
  template <class T>
  T& read(const std::string& text, const std::string& name = "Effect") {
    trees.push_back(engine::Template::read(text, name));
    return *trees.back()->getInChildren<T>();
  }

  TestGame game;
  std::vector<std::unique_ptr<Object>> trees;
};

constexpr const char* TWO_SYSTEMS = R"(
    ParticleSystem: { duration: 0.2, bursts: [[0, [5, 7]]], lifetime: [0.1, 0.5] },
    in: { Smoke: { ParticleSystem: { duration: 0.3, bursts: [[0, 2]], lifetime: [0.2, 1.2] } } })";

TEST_F(Effects, BurstsPlayAFrameLaterAndReturnWithTheirLastParticle) {
  auto& burst = PoolManager::Spawn(
      read<KTV::PoolableBurstParticleSystem>(std::string("{ PoolableBurstParticleSystem: {},") + TWO_SYSTEMS + "}"));
  auto* smoke = burst.object().find("Smoke")->get<engine::ParticleSystem>();
  EXPECT_FALSE(smoke->isPlaying());
  pass(0.01f);
  EXPECT_EQ(smoke->count(), 2);
  pass(1.18f);
  EXPECT_TRUE(burst.object().isActive());
  pass(0.04f);
  EXPECT_FALSE(burst.object().isActive());
}

TEST_F(Effects, BurstsAreScaledFromWhatContentGives) {
  auto& burst = PoolManager::Spawn(
      read<KTV::PoolableBurstParticleSystem>(std::string("{ PoolableBurstParticleSystem: {},") + TWO_SYSTEMS + "}"));
  const engine::ParticleSettings& settings = burst.get<engine::ParticleSystem>()->settings();
  burst.UpdateBurstEmission(0.5f);
  EXPECT_EQ(settings.bursts[0].least, 2);  // of 5
  burst.UpdateBurstEmission(2);
  EXPECT_EQ(settings.bursts[0].least, 10);
  EXPECT_EQ(settings.bursts[0].most, 14);
}

TEST_F(Effects, OneRoundFollowsWhatMovesUntilItIsOver) {
  Object& car = Object::create("car");
  car.setPosition({2, 0});
  auto& dust = PoolManager::Spawn(read<KTV::PoolableSingleCycleParticleSystem>(
                                      std::string("{ PoolableSingleCycleParticleSystem: {},") + TWO_SYSTEMS + "}"),
                                  Vec3{1, 1});
  dust.FollowTransform(car);
  dust.ClearFollowTransform(dust.object());  // not what it follows
  car.setPosition({5, 0});
  car.setAngle(90);
  pass(0.01f);
  EXPECT_EQ(dust.object().worldPosition(), Vec3(4, 1));
  EXPECT_NEAR(dust.object().angle(), 90, 0.01f);
  pass(1.47f);
  EXPECT_TRUE(dust.object().isActive());
  pass(0.04f);  // 0.3 + 1.2
  EXPECT_FALSE(dust.object().isActive());
}

TEST_F(Effects, LoopsGoOnUntilTheyAreStopped) {
  const auto& fire = read<KTV::PoolableLoopedParticleSystem>(
      "{ PoolableLoopedParticleSystem: {}, ParticleSystem: { loops: true, rate: 50, lifetime: 0.4 } }");
  const auto isPlaying = [](KTV::PoolableLoopedParticleSystem& effect) {
    return effect.get<engine::ParticleSystem>()->isPlaying();
  };
  auto& first = PoolManager::Spawn(fire);
  first.object().setScale({1, -1, 1});
  EXPECT_EQ(first.StopAndDespawn(true), 0);
  EXPECT_EQ(first.object().scale(), Vec3(1, 1, 1));
  EXPECT_EQ(&PoolManager::Spawn(fire), &first);
  first.StopAndDespawn(false);
  pass(0.1f);
  EXPECT_TRUE(first.object().isActive());
  EXPECT_FALSE(isPlaying(first));  // stopped before it played

  auto& second = PoolManager::Spawn(fire);
  pass(3);
  EXPECT_TRUE(isPlaying(second));
  second.StopAndDespawnDelayed(0.5f, false);
  pass(0.3f);
  EXPECT_FLOAT_EQ(second.StopAndDespawn(false), 0.4f);
  pass(0.35f);  // the later stop changes nothing
  EXPECT_TRUE(second.object().isActive());
  pass(0.1f);
  EXPECT_FALSE(second.object().isActive());
  second.StopAndDespawnDelayed(0.1f, true);  // too late to matter
  auto& third = PoolManager::Spawn(fire);
  pass(1);
  EXPECT_TRUE(isPlaying(third));
}

TEST_F(Effects, TrailsStayBehindToFade) {
  Object& grenade = Object::create("grenade");
  auto& trail =
      PoolManager::Spawn(read<KTV::PoolableTrailRenderer>("{ Trail: { time: 0.3 }, PoolableTrailRenderer: {} }"));
  trail.StartTrail(grenade);
  grenade.setPosition({3, 2});
  trail.StopAndDespawn();
  grenade.destroy();
  pass(0.25f);
  EXPECT_TRUE(trail.object().isActive());
  EXPECT_EQ(trail.object().worldPosition(), Vec3(3, 2));
  pass(0.1f);
  EXPECT_FALSE(trail.object().isActive());
}

TEST_F(Effects, FlashesShrinkAndAreReadyForTheNext) {
  const auto& original = read<KTV::FadingLight>("{ Light: { range: 4 }, FadingLight: {} }");
  auto& flash = PoolManager::Spawn(original);
  const engine::Light& light = *flash.get<engine::Light>();
  flash.Fade(0.5f, true);
  pass(0.25f);
  EXPECT_NEAR(light.range(), 2, 0.2f);
  flash.Fade(1, false);  // a new shot; the end of the old one must not show
  pass(0.5f);
  EXPECT_NEAR(light.range(), 2, 0.2f);
  pass(0.6f);
  EXPECT_EQ(light.range(), 4);
  flash.Fade(0, false);
  EXPECT_EQ(light.range(), 0);
  EXPECT_TRUE(flash.object().isActive());
  KTV::EventsController::TriggerOnCherenDespawn();
  EXPECT_FALSE(flash.object().isActive());
  EXPECT_EQ(KTV::EventsController::OnCherenDespawn.size(), 0u);
}

TEST_F(Effects, LightsOfAFigureGlideToItsNewSide) {
  auto& truck = PoolManager::Spawn(read<KTV::ActorLightsController>(
      "{ ActorLightsController: {}, in: { Lamp: { at: [0.8, 1], Light: { intensity: 1.5 } } } }"));
  Object& lamp = *truck.object().find("Lamp");
  truck.RepositionLightsAccordingToFlip();
  EXPECT_EQ(lamp.position(), Vec3(-0.8f, 1));
  pass(0.12f);
  EXPECT_EQ(lamp.position(), Vec3(0.8f, 1));

  truck.ActivateLights(false, 1);
  pass(0.5f);
  truck.ActivateInEnemyLights(false);
  pass(0.2f);
  EXPECT_NEAR(lamp.get<engine::Light>()->intensity(), 0.75f, 0.03f);
  EXPECT_FALSE(lamp.get<engine::Light>()->isActive());
  truck.Reset();
  truck.RepositionLightsAccordingToFlip();  // dark: at once
  EXPECT_EQ(lamp.position(), Vec3(0.8f, 1));
}

// A first hit, seconds later a second one, and a moment later the share of each damage's colour that shows.
TEST_F(Effects, FiguresAreTintedByWhatHitThem) {
  using enum KTV::DamageType;
  game.write("assets/tint.json5",
             "{ SkeletonColorTweener: { physicalDamageColor: '#ff0000', physicalDamageCurve: [[0, 0], [1, 1]],"
             " fireDamageColor: '#000000', fireDamageCurve: [[0, 0], [1, 1]] } }");
  engine::Assets::loadAll();
  auto* tweener = engine::Assets::only<KTV::SkeletonColorTweener>();
  ASSERT_TRUE(tweener);
  struct Case {
    KTV::DamageType first;
    float pause;
    KTV::DamageType second;
    engine::Color expected;
  };
  const Case cases[] = {
      {Physical, 0, Electric, {1, 0.9f, 0.9f, 1}},       // in the same frame: ignored
      {Physical, 1.2f, Physical, {1, 0.9f, 0.9f, 1}},    // anew
      {Fire, 1, Fire, {0.74f, 0.74f, 0.74f, 1}},         // still getting darker
      {Fire, 3.5f, Fire, {0.64f, 0.64f, 0.64f, 1}},      // from 1.5 s on
      {Physical, 2.6f, Fire, {0.46f, 0.46f, 0.46f, 1}},  // from 2.4 s on
      {Physical, 1.5f, VehicleRam, {1, 0.5f, 0.5f, 1}},  // stays where it is
  };
  for (const Case& each : cases) {
    auto& figure = Object::create("figure").add<engine::Skeleton>();
    tweener->TweenSkeletonColor(figure, each.first, {});
    pass(each.pause);
    tweener->TweenSkeletonColor(figure, each.second, {});
    pass(0.3f);
    const engine::Color color = figure.color();
    EXPECT_NEAR(color.r, each.expected.r, 0.01f) << &each - cases;
    EXPECT_NEAR(color.g, each.expected.g, 0.01f) << &each - cases;
    figure.object().destroy();
    pass(0.01f);
  }
  engine::Assets::unloadAll();
}

// However fast the hits come: more than three blinks a second hurt some eyes.
TEST_F(Effects, WhoIsHitBlinksThreeTimesASecondAtTheMost) {
  game.write("assets/tint.json5",
             "{ SkeletonColorTweener: { hitFlashColor: '#ffffff', physicalDamageCurve: [[0, 1], [1, 0]],"
             " fireDamageCurve: [[0, 0], [1, 1]] } }");
  engine::Assets::loadAll();
  auto& figure = Object::create("figure").add<engine::Skeleton>();
  int blinks = 0;
  bool wasBright = false;
  for (int i = 0; i < 50; ++i) {
    engine::Assets::only<KTV::SkeletonColorTweener>()->Flash(figure);
    const bool isBright = figure.flash().a > 0;
    blinks += isBright && !wasBright;
    wasBright = isBright;
    pass(0.02f);
  }
  EXPECT_EQ(blinks, 3);
  pass(0.1f);
  EXPECT_EQ(figure.flash().a, 0);
  figure.object().destroy();
  engine::Assets::unloadAll();
}

TEST_F(Effects, TheLastHitFlashesLonger) {
  auto& tree = read<KTV::SpriteFlasher>("{ in: { Flash: { Sprite: { size: [4, 2] }, SpriteFlasher: {} } } }");
  auto& flasher = *engine::Template::instantiate(tree.object().root()).getInChildren<KTV::SpriteFlasher>();
  const auto& sprite = *flasher.get<engine::Sprite>();
  EXPECT_FALSE(sprite.isActive());
  std::vector<float> alphas;
  for (int hit = 0; hit < 4; ++hit) {
    flasher.Flash();
    alphas.push_back(sprite.alpha());
    pass(0.2f);
  }
  EXPECT_THAT(alphas, ElementsAre(1, testing::FloatNear(0.75f, 0.03f), 1, testing::FloatNear(0.75f, 0.03f)));
  flasher.ExtendedFlash();
  pass(1.05f);  // 0.1 and half of 1.9
  flasher.Flash();
  EXPECT_NEAR(sprite.alpha(), 0.5f, 0.03f);
  pass(1);
  EXPECT_FALSE(sprite.isActive());
}

TEST_F(Effects, TheDeadDissolveAlongALine) {
  auto& tree = read<KTV::Dissolver>(R"({
    Skeleton: { rig: null }, Dissolver: { dissolveMaterial: 'dissolve' }, in: { Spot: { Skeleton: { rig: null } } } })");
  auto& dissolver = PoolManager::Spawn(tree);
  auto& skeleton = *dissolver.get<engine::Skeleton>();
  const auto& spot = *dissolver.object().children()[0]->get<engine::Skeleton>();
  const auto height = [&] { return skeleton.material()->number("_DissolveHeight"); };
  EXPECT_FLOAT_EQ(dissolver.Dissolve(KTV::DissolveSpeed::Normal, false, 1), 0.45f);
  EXPECT_FLOAT_EQ(height(), 1);
  EXPECT_EQ(spot.material(), skeleton.material()) << "what hangs on them goes with them";
  EXPECT_EQ(dissolver.Dissolve(KTV::DissolveSpeed::Fast, false, 1), 0);
  dissolver.object().setPosition({0, -2});
  pass(0.1f);
  EXPECT_NEAR(height(), -2, 0.01f);  // two ninths of the way from -1 to -5.5
  dissolver.object().setPosition({0, 5});
  pass(0.9f);
  EXPECT_FLOAT_EQ(height(), -5.5f);  // fell with it, and never rose
  dissolver.Initialize();
  EXPECT_EQ(skeleton.material(), nullptr);
  dissolver.object().setPosition({});
  EXPECT_FLOAT_EQ(dissolver.Dissolve(KTV::DissolveSpeed::Fast, true, 1), 0.3f);
  EXPECT_FLOAT_EQ(height(), -1);
  EXPECT_EQ(skeleton.material()->number("_DissolveDirection"), -1);
}

TEST_F(Effects, LightningZigzagsBetweenItsEnds) {
  game.write("templates/Glow.json5",
             "{ PoolableLoopedParticleSystem: {}, ParticleSystem: { loops: true, rate: 9, lifetime: 0.2 } }");
  auto& bolt = PoolManager::Spawn(read<KTV::ElectricLineRenderer>(
      "{ Line: { inWorld: true }, ElectricLineRenderer: { glowParticleSystemPrefab: 'Glow' } }"));
  const std::vector<Vec3>& points = bolt.get<engine::Line>()->points();
  const std::pair<float, size_t> counts[] = {{3, 4}, {7.5f, 10}, {1, 4}, {20, 10}, {4.875f, 6}, {0, 4}};
  for (const auto& [length, count] : counts) {
    const Vec3 start{1, 2}, end{1 + length, 2};
    bolt.UpdateLine(start, end);
    ASSERT_EQ(points.size(), count) << length;
    EXPECT_EQ(points.front(), start);
    EXPECT_EQ(points.back(), end);
    for (size_t i = 0; i < count; ++i) {
      EXPECT_NEAR(points[i].x, 1 + length * static_cast<float>(i) / static_cast<float>(count - 1), 1e-4f);
      EXPECT_NEAR(points[i].y, 2, length > 0 ? 0.25f : 0);
    }
  }
  bolt.StopAndDespawn();
  pass(0.1f);
  EXPECT_FALSE(bolt.object().isActive());
  EXPECT_EQ(PoolManager::GetActivePoolSize("Glow"), 1);
  pass(0.15f);
  EXPECT_EQ(PoolManager::GetActivePoolSize("Glow"), 0);
}

TEST_F(Effects, WarningsPulseFromFullColour) {
  auto& line = PoolManager::Spawn(read<KTV::LineRendererFlasher>(
      "{ Line: { endColor: '#ffffff80' }, LineRendererFlasher: { flashDuration: 1, flashCurve: [[0, 0], [1, 1]] } }"));
  const auto& drawn = *line.get<engine::Line>();
  const auto alphas = [&] { return std::pair(drawn.startColor().a, drawn.endColor().a); };
  const auto near = [](float start, float end) {
    return testing::Pair(testing::FloatNear(start, 0.03f), testing::FloatNear(end, 0.03f));
  };
  pass(0.75f);
  EXPECT_THAT(alphas(), near(0.25f, 0.125f));
  pass(0.75f);
  EXPECT_THAT(alphas(), near(0.5f, 0.25f));
  line.setEnabled(false);
  pass(0.3f);
  line.setEnabled(true);
  pass(0.25f);
  EXPECT_THAT(alphas(), near(0.75f, 0.375f));
}

}  // namespace
