#pragma once

#include <memory>
#include <vector>

#include "engine/render/AtlasBlock.h"
#include "engine/render/DrawList.h"

namespace engine {

// Puts many pictures on few textures, so that they can be drawn together. Big ones get a texture of their own.
class Atlas {
 public:
  struct Spot {
    Texture* texture;
    Rect uv;
  };
  // Leaves out the first `skipped` (0 or 1) of its copies.
  Spot add(const AtlasBlock& picture, int skipped);
  void clear();
  // The hub has more backdrops than memory should hold: takes away those that no frame has shown for a while, and says
  // which. Told of each frame.
  std::vector<const Texture*> dropUnseen(const DrawList::State& frame);

 private:
  struct Step {
    int x, y, width;
  };
  struct Page {
    std::unique_ptr<Texture> texture;
    std::vector<Step> edge;  // where the free room begins, from left to right
  };
  static Page newPage(int height);
  static std::vector<Step> wholePage();
  static bool place(Page& page, int width, int height, int& x, int& y);

  std::vector<Page> pages_;
  struct Big {
    std::unique_ptr<Texture> texture;
    int unseen = 0;  // frames
  };
  std::vector<Big> big_;
};

}  // namespace engine
