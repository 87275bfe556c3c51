#pragma once

#include <memory>
#include <string>

#include "engine/render/Picture.h"

namespace engine {

struct Pixels;

// A picture out of bytes that came from elsewhere, like a friend's portrait. Keep it as long as something shows it.
class OwnPicture {
 public:
  static constexpr int LARGEST_SIDE = 2048;  // pixels; who needs more is up to no good

  explicit OwnPicture(const std::string& bytes);  // a PNG or JPEG file; throws a runtime_error
  explicit OwnPicture(const Pixels& pixels);
  ~OwnPicture();
  Picture* picture() { return &picture_; }

 private:
  Picture picture_;
  std::unique_ptr<Texture> texture_;
};

}  // namespace engine
