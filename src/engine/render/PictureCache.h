#pragma once

#include <string>

#include "engine/render/AtlasBlock.h"

namespace engine {

// SVGs as pixels, drawn by the build: the game starts in a moment instead of drawing them all. An entry holds for one
// text of the SVG and one scale.
class PictureCache {
 public:
  explicit PictureCache(std::string folder) : folder_(std::move(folder)) {}

  bool has(const std::string& picture, const std::string& svg, float scale) const;
  // Empty when it has none. The first `skipped` levels stay empty, which saves most of the time.
  AtlasBlock load(const std::string& picture, const std::string& svg, float scale, int skipped) const;
  void save(const std::string& picture, const std::string& svg, float scale, const AtlasBlock& block) const;

 private:
  std::string file(const std::string& picture) const { return folder_ + "/" + picture + ".pixels"; }
  std::string folder_;
};

}  // namespace engine
