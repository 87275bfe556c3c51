#pragma once

#include <cstdint>
#include <memory>
#include <unordered_map>
#include <vector>

#include "engine/core/Math.h"

namespace engine {

class Face;
class Texture;

// Pictures of letters, each made in the size in which it shows, so that it is sharp. Main thread, with a graphics
// context.
class GlyphStore {
 public:
  static GlyphStore& get();

  struct Image {
    const Texture* texture = nullptr;  // none: a blank
    Rect uv;
    Vec2 corner;  // upper left, from the letter's origin on the baseline, in pixels, y up
    Vec2 size;    // pixels
  };
  struct Wanted {
    const Face* face = nullptr;
    uint32_t glyph = 0;
    float size = 0;       // pixels an em; one of those that sizeNear() gives
    float outline = 0;    // pixels that it grows on all sides
    int shift = 0;        // quarters of a pixel to the right
    bool fitted = false;  // horizontal strokes lie on whole pixels: for small letters that stand on them too
  };
  // Good until the next frame.
  const Image& image(const Wanted& wanted);

  // A size so close that nobody sees the difference: letters that grow must not fill the store.
  static float sizeNear(float pixels);

 private:
  struct Page {
    std::unique_ptr<Texture> texture;
    struct Shelf {
      int y, height, used;
    };
    std::vector<Shelf> shelves;
    int top = 0;
  };
  Image draw(const Wanted& wanted);
  // Finds room on some page; the texture and the upper left corner.
  Page& place(int width, int height, int& x, int& y);

  std::vector<std::unique_ptr<Page>> pages_;
  std::unordered_map<uint64_t, Image> images_;
  int64_t overflowFrame_ = -1;  // the store starts afresh in a later frame than this one
};

}  // namespace engine
