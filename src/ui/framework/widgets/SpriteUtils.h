#pragma once

#include <memory>
#include <string>

#include "engine/render/OwnPicture.h"

namespace KTV {

// Makes pictures of files that came over the network.
class SpriteUtils {
 public:
  // None, with the reason in the log, when they are no picture.
  static std::unique_ptr<engine::OwnPicture> GetSpriteFromBytes(const std::string& bytes);
};

}  // namespace KTV
