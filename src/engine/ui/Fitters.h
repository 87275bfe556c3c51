#pragma once

#include "engine/ui/Layout.h"
#include "engine/ui/UiElement.h"

namespace engine {

// What gives its own object another size.
class Fitter : public UiElement, public ILayoutController {
 public:
  bool arrangesChildren() const override { return false; }
  void onEnable() override;
  void onDisable() override;
};

// The size that its content asks for.
class ContentFitter : public Fitter {
 public:
  enum class Fit : uint8_t { Free, Min, Preferred };

  Fit horizontalFit() const { return horizontal_; }
  Fit verticalFit() const { return vertical_; }

  void setLayoutHorizontal() override;
  void setLayoutVertical() override;

 private:
  friend void describe(Type<ContentFitter>& type);
  void fit(Axis axis, Fit fit);
  Fit horizontal_ = Fit::Free, vertical_ = Fit::Free;
};

// Enlarges its object, with all that stands in it, until it covers the parent: a scene behind a screen. Who plays in it
// stands in one of his own, which grows no further than `inSight`, a height in its middle, fits into the parent.
class CoverFitter : public Fitter {
 public:
  void setLayoutHorizontal() override {}
  void setLayoutVertical() override;

 private:
  friend void describe(Type<CoverFitter>& type);
  float inSight_ = 0;  // 0: whatever is cut off
};

}  // namespace engine
