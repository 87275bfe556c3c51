#include "engine/render/Cover.h"

#include <algorithm>
#include <cmath>

namespace engine {

constexpr int CELL = 8;  // pixels

Cover::Cover(const Pixels& pixels, int margin, int width, int height)
    : width_(width),
      height_(height),
      columns_((width_ + CELL - 1) / CELL),
      rows_((height_ + CELL - 1) / CELL),
      counts_(static_cast<size_t>((columns_ + 1) * (rows_ + 1))) {
  constexpr uint32_t ALPHA = 0xff000000u;
  std::vector<uint32_t> all(static_cast<size_t>(columns_)), any(all.size());
  for (int row = 0; row < rows_; ++row) {
    std::fill(all.begin(), all.end(), ALPHA);
    std::fill(any.begin(), any.end(), 0);
    for (int y = row * CELL; y < std::min((row + 1) * CELL, height_); ++y) {
      const uint32_t* pixel = pixels.row(y + margin) + margin;
      for (int x = 0; x < width_; ++x) {
        all[static_cast<size_t>(x / CELL)] &= pixel[x];
        any[static_cast<size_t>(x / CELL)] |= pixel[x];
      }
    }
    Count line;
    for (int column = 0; column < columns_; ++column) {
      line.clear += any[static_cast<size_t>(column)] == 0;
      line.solid += all[static_cast<size_t>(column)] == ALPHA;
      const Count& above = at(column + 1, row);
      counts_[static_cast<size_t>((row + 1) * (columns_ + 1) + column + 1)] = {above.clear + line.clear,
                                                                              above.solid + line.solid};
    }
  }
}

Cover::Part Cover::of(const Rect& share) const {
  // Colours mix with those of the next pixel.
  const auto cells = [](float start, float length, int whole, int most, int& from, int& to) {
    const auto size = static_cast<float>(whole);
    from = std::clamp(static_cast<int>(std::floor((start * size - 1) / CELL)), 0, most - 1);
    to = std::clamp(static_cast<int>(std::ceil(((start + length) * size + 1) / CELL)), from + 1, most);
  };
  int left = 0, right = 0, top = 0, bottom = 0;
  cells(share.x, share.width, width_, columns_, left, right);
  cells(share.y, share.height, height_, rows_, top, bottom);
  const auto sum = [&](uint32_t Count::*count) {
    return at(right, bottom).*count - at(left, bottom).*count - at(right, top).*count + at(left, top).*count;
  };
  const auto whole = static_cast<uint32_t>((right - left) * (bottom - top));
  if (sum(&Count::clear) == whole) return Part::Clear;
  return sum(&Count::solid) == whole ? Part::Solid : Part::Mixed;
}

}  // namespace engine
