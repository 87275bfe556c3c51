#include "engine/render/Atlas.h"

#include <algorithm>

namespace engine {

constexpr int PAGE_SIZE = 2048;

Atlas::Spot Atlas::add(const AtlasBlock& picture, int skipped) {
  const Pixels* levels = &picture.levels[static_cast<size_t>(skipped)];
  const int width = levels->width, height = levels->height;
  int x = 0, y = 0;
  Texture* texture = nullptr;
  const bool big = AtlasBlock::isBig(picture.width, picture.height);
  if (big) {
    big_.emplace_back(new Texture(width, height, Texture::Format::Color, Texture::Filter::Linear, Texture::Unfilled{}));
    texture = big_.back().get();
  } else {
    auto page =
        std::find_if(pages_.begin(), pages_.end(), [&](Page& each) { return place(each, width, height, x, y); });
    if (page == pages_.end()) {
      pages_.push_back(newPage());
      page = pages_.end() - 1;
      place(*page, width, height, x, y);
    }
    texture = page->texture.get();
  }
  for (int level = 0; level < (big ? 1 : Texture::MIPMAP_LEVELS); ++level) {
    const Pixels& pixels = levels[level];
    texture->upload(level, x >> level, y >> level, pixels.width, pixels.height, pixels.bytes().data());
  }
  const float scale = skipped ? 0.5f : 1.0f, margin = AtlasBlock::MARGIN * scale;
  return {texture, texture->uv(static_cast<float>(x) + margin, static_cast<float>(y) + margin,
                               static_cast<float>(picture.width) * scale, static_cast<float>(picture.height) * scale)};
}

// Its first corner is white.
Atlas::Page Atlas::newPage() {
  std::unique_ptr<Texture> texture(
      new Texture(PAGE_SIZE, PAGE_SIZE, Texture::Format::Color, Texture::Filter::Mipmap, Texture::Unfilled{}));
  constexpr int SIDE = Texture::MIPMAP_GRID;
  const std::vector<uint8_t> white(SIDE * SIDE * 4, 255);
  texture->update(0, 0, SIDE, SIDE, white);
  texture->white_ = texture->uv(SIDE / 2.0f, SIDE / 2.0f, 0, 0).min();
  return {std::move(texture), {{0, SIDE, SIDE}}, SIDE};
}

// On the lowest shelf that has room, or on a new one.
bool Atlas::place(Page& page, int width, int height, int& x, int& y) {
  Shelf* best = nullptr;
  for (Shelf& shelf : page.shelves) {
    const bool fits = shelf.height >= height && shelf.used + width <= PAGE_SIZE;
    if (fits && (!best || shelf.height < best->height)) best = &shelf;
  }
  const bool wasteful = best && best->height > height * 3 / 2 + Texture::MIPMAP_GRID;
  if ((!best || wasteful) && page.used + height <= PAGE_SIZE) {
    best = &page.shelves.emplace_back(Shelf{page.used, height, 0});
    page.used += height;
  }
  if (!best) return false;
  x = best->used;
  y = best->y;
  best->used += width;
  return true;
}

}  // namespace engine
