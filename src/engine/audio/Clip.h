#pragma once

#include <string>

#include "base/Handle.h"

namespace engine {

// One sound file, and how long it is.
class Clip : public base::Referable {
 public:
  explicit Clip(float length) : length_(length) {}  // silence
  explicit Clip(const std::string& path);           // throws when it can't be read

  const std::string& path() const { return path_; }
  float length() const { return length_; }
  bool isSilent() const { return path_.empty(); }

 private:
  std::string path_;
  float length_;
};

}  // namespace engine
