#include "tests/proving/ProvingGround.h"

#include "engine/Systems.h"
#include "engine/audio/Audio.h"
#include "engine/core/Scenes.h"
#include "tests/proving/ProvingCrowd.h"

ProvingGround::ProvingGround(engine::Renderer::Mode mode, int figures)
    : app({.content = GAME_ROOT "/content", .extraContent = GAME_ROOT "/tests/proving/content"}),
      renderer(engine::addSystems(app, {.mode = mode}, {.devices = false})) {
  app.addSystem<engine::Audio>();
  app.start();
  ProvingCrowd::figures = figures;
  engine::Scenes::load("proving");
}

ProvingGround::~ProvingGround() = default;
