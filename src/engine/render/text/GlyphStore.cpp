#include "engine/render/text/GlyphStore.h"

#include <ft2build.h>
#include FT_FREETYPE_H
#include FT_GLYPH_H
#include FT_OUTLINE_H
#include FT_STROKER_H

#include <cmath>

#include "engine/core/Time.h"
#include "engine/render/Texture.h"
#include "engine/render/text/Face.h"

namespace engine {

namespace {

constexpr int PAGE = 1024;      // pixels a side
constexpr size_t PAGES = 8;     // before the store starts afresh
constexpr float LARGEST = 400;  // larger letters are stretched

uint64_t keyOf(const GlyphStore::Wanted& wanted) {
  const auto size = static_cast<uint64_t>(std::lround(wanted.size * 4));        // up to 1600
  const auto outline = static_cast<uint64_t>(std::lround(wanted.outline * 4));  // up to 1023
  return static_cast<uint64_t>(wanted.face->id()) << 48 | static_cast<uint64_t>(wanted.glyph & 0xffff) << 32 |
         size << 16 | outline << 4 | static_cast<uint64_t>(wanted.shift) << 1 | (wanted.fitted ? 1 : 0);
}

}  // namespace

GlyphStore& GlyphStore::get() {
  static auto* store = new GlyphStore;  // its textures must not outlive the graphics context's last moments
  return *store;
}

float GlyphStore::sizeNear(float pixels) {
  const float wanted = std::clamp(pixels, 1.0f, LARGEST);
  const float step = std::max(0.25f, std::exp2(std::floor(std::log2(wanted))) / 64);
  return std::round(wanted / step) * step;
}

const GlyphStore::Image& GlyphStore::image(const Wanted& wanted) {
  if (overflowFrame_ >= 0 && overflowFrame_ != Time::frame()) {  // what this frame drew so far is on its way already
    overflowFrame_ = -1;
    images_.clear();
    pages_.clear();
  }
  const uint64_t key = keyOf(wanted);
  const auto it = images_.find(key);
  return it != images_.end() ? it->second : images_.emplace(key, draw(wanted)).first->second;
}

GlyphStore::Image GlyphStore::draw(const Wanted& wanted) {
  FT_Face face = wanted.face->outlines();
  FT_Set_Char_Size(face, 0, static_cast<FT_F26Dot6>(std::lround(wanted.size * 64)), 72, 72);
  const FT_Int32 flags = FT_LOAD_NO_BITMAP | (wanted.fitted ? FT_LOAD_TARGET_LIGHT : FT_LOAD_NO_HINTING);
  FT_Glyph glyph = nullptr;
  if (FT_Load_Glyph(face, wanted.glyph, flags) || FT_Get_Glyph(face->glyph, &glyph)) return {};
  if (wanted.outline > 0) {
    FT_Stroker stroker = nullptr;
    FT_Stroker_New(face->glyph->library, &stroker);
    FT_Stroker_Set(stroker, std::lround(wanted.outline * 64), FT_STROKER_LINECAP_ROUND, FT_STROKER_LINEJOIN_ROUND, 0);
    FT_Glyph_StrokeBorder(&glyph, stroker, false, true);
    FT_Stroker_Done(stroker);
  }
  FT_Vector shift{wanted.shift * 16, 0};
  Image image;
  if (!FT_Glyph_To_Bitmap(&glyph, FT_RENDER_MODE_NORMAL, &shift, true)) {
    const auto* drawn = reinterpret_cast<FT_BitmapGlyph>(glyph);
    const int width = static_cast<int>(drawn->bitmap.width), height = static_cast<int>(drawn->bitmap.rows);
    if (width > 0 && height > 0 && width + 2 <= PAGE && height + 2 <= PAGE) {
      // A clear pixel all round: neighbours must not shine through where a letter stands between pixels.
      std::vector<uint8_t> pixels(static_cast<size_t>(width + 2) * static_cast<size_t>(height + 2));
      for (int row = 0; row < height; ++row) {
        const uint8_t* from = drawn->bitmap.buffer + row * drawn->bitmap.pitch;
        std::copy(from, from + width, pixels.begin() + (row + 1) * (width + 2) + 1);
      }
      int x = 0, y = 0;
      Page& page = place(width + 2, height + 2, x, y);
      page.texture->update(x, y, width + 2, height + 2, pixels);
      image.texture = page.texture.get();
      image.size = {static_cast<float>(width + 2), static_cast<float>(height + 2)};
      image.corner = {static_cast<float>(drawn->left - 1), static_cast<float>(drawn->top + 1)};
      image.uv = page.texture->uv(static_cast<float>(x), static_cast<float>(y), image.size.x, image.size.y);
    }
  }
  FT_Done_Glyph(glyph);
  return image;
}

GlyphStore::Page& GlyphStore::place(int width, int height, int& x, int& y) {
  for (auto& page : pages_) {
    Page::Shelf* best = nullptr;
    for (Page::Shelf& shelf : page->shelves) {
      const bool fits = shelf.height >= height && shelf.height <= height + height / 4 + 2 && shelf.used + width <= PAGE;
      if (fits && (!best || shelf.height < best->height)) best = &shelf;
    }
    if (!best && page->top + height <= PAGE) {
      best = &page->shelves.emplace_back(Page::Shelf{page->top, height, 0});
      page->top += height;
    }
    if (!best) continue;
    x = best->used;
    y = best->y;
    best->used += width;
    return *page;
  }
  if (pages_.size() >= PAGES) overflowFrame_ = Time::frame();
  pages_.push_back(std::make_unique<Page>());
  pages_.back()->texture = std::make_unique<Texture>(PAGE, PAGE, Texture::Format::Mask);
  return place(width, height, x, y);
}

}  // namespace engine
