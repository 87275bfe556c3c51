#pragma once

#include <bitset>
#include <memory>
#include <vector>

#include "engine/render/AtlasBlock.h"

namespace engine {

// Puts many pictures on few textures, so that they can be drawn together. Big ones get a texture of their own.
class Atlas {
 public:
  struct Spot {
    Texture* texture = nullptr;
    Rect uv;
    int x = 0, y = 0, width = 0, height = 0;  // pixels, with its margins
  };
  // Leaves out the first `skipped` (0 or 1) of its copies.
  Spot add(const AtlasBlock& picture, int skipped);
  // Whether it would take more memory than a level needs: then pictures that nobody sees should go first.
  bool isCrowdedBy(const AtlasBlock& picture, int skipped);
  void remove(const Spot& spot);
  void clear();

 private:
  static constexpr int PAGE_WIDTH = 2048, CELL = Texture::MIPMAP_GRID;
  using Row = std::bitset<PAGE_WIDTH / CELL>;
  struct Page {
    std::unique_ptr<Texture> texture;
    std::vector<Row> taken;  // cells
  };
  static Page newPage(int height);
  static void clear(Page& page);
  static bool find(const Page& page, int width, int height, int& x, int& y);
  static void mark(Page& page, const Spot& spot, bool isTaken);

  std::vector<Page> pages_;
  std::vector<std::unique_ptr<Texture>> big_;
};

}  // namespace engine
