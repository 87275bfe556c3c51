#include "engine/render/Atlas.h"

#include <algorithm>

#include "engine/render/DrawState.h"

namespace engine {

constexpr int PAGE_WIDTH = 2048, PAGE_HEIGHT = 1360;  // one is enough for most levels: a second takes long to make

namespace {

constexpr int SIDE = Texture::MIPMAP_GRID;  // of the white corner

struct Rows {
  int first, end;
};

// Those that show something, and a clear one on either side, which stands for all beyond it.
Rows rowsSeen(const Pixels& pixels) {
  const auto isClear = [&](int row) {
    const uint32_t* start = pixels.row(row);
    return std::all_of(start, start + pixels.width, [](uint32_t pixel) { return pixel == 0; });
  };
  Rows rows{0, pixels.height};
  while (rows.first + 2 < rows.end && isClear(rows.first + 1) && isClear(rows.first)) ++rows.first;
  while (rows.first + 2 < rows.end && isClear(rows.end - 2) && isClear(rows.end - 1)) --rows.end;
  return rows;
}

}  // namespace

std::vector<Atlas::Step> Atlas::wholePage() { return {{0, SIDE, PAGE_WIDTH}}; }

Atlas::Spot Atlas::add(const AtlasBlock& picture, int skipped) {
  const float scale = skipped ? 0.5f : 1.0f, margin = AtlasBlock::MARGIN * scale;
  const auto spot = [&](Texture& texture, int x, int y) {
    return Spot{&texture,
                texture.uv(static_cast<float>(x) + margin, static_cast<float>(y) + margin,
                           static_cast<float>(picture.width) * scale, static_cast<float>(picture.height) * scale)};
  };
  const Pixels* levels = &picture.levels[static_cast<size_t>(skipped)];
  const int width = levels->width, height = levels->height;
  if (AtlasBlock::isBig(picture.width, picture.height)) {  // landscapes are clear above their hills
    const auto [first, end] = rowsSeen(*levels);
    Texture& texture =
        *new Texture(width, end - first, Texture::Format::Color, Texture::Filter::Linear, Texture::Unfilled{});
    big_.push_back({std::unique_ptr<Texture>(&texture)});
    texture.upload(0, 0, 0, width, end - first, reinterpret_cast<const uint8_t*>(levels->row(first)));
    return spot(texture, 0, -first);
  }
  int x = 0, y = 0;
  auto page = std::find_if(pages_.begin(), pages_.end(), [&](Page& each) { return place(each, width, height, x, y); });
  if (page == pages_.end()) {
    const int least = pages_.empty() ? PAGE_HEIGHT : PAGE_HEIGHT / 2;  // the last one stays half empty
    pages_.push_back(newPage(std::max(least, height + SIDE)));
    page = pages_.end() - 1;
    place(*page, width, height, x, y);
  }
  for (int level = 0; level < Texture::MIPMAP_LEVELS; ++level) {
    const Pixels& pixels = levels[level];
    page->texture->upload(level, x >> level, y >> level, pixels.width, pixels.height, pixels.bytes().data());
  }
  return spot(*page->texture, x, y);
}

// The first page stays for the pictures of the next scene.
void Atlas::clear() {
  big_.clear();
  if (pages_.empty()) return;
  pages_.resize(1);
  pages_[0].edge = wholePage();
}

std::vector<const Texture*> Atlas::dropUnseen(const DrawList::State& frame) {
  constexpr size_t ROOM = 8;  // a level never has to read one again
  constexpr int FRAMES = 120;
  std::vector<const Texture*> gone;
  if (big_.size() <= ROOM) return gone;
  for (Big& each : big_) {
    const bool isSeen = std::any_of(frame.batches.begin(), frame.batches.end(),
                                    [&](const auto& batch) { return batch.texture == each.texture->id_; });
    each.unseen = isSeen ? 0 : each.unseen + 1;
    if (each.unseen > FRAMES) gone.push_back(each.texture.get());
  }
  std::erase_if(big_, [](const Big& each) { return each.unseen > FRAMES; });
  return gone;
}

// Its first corner is white.
Atlas::Page Atlas::newPage(int height) {
  std::unique_ptr<Texture> texture(
      new Texture(PAGE_WIDTH, height, Texture::Format::Color, Texture::Filter::Mipmap, Texture::Unfilled{}));
  const std::vector<uint8_t> white(SIDE * SIDE * 4, 255);
  texture->update(0, 0, SIDE, SIDE, white);
  texture->white_ = texture->uv(SIDE / 2.0f, SIDE / 2.0f, 0, 0).min();
  return {std::move(texture), wholePage()};
}

// As far up as it goes.
bool Atlas::place(Page& page, int width, int height, int& x, int& y) {
  std::vector<Step>& edge = page.edge;
  size_t best = edge.size();
  y = page.texture->height() - height;
  for (size_t i = 0; i < edge.size() && edge[i].x + width <= PAGE_WIDTH; ++i) {
    int top = 0;
    for (size_t j = i; j < edge.size() && edge[j].x < edge[i].x + width; ++j) top = std::max(top, edge[j].y);
    if (top > y || (top == y && best < edge.size())) continue;
    y = top;
    best = i;
  }
  if (best == edge.size()) return false;
  x = edge[best].x;
  const int end = x + width;
  auto next = edge.begin() + static_cast<ptrdiff_t>(best);
  while (next != edge.end() && next->x + next->width <= end) next = edge.erase(next);
  if (next != edge.end()) {
    next->width -= end - next->x;
    next->x = end;
  }
  edge.insert(next, {x, y + height, width});
  return true;
}

}  // namespace engine
