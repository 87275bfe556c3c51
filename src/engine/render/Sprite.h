#pragma once

#include <string_view>
#include <vector>

#include "engine/render/Drawable.h"
#include "engine/render/Material.h"
#include "engine/render/Picture.h"

namespace engine {

// A picture in the level, around the pivot that its folder's notes give it. In short: `picture: 'level/items/barrel'`.
class Sprite : public Drawable {
 public:
  Picture* picture() const { return picture_; }
  void setPicture(Picture* picture) { picture_ = picture; }  // none: a plain area of its colour, when it has a size
  Color color() const { return color_; }                     // multiplies the picture
  void setColor(Color color) { color_ = color; }
  float alpha() const { return color_.a; }
  void setAlpha(float alpha) { color_.a = alpha; }
  Color flash() const { return flash_; }  // lies over the picture; its alpha says how much
  void setFlash(Color flash) { flash_ = flash; }
  Material* material() const { return material_; }  // none: the plain one
  void setMaterial(Material* material) { material_ = material; }
  // Its own value for a property of its material, until it is dropped again.
  void overrideProperty(std::string_view property, float value);
  void dropOverrides() { overrides_.clear(); }

  Vec2 size() const;  // world units, before the object's scale; the picture's own unless set
  void setSize(Vec2 size) { size_ = size; }
  void setFlipped(bool x, bool y) { flipX_ = x, flipY_ = y; }
  // Repeated along x at its own width instead of stretched, from the left edge of its size.
  void setTiled(bool tiled) { tiled_ = tiled; }

  Rect bounds() const override;
  void draw(DrawList& list) override;

 private:
  friend void describe(Type<Sprite>& type);
  float unit() const;    // what one unit of the picture measures
  Rect area() const;     // around the object
  Affine place() const;  // mirrored as the sprite is
  void drawTiles(DrawList& list, const Affine& place, const Rect& area) const;

  Picture* picture_ = nullptr;
  Material* material_ = nullptr;
  Color color_, flash_{1, 1, 1, 0};
  Vec2 size_;
  Blend blend_ = Blend::Normal;
  bool flipX_ = false, flipY_ = false, tiled_ = false;
  std::vector<PropertyOverride> overrides_;
};

}  // namespace engine
