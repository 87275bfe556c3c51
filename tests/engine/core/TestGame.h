#pragma once

#include <stdlib.h>

#include <filesystem>
#include <fstream>
#include <string>
#include <vector>

#include "base/Log.h"
#include "base/Roots.h"
#include "engine/core/App.h"

// A folder that goes with the test. In memory where the system has such a place: the game waits for the disk after
// every save.
class TestFolder {
 public:
  TestFolder() = default;
  // With single files of the game's content: all of it needs classes that lower layers don't have.
  explicit TestFolder(std::initializer_list<const char*> files) {
    for (const char* file : files)
      std::filesystem::copy_file(std::string(base::gamePath("content/")) + file, path_ / file);
  }
  ~TestFolder() { std::filesystem::remove_all(path_); }
  void write(const std::string& file, const std::string& text) const {
    std::filesystem::create_directories((path_ / file).parent_path());
    std::ofstream(path_ / file) << text;
  }
  std::string path(const std::string& below = "") const { return (path_ / below).string(); }

 private:
  std::filesystem::path path_ = [] {
    const std::filesystem::path memory = "/dev/shm";
    const bool hasMemory = std::filesystem::is_directory(memory);
    std::string name =
        ((hasMemory ? memory : std::filesystem::temp_directory_path()) / "duskmarrow-test-XXXXXX").string();
    return std::filesystem::path(mkdtemp(name.data()));
  }();
};

// A game of its own for one test, with content files that the test writes and the errors that were logged.
class TestGame {
 public:
  TestGame() {
    base::Log::mute(true);
    base::Log::listen([this](base::Log::Level level, const std::string& line) {
      if (level == base::Log::Level::Error) errors.push_back(line);
    });
  }
  ~TestGame() {
    base::Log::listen(nullptr);
    base::Log::mute(false);
  }

  void write(const std::string& path, const std::string& text) { content_.write(path, text); }
  void frames(int count, float seconds = 1.0f / 60) {
    for (int i = 0; i < count; ++i) app.frame(seconds);
  }

  std::vector<std::string> errors;

 private:
  TestFolder content_;

 public:
  engine::App app{{.content = content_.path()}};
};
