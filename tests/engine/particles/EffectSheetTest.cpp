#include <gtest/gtest.h>

#include "base/Random.h"
#include "base/Roots.h"
#include "engine/core/App.h"
#include "engine/core/Template.h"
#include "engine/core/Type.h"
#include "engine/particles/ParticleSystem.h"
#include "engine/particles/Particles.h"
#include "engine/render/Camera.h"
#include "engine/render/Renderer.h"

using namespace engine;

// How the effects look as time passes: for the eye. The picture goes to the build's folder.
TEST(EffectSheet, EveryEffectShowsAndComesToItsEnd) {
  constexpr float TIMES[] = {0.02f, 0.1f, 0.2f, 0.35f, 0.5f, 0.7f, 1, 1.5f};
  constexpr float CELL = 3.2f;
  App app{{.content = base::gamePath("content")}};
  app.addSystem<Renderer>(Renderer::Options{.mode = Renderer::Mode::Memory});
  app.addSystem<Particles>();
  const std::vector<std::string> effects = app.contentFiles("templates/particles", ".json5");
  ASSERT_FALSE(effects.empty());

  const auto columns = static_cast<float>(std::size(TIMES)), rows = static_cast<float>(effects.size());
  std::vector<ParticleSystem*> systems;
  for (size_t row = 0; row < effects.size(); ++row) {
    for (size_t column = 0; column < std::size(TIMES); ++column) {
      base::seedSharedRandom(5);
      const Vec3 place{(static_cast<float>(column) + 0.5f) * CELL, -(static_cast<float>(row) + 0.6f) * CELL, 0};
      auto* system = Template::instantiate(Template::load("particles/" + effects[row]), place).get<ParticleSystem>();
      system->simulate(TIMES[column]);
      if (column == 2) EXPECT_GT(system->bounds().width, 0) << effects[row];
      systems.push_back(system);
    }
  }
  Object& eye = Object::create("eye");
  eye.setPosition({columns * CELL / 2, -rows * CELL / 2, 0});
  auto& camera = eye.add<Camera>();
  camera.setSize(rows * CELL / 2);
  camera.setBackground(Color::hex(0x7a5470));
  Renderer::get()->resize(static_cast<int>(columns * CELL * 60), static_cast<int>(rows * CELL * 60));
  app.frame(0);
  Renderer::get()->savePicture(base::buildPath("sheet_effects.png"));

  for (ParticleSystem* system : systems) {
    system->play();
    system->stop();
  }
  for (int i = 0; i < 10; ++i) app.frame(0.3f);
  for (const ParticleSystem* system : systems) EXPECT_FALSE(system->isPlaying()) << system->object().name();
}
