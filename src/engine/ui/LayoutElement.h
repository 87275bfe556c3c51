#pragma once

#include "engine/ui/Layout.h"
#include "engine/ui/UiElement.h"

namespace engine {

// Wishes of its own for the layout group above: `LayoutElement: { preferredWidth: 480, flexibleWidth: 1 }`.
class LayoutElement : public UiElement, public ILayoutElement {
 public:
  bool isIgnored() const { return ignored_; }  // the group leaves it alone
  void setIgnored(bool ignored);

  // Negative: none.
  float minWidth() const { return min_.x; }
  float minHeight() const { return min_.y; }
  float preferredWidth() const { return preferred_.x; }
  float preferredHeight() const { return preferred_.y; }
  float flexibleWidth() const { return flexible_.x; }
  float flexibleHeight() const { return flexible_.y; }
  void setMinWidth(float width) { set(min_.x, width); }
  void setMinHeight(float height) { set(min_.y, height); }
  void setPreferredWidth(float width) { set(preferred_.x, width); }
  void setPreferredHeight(float height) { set(preferred_.y, height); }
  void setFlexibleWidth(float share) { set(flexible_.x, share); }
  void setFlexibleHeight(float share) { set(flexible_.y, share); }

  float minSize(Axis axis) const override { return of(min_, axis); }
  float preferredSize(Axis axis) const override { return of(preferred_, axis); }
  float flexibleSize(Axis axis) const override { return of(flexible_, axis); }
  int layoutPriority() const override { return 1; }

  void onEnable() override;
  void onDisable() override;

 private:
  friend void describe(Type<LayoutElement>& type);
  static float of(Vec2 v, Axis axis) { return axis == Axis::Horizontal ? v.x : v.y; }
  void set(float& value, float to);
  Vec2 min_{-1, -1}, preferred_{-1, -1}, flexible_{-1, -1};
  bool ignored_ = false;
};

}  // namespace engine
