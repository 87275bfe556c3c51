/*
 * Holds fixed wishes for room that outrank what other components on the object ask for. The
 * setters go through set(), which tells Layout of a change, and Layout reads the values back
 * through the ILayoutElement methods, one axis at a time.
 */
#pragma once

#include "engine/ui/Layout.h"
#include "engine/ui/UiElement.h"

namespace engine {

// Wishes of its own for the layout group above: `LayoutElement: { preferredWidth: 480, flexibleWidth: 1 }`.
class LayoutElement : public UiElement, public ILayoutElement {
 public:
  // Read by LayoutGroup::items(), which skips the object while this component is enabled.
  bool isIgnored() const { return ignored_; }  // the group leaves it alone
  void setIgnored(bool ignored);

  // Negative: no wish.
  float minWidth() const { return minWidth_; }
  float preferredWidth() const { return preferredWidth_; }
  float preferredHeight() const { return preferredHeight_; }
  float flexibleWidth() const { return flexibleWidth_; }
  void setMinWidth(float width) { set(minWidth_, width); }
  void setMinHeight(float height) { set(minHeight_, height); }
  void setPreferredWidth(float width) { set(preferredWidth_, width); }
  void setPreferredHeight(float height) { set(preferredHeight_, height); }

  float minSize(Axis axis) const override { return axis == Axis::Horizontal ? minWidth_ : minHeight_; }
  float preferredSize(Axis axis) const override {
    return axis == Axis::Horizontal ? preferredWidth_ : preferredHeight_;
  }
  float flexibleSize(Axis axis) const override { return axis == Axis::Horizontal ? flexibleWidth_ : flexibleHeight_; }
  // Above the default of 0, so a wish here beats that of a Label or Image on the same object. A
  // negative one leaves the decision to them.
  int layoutPriority() const override { return 1; }

  void onEnable() override;
  void onDisable() override;

 private:
  friend void describe(Type<LayoutElement>& type);
  void set(float& value, float to);
  float minWidth_ = -1, minHeight_ = -1;
  float preferredWidth_ = -1, preferredHeight_ = -1;
  float flexibleWidth_ = -1, flexibleHeight_ = -1;
  bool ignored_ = false;
};

}  // namespace engine
