#pragma once

#include <functional>
#include <map>
#include <string>
#include <vector>

#include "engine/core/Content.h"

namespace engine {

// What a `pictures.json5` says about the pictures of its folder and of those below it:
//   { scale: 2, screen: 720, pictures: { panel: { borders: [72, 72, 72, 72], padding: [36, 36, 36, 48] },
//                           'items/lamp_beam': { pivot: [0, 48] } } }
// Lengths are in the pictures' units: from the left, the top, the right, the bottom.
struct ArtFolder {
  struct Note {
    std::vector<float> pivot, borders, padding;  // empty where nothing is said
  };
  float scale = 1;     // pixels that are drawn for each unit of an SVG
  float screen = 720;  // units that usually fill the height of the screen: decides how many of the pixels are used
  std::map<std::string, Note> pictures;

  // Finds a file of the content by its path, or gives an empty text.
  using FindFile = std::function<std::string(const std::string& path)>;
  // The notes for a picture, with its path below their folder. Throws a ContentError when they are broken.
  struct Found {
    float scale, screen;
    Note note;
  };
  static Found find(const std::string& picture, const FindFile& findFile);
  static void forgetAll();
};

}  // namespace engine
