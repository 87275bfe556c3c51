#pragma once

#include "engine/core/Component.h"
#include "engine/render/DrawList.h"
#include "engine/render/Picture.h"

namespace engine {

// Makes its surroundings glow and, in a dark scene, brightens the figures that it reaches. How strongly it lies over
// the backdrop, and which layers hold figures, is up to the sorting layers (content/rendering.json5). Any picture gives
// it a shape, a headlight's beam for example: from its pivot, the picture reaches as far as the light does.
class Light : public Component {
 public:
  ~Light() override;

  Color color() const { return color_; }
  void setColor(Color color) { color_ = color; }
  float intensity() const { return intensity_; }
  void setIntensity(float intensity) { intensity_ = intensity; }
  float range() const { return range_; }  // world units
  void setRange(float range) { range_ = range; }

  Rect bounds() const;  // world
  void draw(DrawList& list, float strength) const;

  void onEnable() override;
  void onDisable() override;

 private:
  friend void describe(Type<Light>& type);
  Picture& picture() const;
  Rect area() const;  // around the object
  Color color_ = Color::hex(0xf2a541);
  float intensity_ = 1, range_ = 3;
  Picture* picture_ = nullptr;  // none: a round glow
};

}  // namespace engine
