#pragma once

#include <cstdint>
#include <memory>
#include <string>

#include "engine/core/Content.h"
#include "engine/core/Math.h"

namespace engine {

class Cover;
class Texture;

// A picture from content/art/: an SVG, PNG or JPEG, held in a texture that it may share with others. Sizes are in the
// picture's own units; in a level 100 of them are one world unit, in interfaces one is one unit of the canvas. The
// nearest pictures.json5 (see ArtFolder.h) gives pivots, borders and padding.
class Picture {
 public:
  // Path without the ending; a striking stand-in when it is missing. The pointer is good for the whole process.
  static Picture* get(const std::string& name);
  static int missing();  // how many had no readable file; the test that loads all content wants none

  const std::string& name() const { return name_; }
  Vec2 size() const { return size_; }
  Vec2 pivot() const { return pivot_; }  // from the upper left corner, y down; the centre unless content says else
  float unitsPerWorldUnit() const { return 100.0f; }
  // Where it lies around an object in a level: world units, the pivot at (0, 0), y up.
  Rect worldRect() const;

  // Its pixels on the graphics chip, asked for anew in each frame. They get there when it is drawn and leave with the
  // scene, or when others need the room and nobody sees it.
  struct Spot {
    Texture* texture = nullptr;          // none without a graphics context
    Rect uv;                             // y down
    std::shared_ptr<const Cover> cover;  // of large ones
  };
  const Spot& spot() const {
    seen_ = frame_;
    if (!spot_.texture) bring();
    return spot_;
  }

  struct Borders {
    float left = 0, top = 0, right = 0, bottom = 0;
  };
  Borders borders;  // what keeps its size when the picture is stretched. All 0: it stretches whole
  Borders padding;  // what a panel or button keeps free around its content

 private:
  friend class PictureLoader;
  friend class OwnPicture;
  void bring() const;
  mutable Spot spot_;
  mutable uint32_t seen_ = 0;         // the last frame that showed it
  static inline uint32_t frame_ = 0;  // that is drawn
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
