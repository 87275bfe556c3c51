#include "tests/proving/ProvingGround.h"

#include "base/Roots.h"
#include "engine/Systems.h"
#include "engine/audio/Audio.h"
#include "engine/core/Scenes.h"
#include "tests/proving/ProvingCrowd.h"

ProvingGround::ProvingGround(engine::Renderer::Mode mode, int figures)
    : app({.content = base::gamePath("content"), .extraContent = base::gamePath("tests/proving/content")}),
      renderer(engine::addSystems(app, {.mode = mode}, {.devices = false})) {
  app.addSystem<engine::Audio>();
  app.start();
  ProvingCrowd::figures = figures;
  engine::Scenes::load("proving");
}

ProvingGround::~ProvingGround() = default;
