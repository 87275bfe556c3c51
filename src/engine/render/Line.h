#pragma once

#include <vector>

#include "engine/render/Drawable.h"
#include "engine/render/Material.h"
#include "engine/render/Picture.h"

namespace engine {

// A line through points: laser sights, lightning, tracers. Its picture lies along it; a material's _OffsetX moves the
// picture on all lines that share the material.
class Line : public Drawable {
 public:
  const std::vector<Vec3>& points() const { return points_; }
  void setPoints(std::vector<Vec3> points) { points_ = std::move(points); }
  void setPoint(size_t index, Vec3 point);  // adds points up to it where there are fewer
  Color startColor() const { return startColor_; }
  Color endColor() const { return endColor_; }
  void setColors(Color start, Color end) { startColor_ = start, endColor_ = end; }
  float widthFactor() const { return widthFactor_; }
  void setWidthFactor(float factor) { widthFactor_ = factor; }
  Material* material() const { return material_; }
  void setMaterial(Material* material) { material_ = material; }

  Rect bounds() const override;
  void draw(DrawList& list) override;

 private:
  friend void describe(Type<Line>& type);
  std::vector<Vec3> points_{{0, 0, 0}, {1, 0, 0}};
  Picture* picture_ = nullptr;
  Material* material_ = nullptr;
  Blend blend_ = Blend::Normal;
  Color startColor_, endColor_;
  float startWidth_ = 0.1f, endWidth_ = 0.1f, widthFactor_ = 1;
  bool inWorld_ = false;
  bool tiled_ = false;  // the picture keeps its length and repeats
};

}  // namespace engine
