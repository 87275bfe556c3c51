#pragma once

#include "engine/core/App.h"
#include "engine/render/Renderer.h"

// The scene in which all of the engine's services work at once, with as many figures as the test or benchmark wants.
class ProvingGround {
 public:
  explicit ProvingGround(const engine::Renderer::Options& picture, int figures = 8);
  ~ProvingGround();
  engine::App app;
  engine::Renderer& renderer;
};
