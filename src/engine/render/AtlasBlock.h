#pragma once

#include <vector>

#include "engine/render/Pixels.h"
#include "engine/render/Texture.h"

namespace engine {

// A picture made ready for its texture: with copies of half, a quarter ... of its size, and with its edge repeated all
// around, so that the copies don't mix neighbours. A screen with few pixels can do without the first and largest one.
struct AtlasBlock {
  static constexpr int GRID = 2 * Texture::MIPMAP_GRID, MARGIN = GRID / 2;

  AtlasBlock() = default;
  explicit AtlasBlock(const Pixels& picture);
  // Backdrops get a texture of their own and are drawn about as large as they are: smaller copies are of no use.
  static bool isBig(int width, int height);

  int width = 0, height = 0;  // of the picture itself
  std::vector<Pixels> levels;
};

}  // namespace engine
