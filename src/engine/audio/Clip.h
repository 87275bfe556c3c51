#pragma once

#include <string>

#include "base/Handle.h"

namespace engine {

// One sound file: how long it is and, with a device, its samples there.
class Clip : public base::Referable {
 public:
  explicit Clip(float length) : length_(length) {}  // silence
  explicit Clip(const std::string& path);           // throws when it can't be read

  const std::string& path() const { return path_; }
  float length() const { return length_; }
  bool isSilent() const { return path_.empty(); }

  unsigned buffer = 0;  // kept by the device; 0 until the samples are there

 private:
  std::string path_;
  float length_;
};

}  // namespace engine
