#pragma once

#include <string>
#include <vector>

#include "base/Log.h"
#include "base/Roots.h"
#include "engine/core/App.h"
#include "engine/core/Template.h"
#include "engine/input/Input.h"
#include "engine/particles/Particles.h"
#include "engine/physics/Physics.h"
#include "engine/render/Camera.h"
#include "engine/render/Renderer.h"
#include "engine/skeleton/Skeletons.h"
#include "engine/ui/Canvas.h"
#include "engine/ui/Ui.h"
#include "engine/ui/UiRect.h"

// An interface for one test, with the game's own templates and pictures, touched by events from code.
class UiGame {
 public:
  explicit UiGame(int width = 1920, int height = 1080, engine::Renderer::Mode mode = engine::Renderer::Mode::Nothing) {
    base::Log::mute(true);
    renderer =
        &app.addSystem<engine::Renderer>(engine::Renderer::Options{.mode = mode, .width = width, .height = height});
    input = &app.addSystem<engine::Input>(engine::Input::Options{.devices = false});
    app.addSystem<engine::Skeletons>();
    app.addSystem<engine::Particles>();
    app.addSystem<engine::Physics>();
    ui = &app.addSystem<engine::Ui>();
    app.start();  // the game's assets mean nothing to the engine alone
    base::Log::listen([this](base::Log::Level level, const std::string& line) {
      if (level == base::Log::Level::Error) errors.push_back(line);
    });
  }
  ~UiGame() {
    base::Log::listen(nullptr);
    base::Log::mute(false);
  }

  // Puts a tree into the scene, in a canvas that fills the screen.
  engine::Object& show(const std::string& json5) {
    templates.push_back(engine::Template::read("{ rect: {}, Canvas: {}, in: {" + json5 + "} }", "test"));
    return engine::Template::instantiate(*templates.back());
  }
  void frames(int count = 1, float seconds = 1.0f / 60) {
    for (int i = 0; i < count; ++i) app.frame(seconds);
  }
  static engine::Vec2 pixelOf(const engine::UiRect& rect) {
    return rect.canvas()->camera()->worldToScreen(rect.worldCentre());
  }
  void tap(engine::Vec2 pixel) {
    frames(36);  // who taps again sooner means the same
    input->touchDown(0, pixel);
    frames();
    input->touchUp(0);
    frames();
  }
  void drag(engine::Vec2 from, engine::Vec2 by, int steps = 10) {
    input->touchDown(0, from);
    frames();
    for (int i = 1; i <= steps; ++i) {
      input->touchMove(0, from + by * (static_cast<float>(i) / static_cast<float>(steps)));
      frames();
    }
  }

  engine::App app{{.content = base::gamePath("content"), .extraContent = base::gamePath("tests/content/ui")}};
  engine::Renderer* renderer;
  engine::Input* input;
  engine::Ui* ui;
  std::vector<std::string> errors;
  std::vector<std::unique_ptr<engine::Object>> templates;
};
