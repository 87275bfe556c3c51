#include <gmock/gmock.h>

#include <filesystem>

#include "GCore/core/GCore.h"
#include "base/Log.h"
#include "base/Roots.h"
#include "engine/core/App.h"
#include "engine/core/Assets.h"
#include "engine/core/Template.h"
#include "engine/core/Type.h"
#include "engine/particles/Particles.h"
#include "engine/physics/Body.h"
#include "engine/physics/Collider.h"
#include "engine/physics/Physics.h"
#include "engine/render/Camera.h"
#include "engine/render/Renderer.h"
#include "engine/skeleton/Skeletons.h"
#include "engine/tween/Tweens.h"
#include "game/framework/EventsController.h"
#include "game/framework/PoolManager.h"
#include "game/framework/TimeController.h"
#include "game/levels/InteractablesInfo.h"
#include "game/player/shots/Bullet.h"

using engine::Object;
using engine::Template;
using namespace KTV;

namespace {

// A shot of which only the force counts.
class TestBullet : public Bullet {
 public:
  float MaxRange() const override { return 1; }
  float GetOriginalDamage() const override { return 10; }
  float GetDamage(const Object*) const override { return 10; }
  float EnvironmentForceAmount() const override { return 6; }
};
void describe(engine::Type<TestBullet>&) {}
engine::Registered<TestBullet> registered;

// The props of the levels in the dark, for the eye (the pictures go to the build's folder); shots push or break them,
// and the next attempt finds them whole.
TEST(Props, AreHitAndComeBack) {
  std::vector<std::string> errors;
  base::Log::listen([&](base::Log::Level level, const std::string& line) {
    if (level == base::Log::Level::Error) errors.push_back(line);
  });
  {
    engine::App app{{.content = base::gamePath("content")}};
    auto& renderer = app.addSystem<engine::Renderer>(
        engine::Renderer::Options{.mode = engine::Renderer::Mode::Memory, .width = 1280, .height = 720});
    app.addSystem<engine::Physics>();
    app.addSystem<engine::Tweens>();
    app.addSystem<engine::Skeletons>();
    app.addSystem<engine::Particles>();
    app.start();
    Object& services = Object::create("services");
    services.add<TimeController>();
    services.add<PoolManager>();
    Object& eye = Object::create("eye");
    eye.setPosition({0, 2.52f, 0});
    eye.add<engine::Camera>().setSize(3.6f);
    Template::instantiate(Template::load("level/Dusk"));
    renderer.setAmbient({0.35f, 0.33f, 0.45f, 1});

    const auto put = [](const char* name, engine::Vec3 place) -> Object& {
      return Template::instantiate(Template::load(std::string("props/") + name), place);
    };
    Object &crate = put("Crate", {-3.6f, 0.02f}), &churn = put("Churn", {-2, 0.02f}),
           &lamp = *put("LampPost", {0.2f, 0}).find("Lamp");
    put("Crate", {-3.9f, 0.95f});
    put("SignPost", {4.2f, 0});
    put("PortalLamp", {5.6f, 1.2f});
    Template::instantiate(Template::load("enemies/Walker"), {0.6f, 0});
    Template::instantiate(Template::load("enemies/Walker"), {3.4f, 0});
    const auto pass = [&](int frames) {
      for (int i = 0; i < frames; ++i) app.frame(1.0f / 60);
    };
    const auto picture = [&](const char* name) {
      std::filesystem::create_directories(base::buildPath("pictures"));
      renderer.savePicture(base::buildPath("pictures/") + name + ".png");
    };
    pass(30);
    picture("props");

    auto& bullet = Object::create("bullet").add<TestBullet>();
    const auto& targets = *engine::Assets::only<InteractablesInfo>();
    const auto shoot = [&](Object& prop, engine::Vec2 direction) {
      const engine::Collider& collider = *prop.getInChildren<engine::Collider>();
      IByPlayerShootable* target = targets.GetPlayerShootable(collider);
      ASSERT_TRUE(target) << prop.name();
      target->OnBulletHit(bullet, collider.bounds().centre() + engine::Vec2{0, 0.2f}, direction);
    };
    const float start = churn.worldPosition().x;
    shoot(crate, {1, 0});
    shoot(churn, {1, 0});
    shoot(lamp, {1, 0});
    pass(5);
    picture("props_hit");
    pass(25);
    EXPECT_FALSE(crate.find("Whole")->isActive());
    EXPECT_GT(churn.worldPosition().x, start + 0.2f);
    EXPECT_GT(std::abs(engine::Quat(lamp.worldRotation()).eulerAngles().z), 1);
    picture("props_later");

    EventsController::OnGameInitialization.raise();
    EXPECT_TRUE(crate.find("Whole")->isActive());
    EXPECT_EQ(churn.worldPosition().x, -2);
    EXPECT_EQ(churn.get<engine::Body>()->velocity(), engine::Vec2{});

    // A shot from above lifts it, too.
    shoot(churn, {0, -1});
    EXPECT_GT(churn.get<engine::Body>()->velocity().y, 0);
  }
  base::Log::listen(nullptr);
  EXPECT_THAT(errors, testing::IsEmpty());
}

}  // namespace
