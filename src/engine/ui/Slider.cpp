/*
 * Keeps a number within a range and shows it through the anchors of fill and knob. Presses and
 * drags go through follow(), which turns the pointer's place on the track into a value; moves to
 * the left and right add a step. Both end in setValue(), which lets showValue() round and clamp
 * and then tells the binding and the listeners if the value differs. setRange() may change the
 * value silently.
 */
#include "engine/ui/Slider.h"

namespace engine {

void describe(Type<Slider>& type) {
  type.base<Selectable>();
  type.field("least", &Slider::least_);
  type.field("most", &Slider::most_);
  type.field("value", &Slider::value_);
  type.field("whole", &Slider::whole_);
  type.field("track", &Slider::track_);
  type.field("fill", &Slider::fill_);
  type.field("knob", &Slider::knob_);
  type.field("change", &Slider::change_);
}
static Registered<Slider> registered;

void Slider::setRange(float least, float most) {
  least_ = least;
  most_ = most;
  showValue(value_);
}

float Slider::share() const { return most_ > least_ ? (value_ - least_) / (most_ - least_) : 0; }

void Slider::setValue(float value) {
  const float before = value_;
  showValue(value);
  if (value_ == before) return;
  if (change_) change_();
  changed_.raise(value_);
}

void Slider::showValue(float value) {
  // std::clamp needs its bounds in order, so a most_ below least_ counts as least_; share() is 0
  // then.
  value_ = std::clamp(whole_ ? std::round(value) : value, least_, std::max(least_, most_));
  const float at = share();
  if (fill_) fill_->setAnchors(fill_->anchorMin(), {at, fill_->anchorMax().y});
  if (knob_) knob_->setAnchors({at, knob_->anchorMin().y}, {at, knob_->anchorMax().y});
}

void Slider::onCreate() {
  Selectable::onCreate();
  showValue(value_);
}

void Slider::onPointerDown(PointerEvent& event) {
  Selectable::onPointerDown(event);
  follow(event);
}

bool Slider::wantsDrag(const PointerEvent& event) const { return event.button == MouseButton::Left; }
void Slider::onDrag(PointerEvent& event) { follow(event); }

void Slider::follow(const PointerEvent& event) {
  if (!isInteractable() || event.button != MouseButton::Left) return;
  const UiRect& track = track_ ? *track_ : rect();
  const Rect area = track.rect();
  // With a track from -100 to 100, a pointer at 50 is 0.75 along, which is 7.5 in a range from 0
  // to 10.
  if (area.width > 0) setValue(lerp(least_, most_, clamp01((track.toLocal(event.world()).x - area.x) / area.width)));
}

void Slider::onMove(Direction direction) {
  if (direction == Direction::Up || direction == Direction::Down) return Selectable::onMove(direction);
  const float step = whole_ ? 1 : (most_ - least_) / 10;
  setValue(value_ + (direction == Direction::Right ? step : -step));
}

}  // namespace engine
