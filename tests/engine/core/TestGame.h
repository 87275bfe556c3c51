#pragma once

#include <filesystem>
#include <fstream>
#include <string>
#include <vector>

#include "base/Log.h"
#include "engine/core/App.h"

// A game of its own for one test, with content files that the test writes and the errors that were logged.
class TestGame {
 public:
  TestGame() : folder_(std::filesystem::path(app.dataFolder()) / "content") {
    base::Log::mute(true);
    base::Log::listen([this](base::Log::Level level, const std::string& line) {
      if (level == base::Log::Level::Error) errors.push_back(line);
    });
  }
  ~TestGame() {
    base::Log::listen(nullptr);
    base::Log::mute(false);
  }

  void write(const std::string& path, const std::string& text) {
    const auto file = folder_ / path;
    std::filesystem::create_directories(file.parent_path());
    std::ofstream(file) << text;
  }
  void frames(int count, float seconds = 1.0f / 60) {
    for (int i = 0; i < count; ++i) app.frame(seconds);
  }

  engine::App app{[] {
    static int count = 0;
    const auto data = std::filesystem::temp_directory_path() /
                      ("duskmarrow-test-" + std::to_string(::getpid()) + "-" + std::to_string(++count));
    return engine::App::Options{.content = (data / "content").string(), .data = data.string()};
  }()};
  std::vector<std::string> errors;

 private:
  std::filesystem::path folder_;
};
