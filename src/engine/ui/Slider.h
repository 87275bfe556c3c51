#pragma once

#include "base/Event.h"
#include "engine/core/Type.h"
#include "engine/ui/Selectable.h"

namespace engine {

// A value that the player sets by moving a knob along a horizontal bar.
class Slider : public Selectable, public IDragHandler {
 public:
  float value() const { return value_; }
  void setValue(float value);   // tells the listeners when it changes
  void showValue(float value);  // without a word
  float share() const;          // 0 at the least value, 1 at the greatest
  void setRange(float least, float most);
  base::Event<float>& changed() { return changed_; }

  void onCreate() override;
  void onPointerDown(PointerEvent& event) override;
  bool wantsDrag(const PointerEvent& event) const override;
  void onDrag(PointerEvent& event) override;
  void onMove(Direction direction) override;

 private:
  friend void describe(Type<Slider>& type);
  void follow(const PointerEvent& event);

  float least_ = 0, most_ = 1, value_ = 0;
  bool whole_ = false;       // whole numbers only
  UiRect* track_ = nullptr;  // along which the knob moves; none: its own rectangle
  UiRect* fill_ = nullptr;   // reaches from the left end to the value
  UiRect* knob_ = nullptr;
  base::Event<float> changed_;
  Binding change_;
};

}  // namespace engine
