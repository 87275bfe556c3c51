#pragma once

#include <gmock/gmock.h>

#include <cstdlib>
#include <filesystem>
#include <optional>
#include <string>
#include <vector>

#include "base/Log.h"
#include "base/Random.h"
#include "base/Roots.h"
#include "engine/core/App.h"
#include "engine/core/Template.h"
#include "engine/particles/Particles.h"
#include "engine/physics/Physics.h"
#include "engine/render/Camera.h"
#include "engine/render/Renderer.h"
#include "engine/skeleton/Skeletons.h"
#include "engine/tween/Tweens.h"
#include "game/framework/TimeController.h"
#include "game/framework/pools/PoolManager.h"

// A street at dusk for single things of the levels, without a game around them. Whatever goes wrong there, down to its
// end, fails the test. With PLAY_PICTURES=1 in the environment it is drawn, for the eye.
class Street {
 public:
  explicit Street(float eyeX = 0, int width = 1280, int height = 720) {
    app_.emplace(engine::App::Options{.content = base::gamePath("content")});
    app_->addSystem<engine::Renderer>(
        engine::Renderer::Options{.mode = isDrawn ? engine::Renderer::Mode::Memory : engine::Renderer::Mode::Nothing,
                                  .width = width,
                                  .height = height,
                                  .onlySaved = true});
    app_->addSystem<engine::Physics>();
    app_->addSystem<engine::Tweens>();
    app_->addSystem<engine::Skeletons>();
    app_->addSystem<engine::Particles>();
    app_->start();
    engine::Object& services = engine::Object::create("services");
    services.add<KTV::TimeController>();
    services.add<KTV::PoolManager>();
    engine::Object& eye = engine::Object::create("eye");
    eye.setPosition({eyeX, 2.52f, 0});
    eye.add<engine::Camera>().setSize(3.6f);
    engine::Template::instantiate(engine::Template::load("level/Dusk"));
  }
  ~Street() {
    app_.reset();
    base::Log::listen(nullptr);
    EXPECT_THAT(errors_, testing::IsEmpty());
  }

  engine::App& app() { return *app_; }
  void pass(int frames, float seconds = 1.0f / 60) {
    for (int i = 0; i < frames; ++i) app_->frame(seconds);
  }
  void savePicture(const std::string& file) const {  // under the build folder's pictures/
    if (!isDrawn) return;
    const std::filesystem::path path = base::buildPath("pictures/") + file;
    std::filesystem::create_directories(path.parent_path());
    engine::Renderer::get()->savePicture(path);
  }
  void expectEmptyPools(const std::string& after) const {
    for (const std::string& name : KTV::PoolManager::PoolNames()) {
      EXPECT_EQ(KTV::PoolManager::GetActivePoolSize(name), 0) << name << " after " << after;
    }
  }

  const bool isDrawn = std::getenv("PLAY_PICTURES");

 private:
  struct Listener {  // before the app begins
    explicit Listener(std::vector<std::string>& errors) {
      base::seedSharedRandom(5);
      base::Log::listen([&errors](base::Log::Level level, const std::string& line) {
        if (level == base::Log::Level::Error) errors.push_back(line);
      });
    }
  };
  std::vector<std::string> errors_;
  Listener listener_{errors_};
  std::optional<engine::App> app_;
};
