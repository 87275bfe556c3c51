#include <cmath>

#include "engine/render/DrawState.h"

namespace engine {
namespace {

constexpr int TILE = 32;  // pixels

Vec2 over(Vec2 a, Vec2 b) { return {a.x / b.x, a.y / b.y}; }
Vec2 sizeOf(const PixelRect& area) { return {static_cast<float>(area.width), static_cast<float>(area.height)}; }
Vec2 cornerOf(const PixelRect& area) { return {static_cast<float>(area.x), static_cast<float>(area.y)}; }

// Tiles of the window, and which of them nearer sheets have filled.
class Tiles {
 public:
  explicit Tiles(const PixelRect& window)
      : columns((window.x + window.width + TILE - 1) / TILE),
        rows((window.y + window.height + TILE - 1) / TILE),
        window_(window),
        filled_(static_cast<size_t>(columns * rows)) {}
  PixelRect at(int column, int row) const { return PixelRect{column * TILE, row * TILE, TILE, TILE}.cut(window_); }
  bool isFilled(int column, int row) const { return filled_[static_cast<size_t>(row * columns + column)]; }
  void fill(int column, int row) { filled_[static_cast<size_t>(row * columns + column)] = true; }

  const int columns, rows;

 private:
  PixelRect window_;
  std::vector<bool> filled_;
};

// Neighbouring tiles of the same kind.
struct Patch {
  int left, right, bottom, top;  // in tiles, without the last ones
  bool solid;
};

std::vector<Patch> cut(const Sheet& sheet, const PixelRect& clip, Tiles& tiles) {
  const Vec2 low{std::min(sheet.from.x, sheet.to.x), std::min(sheet.from.y, sheet.to.y)};
  const Vec2 high{std::max(sheet.from.x, sheet.to.x), std::max(sheet.from.y, sheet.to.y)};
  const Vec2 size = sheet.to - sheet.from;
  const auto first = [](float pixel, int most) {
    return std::clamp(static_cast<int>(std::floor(std::clamp(pixel, -1e6f, 1e6f) / TILE)), 0, most);
  };
  const int left = first(low.x, tiles.columns), right = std::min(first(high.x, tiles.columns) + 1, tiles.columns);
  const int bottom = first(low.y, tiles.rows), top = std::min(first(high.y, tiles.rows) + 1, tiles.rows);
  std::vector<Patch> done, open, next;  // open: they may go on in the next row
  for (int row = bottom; row < top; ++row) {
    next.clear();
    for (int column = left; column < right; ++column) {
      if (tiles.isFilled(column, row)) continue;
      const PixelRect tile = tiles.at(column, row), seen = tile.cut(clip);
      if (seen.width <= 0 || seen.height <= 0) continue;
      const Vec2 start = cornerOf(tile), end = start + sizeOf(tile);
      const Vec2 from{std::max(start.x, low.x), std::max(start.y, low.y)},
          to{std::min(end.x, high.x), std::min(end.y, high.y)};
      if (to.x <= from.x || to.y <= from.y) continue;
      const Vec2 a = over(from - sheet.from, size), b = over(to - sheet.from, size);  // shares of the sheet, y up
      const Rect part{sheet.share.x + sheet.share.width * std::min(a.x, b.x),
                      sheet.share.y + sheet.share.height * (1 - std::max(a.y, b.y)),
                      sheet.share.width * std::abs(b.x - a.x), sheet.share.height * std::abs(b.y - a.y)};
      const Cover::Part kind = sheet.cover->of(part);
      if (kind == Cover::Part::Clear) continue;
      const bool solid = kind == Cover::Part::Solid && sheet.hides;
      const bool whole = seen == tile && from == start && to == end;
      if (solid && whole) tiles.fill(column, row);
      if (!next.empty() && next.back().right == column && next.back().solid == solid) {
        ++next.back().right;
      } else {
        next.push_back({column, column + 1, row, row + 1, solid});
      }
    }
    for (const Patch& each : open) {
      const auto same = std::find_if(next.begin(), next.end(), [&](const Patch& other) {
        return other.left == each.left && other.right == each.right && other.solid == each.solid;
      });
      if (same == next.end()) {
        done.push_back(each);
      } else {
        same->bottom = each.bottom;
      }
    }
    open.swap(next);
  }
  done.insert(done.end(), open.begin(), open.end());
  return done;
}

}  // namespace

bool DrawList::State::addSheet(const Picture::Spot& spot, const Vec2 (&corners)[4], const Rect& uv, const Rect& share,
                               Color tint) {
  const Vec2 from = corners[0], to = corners[2];
  if (!spot.cover || !spot.cover->hasParts() || corners[1] != Vec2{to.x, from.y} || from.x == to.x || from.y == to.y)
    return false;
  const Pass& pass = passes.back();
  const auto pixel = [&](Vec2 world) {
    return cornerOf(pass.target) + over(world - pass.view.min(), pass.view.size()) * sizeOf(pass.target);
  };
  const uint32_t color = packFaded(tint);
  const bool hides = color >> 24 == 255 && !current.multiply && !looks[current.look].dissolves;
  sheets.push_back(
      {spot.cover.get(), passes.size() - 1, batches.size(), pixel(from), pixel(to), uv, share, color, flash, hides});
  Rect white;
  for (const bool solid : {true, false}) {
    close();
    use(spot.texture, white);
    batches.back().solid = solid;
    batches.back().mind(color, flash);
  }
  close();
  return true;
}

void DrawList::State::cutSheets(const PixelRect& window) {
  Tiles tiles(window);
  for (size_t i = sheets.size(); i-- > 0;) {
    const Sheet& sheet = sheets[i];
    const Pass& pass = passes[sheet.pass];
    const std::vector<Patch> patches = cut(sheet, batches[sheet.batch].clip, tiles);
    const Vec2 size = sheet.to - sheet.from;
    const Vec2 unit = over(pass.view.size(), sizeOf(pass.target)), corner = cornerOf(pass.target);
    // Its own edges don't lie between tiles. The window's are missed by a hair, too thin for a pixel: llvmpipe takes
    // much longer for all that a rounding puts beyond them.
    const auto within = [](int tile, int start, int length, float a, float b) {
      constexpr float HAIR = 1.0f / 64;
      const auto low = static_cast<float>(start), high = static_cast<float>(start + length);
      const float edge = std::clamp(static_cast<float>(tile * TILE), low + HAIR, high - HAIR);
      return std::clamp(edge, std::min(a, b), std::max(a, b));
    };
    const auto withinX = [&](int tile) { return within(tile, window.x, window.width, sheet.from.x, sheet.to.x); };
    const auto withinY = [&](int tile) { return within(tile, window.y, window.height, sheet.from.y, sheet.to.y); };
    for (const bool solid : {true, false}) {
      Batch& batch = batches[sheet.batch + (solid ? 0 : 1)];
      batch.firstIndex = indices.size();
      for (const Patch& patch : patches) {
        if (patch.solid != solid) continue;
        const Vec2 low{withinX(patch.left), withinY(patch.bottom)};
        const Vec2 high{withinX(patch.right), withinY(patch.top)};
        const Vec2 a = over(low - sheet.from, size), b = over(high - sheet.from, size);
        const Rect uv{sheet.uv.x + sheet.uv.width * a.x, sheet.uv.y + sheet.uv.height * (1 - b.y),
                      sheet.uv.width * (b.x - a.x), sheet.uv.height * (b.y - a.y)};
        const Vec2 from = pass.view.min() + (low - corner) * unit, to = pass.view.min() + (high - corner) * unit;
        fill(batch, {from, {to.x, from.y}, to, {from.x, to.y}}, uv, sheet.color, sheet.flash);
      }
      batch.count = indices.size() - batch.firstIndex;
    }
  }
}

}  // namespace engine
