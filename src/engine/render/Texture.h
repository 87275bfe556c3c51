#pragma once

#include <cstdint>
#include <span>

#include "engine/core/Math.h"

namespace engine {

// Pixels on the graphics chip, for DrawList's quads and meshes. Rows run from the top down, like all `uv`s.
//
// Colours are stored already multiplied by their alpha. Everything is blended that way, and edges stay free of rims
// when a picture is drawn between pixels or smaller than it is; premultiply() turns the usual kind into it.
//
// Without a graphics context a texture has its size and nothing else, so that texts can be measured.
class Texture {
 public:
  enum class Format : uint8_t {
    Color,  // four bytes a pixel: red, green, blue, alpha
    Mask,   // one byte a pixel, drawn as white of that alpha: glyphs
  };
  enum class Filter : uint8_t {
    Nearest,
    Linear,  // for sizes from half of its own upwards
    Mipmap,  // also for far smaller ones: keeps halved copies. Parts begin and end at multiples of MIPMAP_GRID
             // (the copies lie below the pixels: to choose one for every pixel of the screen takes a processor long)
  };
  static constexpr int MIPMAP_GRID = 8, MIPMAP_LEVELS = 4;  // down to an eighth

  // Without pixels it is transparent all over.
  Texture(int width, int height, Format format = Format::Color, Filter filter = Filter::Linear,
          std::span<const uint8_t> pixels = {});
  ~Texture();
  Texture(const Texture&) = delete;
  Texture& operator=(const Texture&) = delete;

  // Replaces a part, given from its upper left corner; `pixels` holds its rows without gaps.
  void update(int x, int y, int width, int height, std::span<const uint8_t> pixels);

  int width() const { return width_; }
  int height() const { return height_; }
  Format format() const { return format_; }
  Filter filter() const { return filter_; }
  // The `uv` of a part given in pixels.
  Rect uv(float x, float y, float width, float height) const {
    return {x / static_cast<float>(width_), y / static_cast<float>(rows()), width / static_cast<float>(width_),
            height / static_cast<float>(rows())};
  }
  // Where a halved copy has what lies at this `uv`: the `uv` * scale + start.
  struct Copy {
    float scale;
    Vec2 start;
  };
  Copy copy(int level) const;
  // Pixels that `uv` spans, all copies included.
  Vec2 span() const { return {static_cast<float>(width_), static_cast<float>(rows())}; }

  static uint32_t changes() { return changes_; }  // how often any got other pixels

  // Room for colours in the driver's texture that is bound.
  static void allocateColors(int width, int height);
  static void premultiply(std::span<uint8_t> colorPixels);
  // The mean of each 2 x 2 pixels of `bytes` bytes.
  static void halve(const uint8_t* pixels, int width, int height, int bytes, uint8_t* result);

 private:
  friend class Atlas;
  friend class DrawList;
  friend class Painter;
  struct Unfilled {};
  Texture(int width, int height, Format format, Filter filter, Unfilled);
  void upload(int level, int x, int y, int width, int height, const uint8_t* pixels);  // measured in that level
  int rows() const { return filter_ == Filter::Mipmap ? height_ + height_ / 2 : height_; }
  int firstColumn(int level) const { return level < 2 ? 0 : width_ - (width_ >> (level - 1)); }

  static inline uint32_t changes_ = 0;
  uint32_t id_ = 0;     // the driver's; 0 without a context
  Vec2 white_{-1, -1};  // `uv` of a white pixel, which saves plain areas a change of texture; negative: it has none
  int width_, height_;
  Format format_;
  Filter filter_;
};

}  // namespace engine
