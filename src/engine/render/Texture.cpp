/*
 * Creates the driver's texture, fills parts of it and keeps the halved copies of a Mipmap one in
 * step. The constructors allocate first; given pixels then go through update(), which checks them,
 * makes the copies with halve() and hands each level to upload(). The copies share one image with
 * the full picture, in a strip below it, and copy() tells how to get there. Where GraphicsContext
 * draws on the processor, colours are held and sent blue first.
 */
#include "engine/render/Texture.h"

#include <epoxy/gl.h>

#include <algorithm>
#include <memory>
#include <stdexcept>
#include <vector>

#include "engine/render/GraphicsContext.h"

namespace engine {
namespace {

// A part on the grid can be halved three times without a remainder: 8, 4, 2, 1.
static_assert(Texture::MIPMAP_GRID == 1 << (Texture::MIPMAP_LEVELS - 1));

int bytesPerPixel(Texture::Format format) { return format == Texture::Format::Color ? 4 : 1; }

// Blue first, as screens have it.
std::unique_ptr<uint32_t[]> turnedAround(const uint8_t* pixels, size_t count) {
  auto result = std::make_unique_for_overwrite<uint32_t[]>(count);
  for (size_t i = 0; i < count; ++i, pixels += 4) {
    // Opaque red, 255 0 0 255, becomes 0xFFFF0000.
    result[i] = static_cast<uint32_t>(pixels[2] | pixels[1] << 8 | pixels[0] << 16) | static_cast<uint32_t>(pixels[3])
                                                                                          << 24;
  }
  return result;
}

int levels(Texture::Filter filter) { return filter == Texture::Filter::Mipmap ? Texture::MIPMAP_LEVELS : 1; }

}  // namespace

Texture::Texture(int width, int height, Format format, Filter filter, Unfilled)
    : width_(width), height_(height), format_(format), filter_(filter) {
  // Leaves id_ at 0, by which the destructor, update() and upload() skip the driver.
  if (!GraphicsContext::isOpen()) return;
  const GLint smooth = filter == Filter::Nearest ? GL_NEAREST : GL_LINEAR;
  glGenTextures(1, &id_);
  glBindTexture(GL_TEXTURE_2D, id_);
  glTexParameteri(GL_TEXTURE_2D, GL_TEXTURE_MAG_FILTER, smooth);
  // GL's default here expects mipmap levels of its own; this texture has one level, whatever the
  // filter.
  glTexParameteri(GL_TEXTURE_2D, GL_TEXTURE_MIN_FILTER, smooth);
  glTexParameteri(GL_TEXTURE_2D, GL_TEXTURE_WRAP_S, GL_CLAMP_TO_EDGE);
  glTexParameteri(GL_TEXTURE_2D, GL_TEXTURE_WRAP_T, GL_CLAMP_TO_EDGE);
  if (format == Format::Color) {
    allocateColors(width, rows());
    return;
  }
  glTexStorage2D(GL_TEXTURE_2D, 1, GL_R8, width, rows());
  // The one byte is read as red, green, blue and alpha alike: white already multiplied by that
  // alpha.
  for (const GLenum channel : {GL_TEXTURE_SWIZZLE_G, GL_TEXTURE_SWIZZLE_B, GL_TEXTURE_SWIZZLE_A}) {
    glTexParameteri(GL_TEXTURE_2D, channel, GL_RED);
  }
}

// Works on the bound texture, whose contents are undefined until something is uploaded.
void Texture::allocateColors(int width, int height) {
  if (GraphicsContext::drawsOnProcessor()) {
    glTexImage2D(GL_TEXTURE_2D, 0, GL_BGRA_EXT, width, height, 0, GL_BGRA_EXT, GL_UNSIGNED_BYTE, nullptr);
  } else {
    glTexStorage2D(GL_TEXTURE_2D, 1, GL_RGBA8, width, height);
  }
}

Texture::Texture(int width, int height, Format format, Filter filter, std::span<const uint8_t> pixels)
    : Texture(width, height, format, filter, Unfilled{}) {
  if (!pixels.empty()) {
    // The other constructor has finished by now, so if this throws, the destructor still frees the
    // driver's texture.
    update(0, 0, width, height, pixels);
    return;
  }
  // Fresh storage has undefined contents, so zeros are sent. One buffer of the full size is enough
  // for the smaller levels too.
  const std::vector<uint8_t> nothing(static_cast<size_t>(width) * static_cast<size_t>(height) *
                                     static_cast<size_t>(bytesPerPixel(format)));
  for (int level = 0; level < levels(filter); ++level) {
    upload(level, 0, 0, width >> level, height >> level, nothing.data());
  }
}

Texture::~Texture() {
  if (id_) glDeleteTextures(1, &id_);
}

void Texture::update(int x, int y, int width, int height, std::span<const uint8_t> pixels) {
  const int bytes = bytesPerPixel(format_);
  // Checked before looking at id_, so that a wrong call throws without a graphics context as well.
  if (x < 0 || y < 0 || width < 0 || height < 0 || x + width > width_ || y + height > height_ ||
      pixels.size() != static_cast<size_t>(width) * static_cast<size_t>(height) * static_cast<size_t>(bytes)) {
    throw std::invalid_argument("a texture's part and its pixels do not fit");
  }
  if (filter_ == Filter::Mipmap &&
      (x % MIPMAP_GRID || y % MIPMAP_GRID || width % MIPMAP_GRID || height % MIPMAP_GRID)) {
    throw std::invalid_argument("a part of a texture with halved copies must lie on their grid");
  }
  if (!id_ || pixels.empty()) return;
  upload(0, x, y, width, height, pixels.data());
  std::vector<uint8_t> larger, smaller;
  const uint8_t* last = pixels.data();
  for (int level = 1; level < levels(filter_); ++level) {
    // A quarter per level: 64 x 64 colours take 16384 bytes, then 4096, 1024 and 256.
    smaller.resize(pixels.size() >> 2 * level);
    halve(last, width >> (level - 1), height >> (level - 1), bytes, smaller.data());
    upload(level, x >> level, y >> level, width >> level, height >> level, smaller.data());
    // The next halve() still reads this copy, so it moves to `larger`, and the buffer from the
    // level before is reused for the result.
    larger.swap(smaller);
    last = larger.data();
  }
}

void Texture::upload(int level, int x, int y, int width, int height, const uint8_t* pixels) {
  if (!id_) return;
  ++changes_;
  if (level > 0) {  // below the whole picture, side by side
    // For 512 x 256 the copies start at columns 0, 256 and 384 of row 256.
    x += firstColumn(level);
    y += height_;
  }
  glBindTexture(GL_TEXTURE_2D, id_);
  // GL by default expects rows to start at multiples of four bytes; those of a Mask follow each
  // other without gaps at any width.
  glPixelStorei(GL_UNPACK_ALIGNMENT, 1);
  if (format_ == Format::Color && GraphicsContext::drawsOnProcessor()) {
    // At a width of 2048 that makes 32 rows; a row wider than 65536 still goes as one.
    const int most = std::max(65536 / width, 1);  // rows at once: fresh memory for a whole backdrop takes long
    for (int row = 0; row < height; row += most) {
      const int rows = std::min(most, height - row);
      const auto turned = turnedAround(pixels + static_cast<ptrdiff_t>(row) * width * 4,
                                       static_cast<size_t>(width) * static_cast<size_t>(rows));
      glTexSubImage2D(GL_TEXTURE_2D, 0, x, y + row, width, rows, GL_BGRA_EXT, GL_UNSIGNED_BYTE, turned.get());
    }
  } else {
    glTexSubImage2D(GL_TEXTURE_2D, 0, x, y, width, height, format_ == Format::Color ? GL_RGBA : GL_RED,
                    GL_UNSIGNED_BYTE, pixels);
  }
}

Texture::Copy Texture::copy(int level) const {
  if (level == 0) return {1, {}};
  // Level 2 of 512 x 256 has the scale 0.25 and the start (0.5, 256/384). The picture's lower
  // right corner, (1, 256/384), lands at pixel (384, 320), where that copy ends.
  return {1 / static_cast<float>(1 << level),
          uv(static_cast<float>(firstColumn(level)), static_cast<float>(height_), 0, 0).min()};
}

void Texture::halve(const uint8_t* pixels, int width, int height, int bytes, uint8_t* result) {
  const int row = width * bytes;
  // An odd last row or column is left out. The 2 in the sum rounds to the nearest: 10, 11, 11, 11
  // give 11.
  for (int y = 0; y + 1 < height; y += 2, pixels += 2 * row) {
    const uint8_t *upper = pixels, *lower = pixels + row;
    for (int x = 0; x + 1 < width; x += 2, upper += 2 * bytes, lower += 2 * bytes) {
      for (int i = 0; i < bytes; ++i) {
        *result++ = static_cast<uint8_t>((upper[i] + upper[i + bytes] + lower[i] + lower[i + bytes] + 2) >> 2);
      }
    }
  }
}

void Texture::premultiply(std::span<uint8_t> colorPixels) {
  for (size_t i = 0; i + 3 < colorPixels.size(); i += 4) {
    const unsigned alpha = colorPixels[i + 3];
    if (alpha == 255) continue;
    // Adding 127 rounds to the nearest: 200 at alpha 128 becomes 100. The result replaces the
    // input, so a second call would darken the colours again.
    for (size_t c = i; c < i + 3; ++c) colorPixels[c] = static_cast<uint8_t>((colorPixels[c] * alpha + 127) / 255);
  }
}

}  // namespace engine
