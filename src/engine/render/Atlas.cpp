/*
 * Packs pictures into shared pages, tracked as a grid of cells with one bit each, and gives big
 * ones a texture of their own. add opens another page when none has room, whatever the limit, so
 * isCrowdedBy is the question to ask before it. The Spot that add returns covers the margins in
 * its pixel fields and leaves them out of its uv; remove needs it unchanged to free the same
 * cells.
 */
#include "engine/render/Atlas.h"

#include <algorithm>

namespace engine {

constexpr int PAGE_HEIGHT = 1360;  // one is enough for most levels: a second takes long to make
constexpr size_t PAGES = 2;        // for all that the hub shows at a time, and mostly more
constexpr int SMALL = 160;         // pixels high
constexpr int BIG_PIXELS = 3'200'000;

namespace {

struct Rows {
  int first, end;
};

// Those that show something, and a clear one on either side, which stands for all beyond it.
Rows rowsSeen(const Pixels& pixels) {
  const auto isClear = [&](int row) {
    const uint32_t* start = pixels.row(row);
    return std::all_of(start, start + pixels.width, [](uint32_t pixel) { return pixel == 0; });
  };
  // A row goes only while its inner neighbour is clear too. With 10 rows of which 4 to 7 show
  // something, first stops at 3 and end at 9; an entirely clear picture keeps 2 rows.
  Rows rows{0, pixels.height};
  while (rows.first + 2 < rows.end && isClear(rows.first + 1) && isClear(rows.first)) ++rows.first;
  while (rows.first + 2 < rows.end && isClear(rows.end - 2) && isClear(rows.end - 1)) --rows.end;
  return rows;
}

}  // namespace

Atlas::Spot Atlas::add(const AtlasBlock& picture, int skipped) {
  // Copy 1 is half as large, and so are its margins.
  const float scale = skipped ? 0.5f : 1.0f, margin = AtlasBlock::MARGIN * scale;
  const Pixels* levels = &picture.levels[static_cast<size_t>(skipped)];
  const int width = levels->width, height = levels->height;
  const auto spot = [&](Texture& texture, int x, int y) {
    return Spot{&texture,
                texture.uv(static_cast<float>(x) + margin, static_cast<float>(y) + margin,
                           static_cast<float>(picture.width) * scale, static_cast<float>(picture.height) * scale),
                x,
                y,
                width,
                height};
  };
  if (AtlasBlock::isBig(picture.width, picture.height)) {  // landscapes are clear above their hills
    const auto [first, end] = rowsSeen(*levels);
    Texture& texture =
        *new Texture(width, end - first, Texture::Format::Color, Texture::Filter::Linear, Texture::Unfilled{});
    big_.emplace_back(&texture);
    texture.upload(0, 0, 0, width, end - first, reinterpret_cast<const uint8_t*>(levels->row(first)));
    // The cut rows move the picture up: -first puts the uv where the whole picture would lie, even
    // outside the texture.
    return spot(texture, 0, -first);
  }
  int x = 0, y = 0;
  auto page = std::find_if(pages_.begin(), pages_.end(), [&](Page& each) { return find(each, width, height, x, y); });
  if (page == pages_.end()) {
    const int number = static_cast<int>(pages_.size()) + 1;
    // Heights go 1360, 680, 453 before rounding down to cells. A taller picture gets its own
    // height plus a cell, which leaves room for it below the row with the white corner.
    const int least = PAGE_HEIGHT / number / CELL * CELL;  // the last one stays half empty
    pages_.push_back(newPage(std::max(least, height + CELL)));
    page = pages_.end() - 1;
    find(*page, width, height, x, y);
  }
  for (int level = 0; level < Texture::MIPMAP_LEVELS; ++level) {
    const Pixels& pixels = levels[level];
    page->texture->upload(level, x >> level, y >> level, pixels.width, pixels.height, pixels.bytes().data());
  }
  const Spot result = spot(*page->texture, x, y);
  mark(*page, result, true);
  return result;
}

bool Atlas::isCrowdedBy(const AtlasBlock& picture, int skipped) {
  const Pixels& pixels = picture.levels[static_cast<size_t>(skipped)];
  if (AtlasBlock::isBig(picture.width, picture.height)) {
    // 2048 x 1024 is 2,097,152 pixels: one such picture passes, a second makes 4,194,304 and is
    // too much, if the first kept all its rows.
    int all = pixels.width * pixels.height;  // with it
    for (const auto& each : big_) all += each->width() * each->height();
    return all > BIG_PIXELS;
  }
  int x = 0, y = 0;
  // Below PAGES another page may still be opened; above it the answer is yes even if there is
  // room.
  if (pages_.size() != PAGES) return pages_.size() > PAGES;
  return std::none_of(pages_.begin(), pages_.end(),
                      [&](const Page& each) { return find(each, pixels.width, pixels.height, x, y); });
}

void Atlas::remove(const Spot& spot) {
  const auto page =
      std::find_if(pages_.begin(), pages_.end(), [&](const Page& each) { return each.texture.get() == spot.texture; });
  if (page != pages_.end()) {
    mark(*page, spot, false);
    const auto isFree = [](const Row& row) { return row.none(); };
    // Only pages beyond the first PAGES are given up, once nothing but the white cell is taken.
    if (page - pages_.begin() >= static_cast<ptrdiff_t>(PAGES) &&
        std::all_of(page->taken.begin() + 1, page->taken.end(), isFree) && page->taken[0].count() == 1) {
      pages_.erase(page);
    }
    return;
  }
  std::erase_if(big_, [&](const auto& each) { return each.get() == spot.texture; });
}

// The first page stays for the pictures of the next scene.
void Atlas::clear() {
  big_.clear();
  if (pages_.empty()) return;
  pages_.resize(1);
  // Spots given out before are void now: removing one later could free the cells of a new picture.
  clear(pages_[0]);
}

// Its first corner is white.
Atlas::Page Atlas::newPage(int height) {
  std::unique_ptr<Texture> texture(
      new Texture(PAGE_WIDTH, height, Texture::Format::Color, Texture::Filter::Mipmap, Texture::Unfilled{}));
  const std::vector<uint8_t> white(CELL * CELL * 4, 255);
  texture->update(0, 0, CELL, CELL, white);
  texture->white_ = texture->uv(CELL / 2.0f, CELL / 2.0f, 0, 0).min();
  Page page{std::move(texture), {}};
  clear(page);
  return page;
}

void Atlas::clear(Page& page) {
  page.taken.assign(static_cast<size_t>(page.texture->height() / CELL), {});
  page.taken[0][0] = true;
}

// Free room: for large pictures as far up as it goes, for small ones as far down. Scattered among the large ones they
// would leave holes that fit nobody.
bool Atlas::find(const Page& page, int width, int height, int& x, int& y) {
  const auto columns = static_cast<size_t>(width / CELL), rows = static_cast<size_t>(height / CELL);
  const bool isSmall = height <= SMALL;
  for (size_t tried = 0; tried + rows <= page.taken.size(); ++tried) {
    // On 85 rows, a small picture of 4 tries the tops 81, 80 and so on to 0, a large one 0 up to
    // 81.
    const size_t top = isSmall ? page.taken.size() - rows - tried : tried;
    Row taken;
    // A column counts as free only if it is free in all rows of the picture.
    for (size_t row = top; row < top + rows && !taken.all(); ++row) taken |= page.taken[row];
    if (taken.size() - taken.count() < columns) continue;
    size_t free = 0;
    for (size_t column = 0; column < taken.size(); ++column) {
      free = taken[column] ? 0 : free + 1;
      if (free < columns) continue;
      // The run ends at this column: a need of 3 met at column 6 starts at 6 + 1 - 3 = 4.
      x = static_cast<int>(column + 1 - columns) * CELL;
      y = static_cast<int>(top) * CELL;
      return true;
    }
  }
  return false;
}

void Atlas::mark(Page& page, const Spot& spot, bool isTaken) {
  // The divisions leave no rest: find gives whole cells, and the sizes of a block stay multiples
  // of CELL even when halved once.
  for (int row = spot.y / CELL; row < (spot.y + spot.height) / CELL; ++row) {
    for (int column = spot.x / CELL; column < (spot.x + spot.width) / CELL; ++column) {
      page.taken[static_cast<size_t>(row)][static_cast<size_t>(column)] = isTaken;
    }
  }
}

}  // namespace engine
