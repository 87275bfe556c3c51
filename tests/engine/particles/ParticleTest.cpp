#include <gmock/gmock.h>

#include "base/Random.h"
#include "engine/core/Template.h"
#include "engine/core/Type.h"
#include "engine/particles/ParticleSystem.h"
#include "engine/particles/Particles.h"
#include "tests/engine/core/TestGame.h"

using namespace engine;
using testing::HasSubstr;

namespace {

class ParticleTest : public testing::Test {
 protected:
  ParticleTest() {
    game.app.addSystem<Particles>();
    base::seedSharedRandom(7);
  }
  // Without pictures, its bounds are exactly where its particles are.
  ParticleSystem& make(const std::string& settings, Object* parent = nullptr) {
    const auto tree = Template::read("{ ParticleSystem: {" + settings + "} }", "test");
    return *Template::instantiate(*tree, {}, {}, parent).get<ParticleSystem>();
  }
  void pass(float seconds, float frame = 0.1f) {
    for (int i = 0; i < std::lround(seconds / frame); ++i) game.app.frame(frame);
  }
  TestGame game;
};

TEST_F(ParticleTest, ABurstLivesAndEnds) {
  ParticleSystem& burst = make("bursts: [[0, [3, 5]], [0.35, 10]], duration: 0.5, lifetime: [0.2, 0.4]");
  EXPECT_FLOAT_EQ(burst.longestLife(), 0.4f);
  pass(0.2f);
  EXPECT_FALSE(burst.isPlaying());
  burst.play();
  EXPECT_TRUE(burst.isPlaying());
  pass(0.1f);
  EXPECT_THAT(burst.count(), testing::AllOf(testing::Ge(3), testing::Le(5)));
  pass(0.3f);
  EXPECT_GE(burst.count(), 10);
  pass(0.5f);
  EXPECT_EQ(burst.count(), 0);
  EXPECT_FALSE(burst.isPlaying());
  burst.settings().bursts[0] = {0, 20, 20};  // as a spawner scales it
  burst.play();
  pass(0.1f);
  EXPECT_EQ(burst.count(), 20);
  burst.object().setActive(false);
  EXPECT_EQ(burst.count(), 0) << "what goes back to its pool leaves nothing";
}

TEST_F(ParticleTest, ARateIsTheSameAtAnyRateOfFrames) {
  for (const float frame : {0.3f, 0.1f, 0.01f}) {
    ParticleSystem& stream = make("rate: 20, loops: true, duration: 0.7, lifetime: 10, speed: 2");
    stream.play();
    pass(3, frame);
    EXPECT_NEAR(stream.count(), 60, 1) << frame;
    const Rect where = stream.bounds();
    EXPECT_NEAR(where.max().x, 6, 0.15f) << "the oldest";
    EXPECT_NEAR(where.x, 0, 0.15f) << "the youngest";
    stream.object().destroy();
  }
}

TEST_F(ParticleTest, StopsRunsAheadAndClears) {
  ParticleSystem& smoke = make("rate: 10, loops: true, lifetime: 1");
  ParticleSystem& spark = make("bursts: [[0, 4]], lifetime: 3", &smoke.object());
  smoke.simulate(1);
  EXPECT_NEAR(smoke.count(), 10, 1);
  EXPECT_EQ(spark.count(), 4);
  pass(5);
  EXPECT_NEAR(smoke.count(), 10, 1) << "stands still until it plays";
  smoke.play(false);
  pass(0.5f);
  EXPECT_NEAR(smoke.count(), 10, 1);
  EXPECT_EQ(spark.count(), 4);
  smoke.stop();
  EXPECT_FALSE(smoke.isEmitting());
  pass(0.5f);
  EXPECT_NEAR(smoke.count(), 5, 1);
  pass(0.6f);
  EXPECT_FALSE(smoke.isPlaying(false));
  EXPECT_TRUE(smoke.isPlaying()) << "the sparks still fly";
  smoke.clear();
  EXPECT_FALSE(smoke.isPlaying());
  spark.object().setActive(false);
  smoke.play();
  smoke.clear(false);
  EXPECT_FALSE(smoke.isPlaying()) << "who waits for the end must not wait for what can't start";
}

TEST_F(ParticleTest, FliesInTheWorldOrWithItsObject) {
  struct Case {
    const char* settings;
    Vec2 position;  // after a second, in which its object goes 5 to the right; it is turned up and twice as large
  };
  const Case cases[] = {
      {"speed: 1", {0, 2}},
      {"speed: 1, inWorld: false", {5, 2}},
      {"gravity: 1", {0, -0.55f}},
      {"gravity: 1, inWorld: false", {5, -0.55f}},
      {"hasVelocity: true, velocity: [3, 0]", {0, 6}},
      {"hasVelocity: true, velocity: [3, 0], velocityInWorld: true", {3, 0}},
      {"hasVelocity: true, velocity: [3, 0], velocityInWorld: true, inWorld: false", {8, 0}},
      {"velocity: [3, 0]", {0, 0}},
  };
  for (const Case& each : cases) {
    ParticleSystem& system = make(std::string("lifetime: 5, ") + each.settings);
    system.object().setAngle(90);
    system.object().setScale(2);
    system.emit(1);
    for (int i = 1; i <= 10; ++i) {
      system.object().setPosition({0.5f * static_cast<float>(i), 0, 0});
      pass(0.1f);
    }
    EXPECT_NEAR(distance(system.bounds().min(), each.position), 0, 1e-4) << each.settings;
  }
}

TEST_F(ParticleTest, EmitsOnRequestWhereItIsTold) {
  ParticleSystem& shells = make("lifetime: 5, speed: 9, shape: { kind: 'Circle', radius: 1, arc: 180 }");
  shells.emit(200, {.position = Vec2{10, 10}, .velocity = Vec2{1, 0}});
  EXPECT_EQ(shells.count(), 200);
  const Rect upperHalf = shells.bounds();
  EXPECT_NEAR(upperHalf.x, 9, 0.1f);
  EXPECT_NEAR(upperHalf.y, 10, 0.1f);
  EXPECT_NEAR(upperHalf.max().y, 11, 0.1f);
  pass(1);
  EXPECT_NEAR(shells.bounds().x, upperHalf.x + 1, 1e-3) << "the velocity given, not its own";
}

TEST_F(ParticleTest, OneSeedGivesOneCloud) {
  Rect clouds[2];
  for (Rect& cloud : clouds) {
    base::seedSharedRandom(42);
    ParticleSystem& system = make("rate: 50, speed: [1, 5], lifetime: [1, 3], shape: { kind: 'Circle' }");
    system.play();
    pass(1);
    cloud = system.bounds();
  }
  EXPECT_EQ(clouds[0], clouds[1]);
}

TEST_F(ParticleTest, ColoursAreFixedDrawnOrGoOverTime) {
  const auto read = [](const std::string& text) {
    const std::string file = "test";
    const base::Json json = base::parseJson5("[" + text + "]", file);
    ParticleColor color;
    Linker linker(nullptr);
    ContentValue<ParticleColor>::read(color, Content{json.at(0), file, 1}, linker);
    return color;
  };
  EXPECT_EQ(read("'#ff0000'").at(0.7f, 0.3f), (Color{1, 0, 0, 1}));
  EXPECT_EQ(read("['#000000', '#ffffff']").at(0.7f, 0.25f), (Color{0.25f, 0.25f, 0.25f, 1}));
  const ParticleColor fades = read("[[0, '#ffffff'], [0.5, '#ffffff'], [1, '#ffffff00']]");
  EXPECT_FLOAT_EQ(fades.at(0.2f, 0).a, 1);
  EXPECT_FLOAT_EQ(fades.at(0.75f, 0).a, 0.5f);
  EXPECT_FLOAT_EQ(fades.at(1, 0).a, 0);
  for (const char* broken :
       {"['#000000']", "[[0, '#000000'], '#ffffff']", "[[0.5, '#000000'], [0.2, '#ffffff']]", "3"}) {
    EXPECT_THROW(read(broken), ContentError) << broken;
  }
}

}  // namespace
