/*
 * Examines a picture's alpha once, so that drawing can skip or trim what doesn't show. Large
 * pictures get a table of running counts over cells of 8 by 8 pixels, from which of() classifies a
 * rectangle with four lookups. Small ones get an outline of four corners, found from how far each
 * line and column stays clear from its ends. The constructor chooses one way, and of() needs the
 * table, so hasParts() must be true before it is called.
 */
#include "engine/render/Cover.h"

#include <algorithm>
#include <cmath>

namespace engine {

constexpr int CELL = 8;  // pixels
constexpr uint32_t ALPHA = 0xff000000u;

namespace {

// A side of an outline: how far in it lies at the first and at the last line of the picture.
struct Side {
  float first = 0, last = 0;
  float cut() const { return first + last; }  // the area it saves, halved, for one line
};

// The straight side that cuts off most without touching what shows. `reach` says for each line how far that is.
Side cutSide(const std::vector<float>& reach) {
  // Builds the lower convex hull of the reaches: each of its edges, prolonged over the whole
  // picture, stays at or below every reach. For reaches 8, 4, 3 a flat side saves 3 + 3 = 6, but
  // the edge from (1, 4) to (2, 3) starts at 5 and ends at 2, saving 7, and wins.
  const auto end = static_cast<float>(reach.size());
  std::vector<Vec2> hull;  // line, reach
  for (size_t i = 0; i < reach.size(); ++i) {
    // A line has a height of one pixel, so its reach must hold at both its ends.
    for (const float line : {static_cast<float>(i), static_cast<float>(i + 1)}) {
      const Vec2 next{line, reach[i]};
      const auto isBent = [&](Vec2 a, Vec2 b) { return (b.x - a.x) * (next.y - a.y) <= (b.y - a.y) * (next.x - a.x); };
      while (hull.size() > 1 && isBent(hull[hull.size() - 2], hull.back())) hull.pop_back();
      hull.push_back(next);
    }
  }
  const float nearest = *std::min_element(reach.begin(), reach.end());
  Side best{nearest, nearest};
  for (size_t i = 0; i + 1 < hull.size(); ++i) {
    const Vec2 a = hull[i], b = hull[i + 1];
    if (b.x <= a.x) continue;
    const float slope = (b.y - a.y) / (b.x - a.x);
    const Side side{a.y - slope * a.x, a.y + slope * (end - a.x)};
    // A negative end would put a corner outside the picture.
    if (side.first >= 0 && side.last >= 0 && side.cut() > best.cut()) best = side;
  }
  return best;
}

}  // namespace

// Cells are rounded up, so 20 pixels take 3 cells, the last one partly filled.
Cover::Cover(const Pixels& pixels, int margin, int width, int height, bool isLarge)
    : width_(width), height_(height), columns_((width_ + CELL - 1) / CELL), rows_((height_ + CELL - 1) / CELL) {
  if (isLarge) {
    countParts(pixels, margin);
  } else if (width_ > 0 && height_ > 0) {
    findOutline(pixels, margin);
  }
}

void Cover::countParts(const Pixels& pixels, int margin) {
  // One more row and column than there are cells; they stay zero, so that sums at the upper and
  // left edge need no special case.
  counts_.resize(static_cast<size_t>((columns_ + 1) * (rows_ + 1)));
  std::vector<uint32_t> all(static_cast<size_t>(columns_)), any(all.size());
  for (int row = 0; row < rows_; ++row) {
    // Starting from the alpha bits alone lets the AND ignore colours, while the OR takes all bits:
    // a pixel with alpha 0 but some colour is not clear.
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
      // The running count of this row plus the entry above gives the count of the whole rectangle
      // up to here.
      const Count& above = at(column + 1, row);
      counts_[static_cast<size_t>((row + 1) * (columns_ + 1) + column + 1)] = {above.clear + line.clear,
                                                                               above.solid + line.solid};
    }
  }
}

// Either its left and right sides lean or its upper and lower ones, whatever saves more.
void Cover::findOutline(const Pixels& pixels, int margin) {
  constexpr float EDGE = 3;  // pixels that belong to it, for smaller copies mix neighbours
  const auto width = static_cast<float>(width_), height = static_cast<float>(height_);
  // Lines without a visible pixel keep the full width or height, so they don't hold a side back.
  std::vector<float> left(static_cast<size_t>(height_), width), right(left), top(static_cast<size_t>(width_), height),
      bottom(top);
  bool isEmpty = true;
  for (int y = 0; y < height_; ++y) {
    const uint32_t* pixel = pixels.row(y + margin) + margin;
    for (int x = 0; x < width_; ++x) {
      if (!(pixel[x] & ALPHA)) continue;
      isEmpty = false;
      const auto row = static_cast<size_t>(y), column = static_cast<size_t>(x);
      left[row] = std::min(left[row], static_cast<float>(x));
      // x grows, so the last visible pixel of the line overwrites the earlier ones; bottom works
      // the same way with y.
      right[row] = width - static_cast<float>(x) - 1;
      top[column] = std::min(top[column], static_cast<float>(y));
      bottom[column] = height - static_cast<float>(y) - 1;
    }
  }
  if (isEmpty) return;
  const auto spread = [](std::vector<float>& reach) {
    // The minimum must come from the unchanged reaches, or a small one would creep on from line to
    // line. A reach of 10 with a 6 three lines away becomes 6 - 3 = 3.
    const std::vector<float> own = reach;
    const auto count = static_cast<int>(reach.size()), edge = static_cast<int>(EDGE);
    for (int i = 0; i < count; ++i) {
      for (int j = std::max(i - edge, 0); j <= std::min(i + edge, count - 1); ++j) {
        reach[static_cast<size_t>(i)] = std::min(reach[static_cast<size_t>(i)], own[static_cast<size_t>(j)]);
      }
    }
    for (float& each : reach) each = std::max(each - EDGE, 0.0f);
  };
  for (std::vector<float>* each : {&left, &right, &top, &bottom}) spread(*each);
  const auto least = [](const std::vector<float>& reach) { return *std::min_element(reach.begin(), reach.end()); };
  const Side l = cutSide(left), r = cutSide(right), t = cutSide(top), b = cutSide(bottom);
  const float up = least(top), down = height - least(bottom), near = least(left), far = width - least(right);
  const auto at = [](const Side& side, float share) { return side.first + (side.last - side.first) * share; };
  // The area of a trapezoid: its height times its width halfway, where both leaning sides have
  // their mean.
  const float upright = (down - up) * (width - at(l, (up + down) / 2 / height) - at(r, (up + down) / 2 / height));
  const float lying = (far - near) * (height - at(t, (near + far) / 2 / width) - at(b, (near + far) / 2 / width));
  const auto share = [&](float x, float y) { return Vec2{x / width, y / height}; };
  if (upright <= lying) {
    outline_ = {{share(at(l, down / height), down), share(width - at(r, down / height), down),
                 share(width - at(r, up / height), up), share(at(l, up / height), up)}};
  } else {
    outline_ = {{share(near, height - at(b, near / width)), share(far, height - at(b, far / width)),
                 share(far, at(t, far / width)), share(near, at(t, near / width))}};
  }
}

Cover::Part Cover::of(const Rect& share) const {
  // Colours mix with those of the next pixel.
  const auto cells = [](float start, float length, int whole, int most, int& from, int& to) {
    const auto size = static_cast<float>(whole);
    // One more pixel on both sides: in 64 pixels, a share from 0.25 to 0.5 is 16 to 32, widened to
    // 15 and 33, so cells 1 to 4. The clamps leave at least one cell.
    from = std::clamp(static_cast<int>(std::floor((start * size - 1) / CELL)), 0, most - 1);
    to = std::clamp(static_cast<int>(std::ceil(((start + length) * size + 1) / CELL)), from + 1, most);
  };
  int left = 0, right = 0, top = 0, bottom = 0;
  cells(share.x, share.width, width_, columns_, left, right);
  cells(share.y, share.height, height_, rows_, top, bottom);
  const auto sum = [&](uint32_t Count::*count) {
    // The part above both and to the left was subtracted twice and is added back. Unsigned
    // wrapping in between cancels out.
    return at(right, bottom).*count - at(left, bottom).*count - at(right, top).*count + at(left, top).*count;
  };
  const auto whole = static_cast<uint32_t>((right - left) * (bottom - top));
  if (sum(&Count::clear) == whole) return Part::Clear;
  return sum(&Count::solid) == whole ? Part::Solid : Part::Mixed;
}

}  // namespace engine
