#pragma once

#include <string>

#include "engine/core/Content.h"
#include "engine/core/Math.h"

namespace engine {

class Texture;

// A picture from content/art/: an SVG, PNG or JPEG, held in a texture that it may share with others. Sizes are in the
// picture's own units; in a level 100 of them are one world unit, in interfaces one is one unit of the canvas.
class Picture {
 public:
  static Picture* get(const std::string& name);  // path without the ending; a striking stand-in when it is missing

  const std::string& name() const { return name_; }
  Vec2 size() const { return size_; }
  Vec2 pivot() const { return pivot_; }        // from the upper left corner, y down; the centre unless content says else
  float unitsPerWorldUnit() const { return 100.0f; }

  Texture* texture = nullptr;
  Rect uv;                                     // y down
  // Widths that keep their size when the picture is stretched: left, top, right, bottom. All 0: it stretches whole.
  struct Borders { float left = 0, top = 0, right = 0, bottom = 0; } borders;

 private:
  friend class PictureLoader;
  std::string name_;
  Vec2 size_, pivot_;
};

template <>
struct ContentValue<Picture*> : detail::PlainValue<Picture*> {
  static void read(Picture*& out, const Content& in, Linker&) {
    out = in.value.isNull() ? nullptr : Picture::get(in.text());
  }
};

}  // namespace engine
