#include "engine/render/Pixels.h"

#include <SDL.h>
#include <SDL_image.h>

#include <climits>
#include <cstdlib>
#include <stdexcept>

#include "engine/render/Texture.h"

namespace engine {
namespace {

struct FreeSurface {
  void operator()(SDL_Surface* surface) const { SDL_FreeSurface(surface); }
};
using Surface = std::unique_ptr<SDL_Surface, FreeSurface>;

Pixels toPixels(Surface loaded) {
  if (!loaded) throw std::runtime_error(SDL_GetError());
  Surface colors(SDL_ConvertSurfaceFormat(loaded.get(), SDL_PIXELFORMAT_RGBA32, 0));
  if (!colors) throw std::runtime_error(SDL_GetError());
  Pixels result(colors->w, colors->h);
  for (int y = 0; y < colors->h; ++y) {
    const auto* from = static_cast<const uint8_t*>(colors->pixels) + static_cast<ptrdiff_t>(y) * colors->pitch;
    std::copy_n(reinterpret_cast<const uint32_t*>(from), colors->w, result.row(y));
  }
  Texture::premultiply({reinterpret_cast<uint8_t*>(result.data.get()), result.count() * 4});
  return result;
}

// The number in an attribute of the file's first element, or 0.
float attribute(std::string_view element, std::string_view name) {
  const size_t at = element.find(" " + std::string(name) + "=\"");
  return at == element.npos ? 0 : std::strtof(element.data() + at + name.size() + 3, nullptr);
}

// Two bytes, the greater first.
int twoBytes(const std::string& bytes, size_t at) {
  if (at + 2 > bytes.size()) throw std::runtime_error("the picture is cut off");
  return static_cast<uint8_t>(bytes[at]) << 8 | static_cast<uint8_t>(bytes[at + 1]);
}

// What a JPEG's frame header says; before it stand any number of other segments.
int largestSideOfJpeg(const std::string& bytes) {
  for (size_t at = 2;;) {
    const int marker = twoBytes(bytes, at);
    const bool isFrame =
        marker >= 0xffc0 && marker <= 0xffcf && marker != 0xffc4 && marker != 0xffc8 && marker != 0xffcc;
    if (isFrame) return std::max(twoBytes(bytes, at + 5), twoBytes(bytes, at + 7));
    if (marker < 0xff00) throw std::runtime_error("this is no JPEG");
    at += 2 + static_cast<size_t>(twoBytes(bytes, at + 2));
  }
}

int largestSideOfPng(const std::string& bytes) {
  if (twoBytes(bytes, 16) || twoBytes(bytes, 20)) return INT_MAX;
  return std::max(twoBytes(bytes, 18), twoBytes(bytes, 22));
}

}  // namespace

Pixels decodeForeignPicture(const std::string& bytes, int largestSide) {
  const bool isPng = bytes.starts_with("\x89PNG"), isJpeg = bytes.starts_with("\xff\xd8");
  if (!isPng && !isJpeg) throw std::runtime_error("this is neither PNG nor JPEG");
  if ((isPng ? largestSideOfPng(bytes) : largestSideOfJpeg(bytes)) > largestSide) {
    throw std::runtime_error("the picture is too large");
  }
  SDL_RWops* data = SDL_RWFromConstMem(bytes.data(), static_cast<int>(bytes.size()));
  return toPixels(Surface(IMG_LoadTyped_RW(data, 1, isPng ? "PNG" : "JPG")));
}

Vec2 svgSize(const std::string& svg) {
  const size_t start = svg.find("<svg");
  const size_t end = svg.find('>', start);
  if (start == svg.npos || end == svg.npos) throw std::runtime_error("this is no SVG");
  const std::string_view element(svg.data() + start, end - start);
  const Vec2 size{attribute(element, "width"), attribute(element, "height")};
  if (!(size.x > 0 && size.y > 0)) throw std::runtime_error("the SVG gives no width and height");
  return size;
}

Pixels rasterise(const std::string& svg, float scale) {
  const Vec2 size = svgSize(svg);
  SDL_RWops* data = SDL_RWFromConstMem(svg.data(), static_cast<int>(svg.size()));
  Surface drawn(IMG_LoadSizedSVG_RW(data, static_cast<int>(std::ceil(size.x * scale)),
                                    static_cast<int>(std::ceil(size.y * scale))));
  SDL_RWclose(data);
  return toPixels(std::move(drawn));
}

Pixels decodePicture(const std::string& file) { return toPixels(Surface(IMG_Load(file.c_str()))); }

void writePng(const Pixels& pixels, const std::string& file) {
  const Surface surface(SDL_CreateRGBSurfaceWithFormatFrom(pixels.data.get(), pixels.width, pixels.height, 32,
                                                           pixels.width * 4, SDL_PIXELFORMAT_XBGR8888));
  if (!surface || IMG_SavePNG(surface.get(), file.c_str())) {
    throw std::runtime_error("could not write the picture " + file + ": " + SDL_GetError());
  }
}

}  // namespace engine
