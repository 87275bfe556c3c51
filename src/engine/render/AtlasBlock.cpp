/*
 * Pads a picture with its own edge pixels up to a whole number of grid cells and derives each
 * smaller copy from the one before.
 */
#include "engine/render/AtlasBlock.h"

#include <algorithm>

namespace engine {
namespace {

int onGrid(int length) {
  constexpr int GRID = AtlasBlock::GRID;
  // Margins come first, then rounding up: a length of GRID becomes 2 * GRID, and GRID + 1 becomes
  // 3 * GRID.
  return (length + 2 * AtlasBlock::MARGIN + GRID - 1) / GRID * GRID;
}

}  // namespace

bool AtlasBlock::isBig(int width, int height) { return std::max(width, height) > 1024; }

AtlasBlock::AtlasBlock(const Pixels& picture) : width(picture.width), height(picture.height) {
  // One more than a page's texture takes, so that a full set is left when the first is skipped.
  levels.resize(isBig(width, height) ? 2 : Texture::MIPMAP_LEVELS + 1);
  Pixels& whole = levels[0] = Pixels(onGrid(width), onGrid(height));
  for (int y = 0; y < whole.height; ++y) {
    const uint32_t* in = picture.row(std::clamp(y - MARGIN, 0, height - 1));
    uint32_t* out = whole.row(y);
    std::fill_n(out, MARGIN, in[0]);
    std::copy_n(in, width, out + MARGIN);
    std::fill(out + MARGIN + width, out + whole.width, in[width - 1]);
  }
  for (size_t i = 1; i < levels.size(); ++i) {
    const Pixels& larger = levels[i - 1];
    levels[i] = Pixels(larger.width / 2, larger.height / 2);
    Texture::halve(larger.bytes().data(), larger.width, larger.height, 4,
                   reinterpret_cast<uint8_t*>(levels[i].data.get()));
  }
}

}  // namespace engine
