#pragma once

#include <memory>
#include <vector>

#include "engine/render/AtlasBlock.h"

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
  std::vector<std::unique_ptr<Texture>> big_;
};

}  // namespace engine
