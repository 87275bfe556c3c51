#pragma once

#include <cstdint>
#include <span>
#include <string>

#include "engine/core/Math.h"

namespace engine {

class Material;
class Picture;
class Texture;
template <class E>
class Enum;

enum class Blend : uint8_t { Normal, Add, Multiply };
void describe(Enum<Blend>& blend);

struct Vertex {
  Vec2 position;       // world
  Vec2 uv;             // y down
  uint32_t color = 0;  // packed by DrawList::pack
  uint32_t flash = 0;  // packed too: a colour laid over the surface; its alpha says how much
};

// What an upright rectangle covers once it is placed.
Rect boundsOf(const Affine& place, const Rect& local);

// One drawable's own value for a property of its material.
struct PropertyOverride {
  std::string property;
  float value = 0;
};

// What a drawable fills with triangles, in the order in which they lie over each other. Neighbours that share texture,
// blend and material become one call to the graphics chip.
class DrawList {
 public:
  static uint32_t pack(Color color);

  // The part of the world that shows: what lies outside can be left out.
  const Rect& view() const { return view_; }

  // Until the next call of style(); none is the plain material. Normal means what the material says.
  void style(const Material* material, Blend blend = Blend::Normal, std::span<const PropertyOverride> overrides = {});
  void flash(Color color);  // for pictures and quads that follow; alpha 0 ends it
  // Lays everything that follows over the picture with only this part of its alpha: a canvas fades all that stands in
  // it this way, skeletons and particles too. 1 ends it.
  void fade(float alpha);
  void dim(float light);  // the same with what is left of the colours

  // A whole picture: `place` carries a rectangle in the picture's world size (its units / 100 or whatever the caller
  // chose) onto the world.
  // `share`: only this part of the picture, from its upper left corner.
  void picture(const Picture& picture, const Affine& place, const Rect& local, Color tint,
               const Rect& share = {0, 0, 1, 1});
  // The same, but the picture's borders keep their size: `unit` is what one unit of the picture measures in `local`.
  void stretched(const Picture& picture, const Affine& place, const Rect& local, float unit, Color tint);
  // Any part of a texture; none is plain white.
  void part(const Texture* texture, const Affine& place, const Rect& local, const Rect& uv, Color tint);
  // Corners counter-clockwise from the lower left.
  void quad(const Texture* texture, const Vec2 (&corners)[4], const Rect& uv, Color tint);
  void mesh(const Texture* texture, std::span<const Vertex> vertices, std::span<const uint16_t> indices);

  // Everything until the matching popClip() shows only inside the world rectangle (and those already pushed).
  void pushClip(const Rect& world);
  void popClip();

  // The pixels of the camera that is being drawn: how many a world unit takes, and where a point lies among them, from
  // the view's lower left corner. Texts choose their glyphs by it and stand them on whole pixels.
  float pixelsPerUnit() const { return pixelsPerUnit_; }
  Vec2 toPixels(Vec2 world) const { return (world - view_.min()) * pixelsPerUnit_; }
  Vec2 fromPixels(Vec2 pixels) const { return pixels / pixelsPerUnit_ + view_.min(); }

  struct State;                     // the renderer's
  explicit DrawList(State& state);  // for the pass that began last

 private:
  State* state_;
  Rect view_;
  float pixelsPerUnit_;
};

}  // namespace engine
