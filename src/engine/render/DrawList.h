#pragma once

#include <cstdint>
#include <span>

#include "engine/core/Math.h"

namespace engine {

class Material;
class Picture;
class Texture;

enum class Blend : uint8_t { Normal, Add, Multiply };

struct Vertex {
  Vec2 position;       // world
  Vec2 uv;             // y down
  uint32_t color = 0;  // packed by DrawList::pack
  uint32_t flash = 0;  // a colour laid over the surface; its alpha says how much
};

// What a drawable fills with triangles, in the order in which they lie over each other. Neighbours that share texture,
// blend and material become one call to the graphics chip.
class DrawList {
 public:
  static uint32_t pack(Color color);

  // Until the next call of style(); none is the plain material.
  void style(const Material* material, Blend blend = Blend::Normal);
  void flash(Color color);  // for the pictures that follow; alpha 0 ends it
  // Lays everything that follows over the picture with only this part of its alpha: a canvas fades all that stands in
  // it this way, skeletons and particles too. 1 ends it.
  void fade(float alpha);

  // A whole picture: `place` carries a rectangle in the picture's world size (its units / 100 or whatever the caller
  // chose) onto the world.
  void picture(const Picture& picture, const Affine& place, const Rect& local, Color tint);
  // Corners counter-clockwise from the lower left.
  void quad(const Texture* texture, const Vec2 (&corners)[4], const Rect& uv, Color tint);
  void mesh(const Texture* texture, std::span<const Vertex> vertices, std::span<const uint16_t> indices);

  // Everything until the matching popClip() shows only inside the world rectangle (and those already pushed).
  void pushClip(const Rect& world);
  void popClip();

  // The pixels of the camera that is being drawn: how many a world unit takes, and where a point lies among them, from
  // the view's lower left corner. Texts choose their glyphs by it and stand them on whole pixels.
  float pixelsPerUnit() const { return pixelsPerUnit_; }
  Vec2 toPixels(Vec2 world) const { return (world - viewCorner_) * pixelsPerUnit_; }
  Vec2 fromPixels(Vec2 pixels) const { return pixels / pixelsPerUnit_ + viewCorner_; }

 private:
  friend class Renderer;
  struct State;
  State* state_ = nullptr;
  float pixelsPerUnit_ = 100;  // both set by the renderer for each camera
  Vec2 viewCorner_;
};

}  // namespace engine
