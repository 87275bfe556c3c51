#pragma once

#include "engine/ui/Layout.h"
#include "engine/ui/UiElement.h"

namespace engine {

// Gives its own object the size that its content asks for.
class ContentFitter : public UiElement, public ILayoutController {
 public:
  enum class Fit : uint8_t { Free, Min, Preferred };

  Fit horizontalFit() const { return horizontal_; }
  Fit verticalFit() const { return vertical_; }
  void setFit(Fit horizontal, Fit vertical);

  void setLayoutHorizontal() override;
  void setLayoutVertical() override;
  bool arrangesChildren() const override { return false; }
  void onEnable() override;
  void onDisable() override;

 private:
  friend void describe(Type<ContentFitter>& type);
  void fit(Axis axis, Fit fit);
  Fit horizontal_ = Fit::Free, vertical_ = Fit::Free;
};

// Keeps width and height of its own object in one proportion.
class AspectFitter : public UiElement, public ILayoutController {
 public:
  enum class Mode : uint8_t { WidthFromHeight, HeightFromWidth, FitInParent, CoverParent };

  void set(Mode mode, float aspect);

  void setLayoutHorizontal() override;
  void setLayoutVertical() override;
  bool arrangesChildren() const override { return false; }
  void onEnable() override;
  void onDisable() override;

 private:
  friend void describe(Type<AspectFitter>& type);
  Mode mode_ = Mode::FitInParent;
  float aspect_ = 1;  // width by height
};

}  // namespace engine
