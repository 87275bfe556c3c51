#pragma once

#include <string>

namespace engine {

// An asset that can tell what is wrong with its values taken together. Loading reports it with its place.
class Checked {
 public:
  virtual ~Checked() = default;
  virtual std::string fault() const = 0;  // empty when nothing is
};

}  // namespace engine
