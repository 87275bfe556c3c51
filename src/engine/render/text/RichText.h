#pragma once

#include <cstdint>
#include <string_view>
#include <vector>

#include "engine/core/Math.h"

namespace engine {

class Picture;

// A text without its tags: what remains to be shown, and how each character looks.
struct RichText {
  struct Character {
    uint32_t code = 0;
    int unit = 0;                // its place among the characters that show, in 16-bit units
    float size = 1;              // in sizes of the text
    uint16_t color = 0;          // in `colors`; 0 is the text's own
    Picture* picture = nullptr;  // shown instead of the character
  };
  std::vector<Character> characters;
  std::vector<Color> colors{Color()};
  int length = 0;  // in 16-bit units

  // `textSize` is what absolute sizes in tags are compared with. Not rich: tags are text like any other.
  RichText(std::string_view text, float textSize, bool rich);

 private:
  bool readTag(std::string_view tag);
  float textSize_;
  std::vector<float> sizes_{1};
  std::vector<uint16_t> colorsInside_{0};
};

}  // namespace engine
