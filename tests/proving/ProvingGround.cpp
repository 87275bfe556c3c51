#include "tests/proving/ProvingGround.h"

#include "engine/audio/Audio.h"
#include "engine/core/Scenes.h"
#include "engine/input/Input.h"
#include "engine/particles/Particles.h"
#include "engine/physics/Physics.h"
#include "engine/skeleton/Skeletons.h"
#include "engine/tween/Tweens.h"
#include "engine/ui/Ui.h"
#include "tests/proving/ProvingCrowd.h"

ProvingGround::ProvingGround(engine::Renderer::Mode mode, int figures)
    : app({.content = GAME_ROOT "/content", .extraContent = GAME_ROOT "/tests/proving/content"}),
      renderer(app.addSystem<engine::Renderer>(engine::Renderer::Options{.mode = mode})) {
  app.addSystem<engine::Input>(engine::Input::Options{.devices = false});
  app.addSystem<engine::Physics>();
  app.addSystem<engine::Tweens>();
  app.addSystem<engine::Skeletons>();
  app.addSystem<engine::Particles>();
  app.addSystem<engine::Ui>();
  app.addSystem<engine::Audio>();
  app.start();
  ProvingCrowd::figures = figures;
  engine::Scenes::load("proving");
}

ProvingGround::~ProvingGround() = default;
