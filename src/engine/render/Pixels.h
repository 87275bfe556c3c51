#pragma once

#include <cstdint>
#include <memory>
#include <span>
#include <string>

#include "engine/core/Math.h"

namespace engine {

// A picture in memory: rows from the top, four bytes a pixel, colours multiplied by alpha.
struct Pixels {
  Pixels() = default;
  Pixels(int width, int height)  // not filled
      : width(width), height(height), data(std::make_unique_for_overwrite<uint32_t[]>(count())) {}

  size_t count() const { return static_cast<size_t>(width) * static_cast<size_t>(height); }
  uint32_t* row(int y) { return data.get() + static_cast<size_t>(y) * static_cast<size_t>(width); }
  const uint32_t* row(int y) const { return data.get() + static_cast<size_t>(y) * static_cast<size_t>(width); }
  std::span<const uint8_t> bytes() const { return {reinterpret_cast<const uint8_t*>(data.get()), count() * 4}; }

  int width = 0, height = 0;
  std::unique_ptr<uint32_t[]> data;
};

// These throw a runtime_error that says what is wrong.
Vec2 svgSize(const std::string& svg);                   // in its own units
Pixels rasterise(const std::string& svg, float scale);  // `scale` pixels for each unit
Pixels decodePicture(const std::string& file);          // PNG or JPEG
// The same out of bytes that nobody has checked. Larger ones are refused before they take any memory.
Pixels decodeForeignPicture(const std::string& bytes, int largestSide);
void writePng(const Pixels& pixels, const std::string& file);  // without alpha

}  // namespace engine
