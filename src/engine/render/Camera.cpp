/*
 * Converts between world units, shares of the view and window pixels for one camera. pixels()
 * turns the viewport's shares into pixels, aspect() and view() build on it, and the conversions
 * scale linearly between those rectangles. Enabled cameras stand in the stage's list, from which
 * main() picks one.
 */
#include "engine/render/Camera.h"

#include <algorithm>

#include "engine/core/Type.h"
#include "engine/render/Renderer.h"
#include "engine/render/Stage.h"

namespace engine {

void describe(Type<Camera>& type) {
  type.field("size", &Camera::size_);
  type.field("layers", &Camera::layers_);
  type.field("depth", &Camera::depth_);
  type.field("clears", &Camera::clears_);
  type.field("background", &Camera::background_);
  type.field("viewportCorner", &Camera::viewportCorner_);
  type.field("viewportSize", &Camera::viewportSize_);
}
static Registered<Camera> registered;

// Erasing a pointer that onDisable() has already removed does nothing, so no dangling entry can
// stay either way.
Camera::~Camera() { std::erase(Stage::get().cameras, this); }

void Camera::onEnable() { Stage::get().cameras.push_back(this); }
void Camera::onDisable() { std::erase(Stage::get().cameras, this); }

Camera* Camera::main() {
  const auto& cameras = Stage::get().cameras;
  // Among equal depths the first in the list wins, the one enabled earliest.
  const auto lowest = std::min_element(cameras.begin(), cameras.end(),
                                       [](const Camera* a, const Camera* b) { return a->depth_ < b->depth_; });
  return lowest == cameras.end() ? nullptr : *lowest;
}

void Camera::setViewport(const Rect& part) {
  viewportCorner_ = part.min();
  viewportSize_ = part.size();
}

Rect Camera::pixels() const {
  const Vec2 screen = Renderer::get() ? Renderer::get()->screenSize() : Vec2{1280, 720};
  const Vec2 corner = viewportCorner_ * screen, size = viewportSize_ * screen;
  return {corner.x, corner.y, size.x, size.y};
}

float Camera::aspect() const {
  const Rect part = pixels();
  // At least one pixel of height keeps a collapsed window from dividing by zero.
  return part.width / std::max(part.height, 1.0f);
}

// With size 3.6 and 1280 by 720 pixels this is 12.8 by 7.2 units.
Rect Camera::view() const { return Rect::around(object().worldPosition().xy(), {size_ * 2 * aspect(), size_ * 2}); }

Vec2 Camera::worldToView(Vec2 world) const {
  const Rect seen = view();
  return {(world.x - seen.x) / seen.width, (world.y - seen.y) / seen.height};
}

Vec2 Camera::worldToScreen(Vec2 world) const {
  const Rect part = pixels();
  return part.min() + worldToView(world) * part.size();
}

Vec2 Camera::screenToWorld(Vec2 screen) const {
  const Rect part = pixels(), seen = view();
  return {seen.x + (screen.x - part.x) / part.width * seen.width,
          seen.y + (screen.y - part.y) / part.height * seen.height};
}

}  // namespace engine
