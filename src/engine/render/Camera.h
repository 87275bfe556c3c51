#pragma once

#include "engine/core/Component.h"
#include "engine/core/LayerMask.h"

namespace engine {

// Looks straight at the world; its height of view is fixed, its width follows the window.
class Camera : public Component {
 public:
  ~Camera() override;

  float size() const { return size_; }  // half the height of what it sees, in world units
  void setSize(float halfHeight) { size_ = halfHeight; }
  float aspect() const;  // width by height of its part of the window
  Rect view() const;     // world
  uint32_t layers() const { return layers_.bits; }
  void setLayers(uint32_t mask) { layers_.bits = mask; }
  int depth() const { return depth_; }  // higher ones draw over lower ones
  void setDepth(int depth) { depth_ = depth; }
  // Its part of the window: (0, 0) is the lower left corner of the whole, (1, 1) the size.
  Rect viewport() const { return {viewportCorner_.x, viewportCorner_.y, viewportSize_.x, viewportSize_.y}; }
  void setViewport(const Rect& part);
  // Whether it covers what lower ones drew, and with what colour.
  bool clears() const { return clears_; }
  void setClears(bool clears) { clears_ = clears; }
  Color background() const { return background_; }
  void setBackground(Color color) { background_ = color; }

  Vec2 worldToScreen(Vec2 world) const;  // pixels, from the lower left corner
  Vec2 screenToWorld(Vec2 screen) const;
  Vec2 worldToView(Vec2 world) const;  // (0, 0) lower left to (1, 1) upper right

  static Camera* main();  // the active one with the lowest depth; may be none

  void onEnable() override;
  void onDisable() override;

 private:
  friend void describe(Type<Camera>& type);
  Rect pixels() const;  // its part of the window
  float size_ = 3.6f;
  LayerMask layers_{0xffffffff};  // of objects
  int depth_ = 0;
  bool clears_ = true;
  Color background_ = Color::hex(0x1b1326);
  Vec2 viewportCorner_, viewportSize_{1, 1};
};

}  // namespace engine
