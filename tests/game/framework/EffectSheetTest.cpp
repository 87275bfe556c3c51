#include <gmock/gmock.h>

#include <filesystem>

#include "base/Log.h"
#include "base/Random.h"
#include "base/Roots.h"
#include "engine/core/App.h"
#include "engine/core/Template.h"
#include "engine/particles/Particles.h"
#include "engine/physics/Physics.h"
#include "engine/render/Camera.h"
#include "engine/render/Line.h"
#include "engine/render/Renderer.h"
#include "engine/skeleton/Skeletons.h"
#include "engine/tween/Tweens.h"
#include "game/framework/Dissolver.h"
#include "game/framework/ElectricLineRenderer.h"
#include "game/framework/FadingLight.h"
#include "game/framework/PoolManager.h"
#include "game/framework/PoolableLoopedParticleSystem.h"
#include "game/framework/PoolableTrailRenderer.h"
#include "game/framework/TimeController.h"

using engine::Object;
using engine::Template;
using engine::Vec3;
using KTV::PoolManager;

// All effects of the levels beside each other, for the eye (the pictures go to the build's folder); and each of them
// finds its way back to its pool.
TEST(EffectsOfTheLevels, ShowAndReturnToTheirPools) {
  std::vector<std::string> errors;
  base::Log::listen([&](base::Log::Level level, const std::string& line) {
    if (level == base::Log::Level::Error) errors.push_back(line);
  });
  base::seedSharedRandom(5);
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
    services.add<KTV::TimeController>();
    services.add<PoolManager>();
    Object& eye = Object::create("eye");
    eye.setPosition({0, 2.52f, 0});
    eye.add<engine::Camera>().setSize(3.6f);
    Template::instantiate(Template::load("level/Dusk"));

    const auto spawn = [](const char* name, Vec3 place) -> Object& {
      return PoolManager::Spawn(Template::load(std::string("effects/") + name), place);
    };
    Object& walker = Template::instantiate(Template::load("enemies/Walker"), {2.4f, 0});
    auto& dissolver = *walker.getInChildren<KTV::Dissolver>();
    std::vector<KTV::PoolableLoopedParticleSystem*> loops;
    for (const auto& [name, x] : {std::pair("Fire", -5.6f), std::pair("Smoke", -4.2f)}) {
      loops.push_back(spawn(name, {x, 0.1f}).get<KTV::PoolableLoopedParticleSystem>());
    }
    auto& bolt = *spawn("Lightning", {}).get<KTV::ElectricLineRenderer>();
    Object& warning = spawn("WarningLine", {});
    warning.get<engine::Line>()->setPoints({{-6, 1.2f}, {-2.6f, 1.2f}});
    auto& trail = *spawn("SmokeTrail", {-6, 3}).get<KTV::PoolableTrailRenderer>();
    Object& grenade = Object::create("grenade");
    grenade.setPosition({-6, 3});
    trail.StartTrail(grenade);

    std::filesystem::create_directories(base::buildPath("pictures"));
    for (int frame = 0; frame < 60; ++frame) {
      const float time = static_cast<float>(frame) / 60;
      grenade.setPosition({-6 + 5 * time, 3 + 4 * time - 5 * time * time});
      bolt.UpdateLine({-2, 4.6f}, {2, 4});
      if (frame == 20) {
        spawn("Explosion", {-1.4f, 0.7f});
        spawn("FlashLight", {-1.4f, 0.7f}).get<KTV::FadingLight>()->Fade(0.6f, true);
        spawn("Blood", {1, 1.6f});
        spawn("Sparks", {4.2f, 2.2f});
        spawn("Dust", {4.4f, 0.1f});
        dissolver.Dissolve(KTV::DissolveSpeed::Normal, false, 1);
      }
      app.frame(1.0f / 60);
      if (frame == 27 || frame == 36 || frame == 48) {
        renderer.savePicture(base::buildPath("pictures/effects_") + std::to_string(frame) + ".png");
      }
    }
    for (auto* loop : loops) loop->StopAndDespawn(false);
    bolt.StopAndDespawn();
    trail.StopAndDespawn();
    PoolManager::Despawn(warning);
    for (int frame = 0; frame < 150; ++frame) app.frame(1.0f / 60);
    for (const std::string& name : PoolManager::PoolNames()) EXPECT_EQ(PoolManager::GetActivePoolSize(name), 0) << name;
  }
  base::Log::listen(nullptr);
  EXPECT_THAT(errors, testing::IsEmpty());
}
