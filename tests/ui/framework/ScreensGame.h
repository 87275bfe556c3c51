#pragma once

#include <gmock/gmock.h>

#include <memory>
#include <string>
#include <vector>

#include "base/Log.h"
#include "base/Roots.h"
#include "engine/Systems.h"
#include "engine/core/Template.h"
#include "engine/render/Camera.h"
#include "engine/ui/Canvas.h"
#include "engine/ui/UiRect.h"

// Screens for one test: the game's own content without its levels, touched from code. It collects what is logged as an
// error.
class ScreensGame {
 public:
  explicit ScreensGame(engine::Renderer::Mode mode = engine::Renderer::Mode::Nothing, int width = 1280,
                       int height = 720) {
    if (!std::getenv("LOUD")) base::Log::mute(true);
    engine::addSystems(app, {.mode = mode, .width = width, .height = height, .onlySaved = true}, {.devices = false});
    app.start();
    base::Log::listen([this](base::Log::Level level, const std::string& line) {
      if (level == base::Log::Level::Error) errors.push_back(line);
    });
  }
  ~ScreensGame() {
    base::Log::listen(nullptr);
    base::Log::mute(false);
  }

  engine::Object& add(const std::string& json5) {
    templates.push_back(engine::Template::read(json5, "test"));
    return engine::Template::instantiate(*templates.back());
  }
  void frames(int count = 1) {
    for (int i = 0; i < count; ++i) app.frame(1.0f / 60);
  }
  void pass(float seconds) { frames(static_cast<int>(seconds * 60 + 0.5f)); }

  engine::App app{{.content = base::gamePath("content")}};
  std::vector<std::string> errors;
  std::vector<std::unique_ptr<engine::Object>> templates;
};
