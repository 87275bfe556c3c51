#pragma once

#include <algorithm>
#include <cstdint>
#include <cstring>
#include <memory>
#include <vector>

#include "engine/render/DrawList.h"
#include "engine/render/Look.h"
#include "engine/render/Picture.h"
#include "engine/render/Sheet.h"

namespace engine {

// Grows like a vector, but leaves new elements unfilled.
template <class T>
class Buffer {
 public:
  T* add(size_t count) {
    if (size_ + count > capacity_) grow(count);
    T* result = data_.get() + size_;
    size_ += count;
    return result;
  }
  T* last(size_t count) { return data_.get() + size_ - count; }
  void clear() { size_ = 0; }
  const T* data() const { return data_.get(); }
  size_t size() const { return size_; }
  friend bool operator==(const Buffer& a, const Buffer& b) {
    return a.size_ == b.size_ && (a.size_ == 0 || std::memcmp(a.data(), b.data(), a.size_ * sizeof(T)) == 0);
  }

 private:
  void grow(size_t count) {
    capacity_ = std::max(capacity_ * 2, std::max<size_t>(size_ + count, 4096));
    auto larger = std::make_unique_for_overwrite<T[]>(capacity_);
    std::copy_n(data_.get(), size_, larger.get());
    data_ = std::move(larger);
  }
  std::unique_ptr<T[]> data_;
  size_t size_ = 0, capacity_ = 0;
};

// Pixels of the target, from its lower left corner.
struct PixelRect {
  int x = 0, y = 0, width = 0, height = 0;
  PixelRect cut(const PixelRect& other) const {
    const int left = std::max(x, other.x), bottom = std::max(y, other.y);
    return {left, bottom, std::max(0, std::min(x + width, other.x + other.width) - left),
            std::max(0, std::min(y + height, other.y + other.height) - bottom)};
  }
  friend bool operator==(const PixelRect&, const PixelRect&) = default;
};

// One frame as the graphics chip gets it: passes (one for each camera) of batches of triangles.
struct DrawList::State {
  struct Batch {
    uint32_t texture = 0, look = 0;
    PixelRect clip;
    bool multiply = false;
    bool solid = false;   // nothing shows through
    bool closed = false;  // nothing can be added
    size_t firstIndex = 0, count = 0;
    // Of all its corners: where they agree or nothing flashes, a program that does less can draw the batch.
    uint32_t commonTint = ~0u, allTints = 0, flashes = 0;
    void mind(uint32_t tint, uint32_t flash) {
      commonTint &= tint;
      allTints |= tint;
      flashes |= flash;
    }
    bool leans = false;  // not only upright rectangles
    float area = 0;      // of the upright ones, in world units
    friend bool operator==(const Batch&, const Batch&) = default;
  };
  struct Glow {
    Vec2 centre, radius;
    Vec3 light;
    friend bool operator==(const Glow&, const Glow&) = default;
  };
  static constexpr size_t MOST_GLOWS = 8;
  struct Pass {
    Rect view;  // world
    PixelRect target;
    bool clears;
    Color background;
    size_t firstBatch;
    std::vector<Glow> glows;  // what brightens figures, the strongest first
    friend bool operator==(const Pass&, const Pass&) = default;
  };
  Buffer<Vertex> vertices;
  Buffer<uint32_t> indices;
  std::vector<Batch> batches;
  std::vector<Pass> passes;
  std::vector<Look> looks;
  uint32_t white = 0;  // the texture for plain areas
  Color ambient;

  bool looksLike(const State& other) const {
    return vertices == other.vertices && indices == other.indices && batches == other.batches &&
           passes == other.passes && looks == other.looks;
  }

  void beginFrame();
  void beginPass(const Rect& view, const PixelRect& target, bool clears, Color background);
  // The next drawable begins, with a plain style. Unlit ones don't mind the scene's ambient colour; lights brighten
  // those that they reach.
  void beginDrawable(bool lit, bool reached = false) {
    this->lit = lit;
    this->reached = reached;
    current.look = plainLook();
    current.multiply = false;
    colorMask = ~0u;
    flash = 0;
    fade = light = 1;
    current.clip = passes.back().target;
    outerClips.clear();
  }

  // The style of what comes next.
  static constexpr uint32_t UNLIT = 0, LIT = 1, REACHED = 2;  // looks that every frame has
  uint32_t plainLook() const { return !lit ? UNLIT : reached ? REACHED : LIT; }
  Batch current;
  bool lit = true, reached = false;
  uint32_t colorMask = ~0u;  // without its alpha a colour is added
  uint32_t flash = 0;
  float fade = 1, light = 1;
  uint32_t packFaded(Color tint) const;
  std::vector<PixelRect> outerClips;
  Vec2 lastWhite;  // a white pixel on the last batch's texture; negative: it has none

  bool hidden() const { return current.clip.width <= 0 || current.clip.height <= 0; }
  // Makes sure that what is added now is drawn with the current style and this texture. For plain white areas `uv` is
  // set to a white pixel.
  void use(const Texture* texture, Rect& uv);
  void add(const Vec2 (&corners)[4], const Rect& uv, Color tint);
  void fill(Batch& batch, const Vec2 (&corners)[4], const Rect& uv, uint32_t color, uint32_t flash);
  // Moves the corners of the last quad to those of what shows on its picture. Upright ones stay rectangles.
  void cutCorners(const Cover::Outline& outline);
  // Which of the texture's halved copies fits the size that it has on the screen.
  int copyFor(const Texture* texture, const Vertex& a, const Vertex& b, const Vertex& c) const;
  void begin();  // another batch
  void close();  // ends the last one
  float largeArea() const;

  // Takes a large picture that lies upright on the screen.
  bool addSheet(const Picture::Spot& spot, const Vec2 (&corners)[4], const Rect& uv, const Rect& share, Color tint);
  void cutSheets(const PixelRect& window);  // once all passes are filled
  std::vector<Sheet> sheets;
};

}  // namespace engine
