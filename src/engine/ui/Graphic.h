#pragma once

#include "engine/ui/UiElement.h"

namespace engine {

class DrawList;
class Material;

// What is seen in an interface and can be hit there.
class Graphic : public UiElement {
 public:
  Color color() const { return color_; }
  void setColor(Color color) { color_ = color; }
  float alpha() const { return color_.a; }
  void setAlpha(float alpha) { color_.a = alpha; }
  Material* material() const { return material_; }  // none: the plain one
  void setMaterial(Material* material) { material_ = material; }

  bool isTouchable() const { return touchable_; }
  void setTouchable(bool touchable) { touchable_ = touchable; }

  // A second colour over the first one, by which buttons show their state.
  Color tint() const { return tint_; }
  void setTint(Color tint);
  void fadeTint(Color tint, float seconds);  // real time

  virtual void draw(DrawList& list) = 0;
  virtual bool contains(Vec2 world) const { return rect().contains(world); }

  void onDisable() override;

 protected:
  friend class Ui;
  friend void describe(Type<Graphic>& type);
  Color paint() const { return color_ * tint_; }
  Color color_;
  Color tint_;
  Material* material_ = nullptr;
  bool touchable_ = true;
};

}  // namespace engine
