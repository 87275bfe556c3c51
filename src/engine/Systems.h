#pragma once

#include "engine/core/App.h"
#include "engine/input/Input.h"
#include "engine/particles/Particles.h"
#include "engine/physics/Physics.h"
#include "engine/render/Renderer.h"
#include "engine/skeleton/Skeletons.h"
#include "engine/tween/Tweens.h"
#include "engine/ui/Ui.h"

namespace engine {

// Gives the app all that can be seen and touched, in the order in which a frame needs it. Sound is the caller's choice.
inline Renderer& addSystems(App& app, const Renderer::Options& picture, const Input::Options& input) {
  auto& renderer = app.addSystem<Renderer>(picture);
  app.addSystem<Input>(input);
  app.addSystem<Physics>();
  app.addSystem<Tweens>();
  app.addSystem<Skeletons>();
  app.addSystem<Particles>();
  app.addSystem<Ui>();
  return renderer;
}

}  // namespace engine
