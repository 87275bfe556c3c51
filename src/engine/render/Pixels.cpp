#include "engine/render/Pixels.h"

#include <SDL.h>
#include <SDL_image.h>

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

}  // namespace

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
