#include "tests/proving/ProvingGround.h"

#include "base/Roots.h"
#include "engine/Systems.h"
#include "engine/audio/Audio.h"
#include "engine/core/Scenes.h"
#include "tests/proving/ProvingCrowd.h"

ProvingGround::ProvingGround(const engine::Renderer::Options& picture, int figures)
    : app({.content = base::gamePath("content"), .extraContent = base::gamePath("tests/proving/content")}),
      renderer(engine::addSystems(app, picture, {.devices = false})) {
  app.addSystem<engine::Audio>();
  app.start();
  ProvingCrowd::figures = figures;
  engine::Scenes::load("proving");
}

ProvingGround::~ProvingGround() = default;
