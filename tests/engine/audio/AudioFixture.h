#pragma once

#include <gmock/gmock.h>
#include <gtest/gtest.h>

#include <filesystem>
#include <fstream>
#include <string>
#include <vector>

#include "base/Clock.h"
#include "base/Log.h"
#include "base/Roots.h"
#include "engine/audio/Audio.h"
#include "engine/core/App.h"
#include "engine/core/Object.h"

namespace engine {

// Sounds on the test's clock, with a sounds.json5 of the test's own and the game's files.
class AudioTest : public testing::Test {
 protected:
  AudioTest() { base::Clock::takeOver(1e9); }
  ~AudioTest() override {
    app.reset();
    std::filesystem::remove_all(folder);
    base::Log::listen({});
    base::Clock::release();
  }

  void write(const std::string& file, const std::string& text) {
    const std::filesystem::path path = std::filesystem::path(folder) / file;
    std::filesystem::create_directories(path.parent_path());
    std::ofstream(path) << text;
  }
  void start(const std::string& sounds) {
    write("sounds.json5", sounds);
    base::Log::listen([this](base::Log::Level level, const std::string& line) {
      if (level == base::Log::Level::Error) errors.push_back(line);
    });
    // The game's own assets need classes that this layer doesn't have.
    std::filesystem::create_directories(folder + "/sounds");
    for (const auto& each : std::filesystem::directory_iterator(base::gamePath("content/sounds")))
      std::filesystem::create_directory_symlink(each, folder + "/sounds/" + each.path().filename().string());
    App::Options options;
    options.content = folder;
    app = std::make_unique<App>(options);
    app->addSystem<Audio>();
    app->start();
  }
  void pass(double seconds) {  // in frames
    for (double left = seconds; left > 1e-9; left -= 0.05) app->frame(static_cast<float>(std::min(left, 0.05)));
  }

  std::string folder = (std::filesystem::temp_directory_path() / ("sounds" + std::to_string(getpid()))).string();
  std::unique_ptr<App> app;
  std::vector<std::string> errors;
};

}  // namespace engine
