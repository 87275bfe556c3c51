/*
 * Moves the content by its anchored position and measures it in the viewport's space, where area()
 * says how it lies and overshoot() how far it must go back. Drags, the wheel and code move it at
 * once; keys leave a way in page_ or a selection to follow. Once a frame onLateFrame() goes nearer
 * to these, lets the content glide or spring back, and reports a changed area. velocity_ is
 * measured during a drag and spent by glide() after it.
 */
#include "engine/ui/ScrollRect.h"

#include <cmath>

#include "engine/core/Time.h"
#include "engine/ui/Canvas.h"
#include "engine/ui/CanvasGroup.h"
#include "engine/ui/EventSystem.h"
#include "engine/ui/Layout.h"
#include "engine/ui/Selectable.h"
#include "engine/ui/UiState.h"

namespace engine {

void describe(Type<ScrollRect>& type) {
  type.field("content", &ScrollRect::content_);
  type.field("viewport", &ScrollRect::viewport_);
  type.field("horizontal", &ScrollRect::horizontal_);
  type.field("vertical", &ScrollRect::vertical_);
  type.field("elastic", &ScrollRect::elastic_);
  type.field("inertia", &ScrollRect::inertia_);
  type.field("springTime", &ScrollRect::springTime_);
  type.field("glide", &ScrollRect::glide_);
  type.field("wheelStep", &ScrollRect::wheelStep_);
  type.field("change", &ScrollRect::change_);
}
static Registered<ScrollRect> registered;

namespace {

constexpr float GLIDES = 120;  // units a second that an eye follows

// How far a content gives way that is pulled beyond its end: less and less, never a whole viewport.
float giveWay(float pull, float room) {
  if (room <= 0) return 0;
  // Pulled by 100 in a room of 100, 1 - 1 / 1.55 is about 0.35, so it gives way by some 35, with
  // the sign of the pull.
  return std::copysign((1 - 1 / (std::abs(pull) * 0.55f / room + 1)) * room, pull);
}

constexpr float FOLLOW_TIME = 0.08f;  // seconds that it is behind what is selected
constexpr float PAGE = 0.6f;          // of the viewport, for a key

// The way back for one axis.
float wayBack(float start, float length, float viewStart, float viewLength) {
  // Only one end can gap at a time, as area() is never shorter than the viewport. A content that
  // starts at 20 in a view that starts at 0 gives -20.
  if (start > viewStart) return viewStart - start;
  const float end = start + length, viewEnd = viewStart + viewLength;
  return end < viewEnd ? viewEnd - end : 0;
}

}  // namespace

Rect ScrollRect::area() const {
  const UiRect& window = viewport();
  Vec2 corners[4];
  content_->worldCorners(corners);
  const Vec2 low = window.toLocal(corners[0]), high = window.toLocal(corners[2]);
  Rect result{low.x, low.y, high.x - low.x, high.y - low.y};
  // A content smaller than the viewport is filled up to its size, and the pivot shares out the
  // filling. With 60 of 100 units and the pivot at the top, all 40 go below, so its upper edge
  // rests at the top.
  const Vec2 missing = window.size() - result.size(), pivot = content_->pivot();
  if (missing.x > 0) result.x -= missing.x * pivot.x, result.width += missing.x;
  if (missing.y > 0) result.y -= missing.y * pivot.y, result.height += missing.y;
  return result;
}

Vec2 ScrollRect::overshoot(const Rect& area) const {
  const Rect window = viewport().rect();
  return {horizontal_ ? wayBack(area.x, area.width, window.x, window.width) : 0,
          vertical_ ? wayBack(area.y, area.height, window.y, window.height) : 0};
}

Vec2 ScrollRect::normalizedPosition() const {
  if (!content_) return {};
  const Rect window = viewport().rect(), all = area();
  const Vec2 hidden = all.size() - window.size();
  return {hidden.x > 0.01f ? (window.x - all.x) / hidden.x : 0, hidden.y > 0.01f ? (window.y - all.y) / hidden.y : 0};
}

void ScrollRect::setNormalizedPosition(Vec2 position) {
  setNormalizedPosition(Axis::Horizontal, position.x);
  setNormalizedPosition(Axis::Vertical, position.y);
}

void ScrollRect::setNormalizedPosition(Axis axis, float position) {
  if (!content_) return;
  Layout::run();  // what was put in just now counts
  const Rect window = viewport().rect(), all = area();
  const Vec2 target = window.min() - (all.size() - window.size()) * position;
  if (axis == Axis::Horizontal) {
    velocity_.x = 0;
    moveContent({target.x - all.x, 0});
  } else {
    velocity_.y = 0;
    moveContent({0, target.y - all.y});
  }
}

void ScrollRect::moveContent(Vec2 by) {
  if (by != Vec2{}) content_->setAnchoredPosition(content_->anchoredPosition() + by);
}

void ScrollRect::onDragReady(PointerEvent& event) {
  if (event.button != MouseButton::Left) return;
  if (velocity_.length() > GLIDES) event.clickable = false;  // nobody means what just slid under his finger
  velocity_ = page_ = {};
}

bool ScrollRect::wantsDrag(const PointerEvent& event) const {
  if (!content_ || event.button != MouseButton::Left) return false;
  const Vec2 way = event.position - event.pressPosition;
  return std::abs(way.x) > std::abs(way.y) ? horizontal_ : vertical_;
}

void ScrollRect::onDragBegin(PointerEvent& event) {
  if (dragged_) return;  // a second finger
  dragged_ = true;
  pointer_ = event.id;
  grabbed_ = viewport().toLocal(event.world());
  contentStart_ = content_->anchoredPosition();
}

void ScrollRect::onDrag(PointerEvent& event) {
  if (!dragged_ || event.id != pointer_) return;
  // Counted from where the drag began, not from the last event, so what an end held back doesn't
  // add up and the grabbed point comes back under the pointer.
  Vec2 way = viewport().toLocal(event.world()) - grabbed_;
  if (!horizontal_) way.x = 0;
  if (!vertical_) way.y = 0;
  Rect all = area();
  const Vec2 move = contentStart_ + way - content_->anchoredPosition();
  all.x += move.x;
  all.y += move.y;
  const Vec2 beyond = overshoot(all), room = viewport().size();
  // The sum stops exactly at the limit. Pulled 100 too far to the right in a room of 100, beyond
  // is -100, and taking away giveWay(-100) leaves it 35 past the end.
  Vec2 target = move + beyond;
  if (elastic_) target -= Vec2{giveWay(beyond.x, room.x), giveWay(beyond.y, room.y)};
  moveContent(target);
}

void ScrollRect::onDragEnd(PointerEvent& event) {
  if (event.id == pointer_) dragged_ = false;
}

void ScrollRect::onScroll(PointerEvent& event) {
  if (!content_) return;
  Vec2 way = Vec2{event.scroll.x, -event.scroll.y} * wheelStep_;
  if (!vertical_ && way.x == 0) way.x = way.y;
  Rect all = area();
  const Vec2 move{horizontal_ ? way.x : 0, vertical_ ? way.y : 0};
  all.x += move.x;
  all.y += move.y;
  velocity_ = {};
  // Stops at the limit even if elastic: a step of 168 with 50 left gives an overshoot of -118, so
  // it moves by 50.
  moveContent(move + overshoot(all));
}

void ScrollRect::glide(float seconds) {
  const Vec2 back = overshoot(area());
  if (back == Vec2{} && velocity_ == Vec2{}) return;
  const auto step = [&](float& velocity, float back) {
    float way = 0;
    if (back != 0 && elastic_) {
      // The spring takes over the speed of the glide, so a content that runs past its end slows
      // down and turns without a jolt. The last half unit is taken at once, which ends the motion.
      way = smoothDamp(0, back, velocity, springTime_, seconds);
      if (std::abs(back - way) < 0.5f) {
        velocity = 0;
        return back;
      }
    } else if (inertia_) {
      // The power makes the loss independent of the frame rate: with glide_ at 0.135, a speed of
      // 1000 is 135 after a second, however many frames that took.
      velocity *= std::pow(glide_, seconds);
      if (std::abs(velocity) < 1) velocity = 0;
      way = velocity * seconds;
    } else {
      velocity = 0;
    }
    return elastic_ ? way : way + back;
  };
  moveContent({step(velocity_.x, back.x), step(velocity_.y, back.y)});
}

bool ScrollRect::shows(const UiRect& part) const {
  const Rect window = viewport().worldRect();
  const Vec2 middle = part.worldCentre();
  return (!horizontal_ || (middle.x > window.x && middle.x < window.max().x)) &&
         (!vertical_ || (middle.y > window.y && middle.y < window.max().y));
}

// Something is selected only while keys or a gamepad are in use. It is shown whole, and something of what comes next.
void ScrollRect::followSelection(float seconds) {
  if (page_ != Vec2{}) return comeNearer(page_, seconds);
  const Object* selected = EventSystem::get().selected();
  const Object* above = selected;
  while (above && above != &content_->object()) above = above->parent();
  const UiRect* part = above && selected != above ? UiRect::find(*selected) : nullptr;
  if (!part) followed_ = nullptr;
  // What has been brought into sight once is left alone, so one can scroll away from it while it
  // stays selected.
  if (!part || selected == followed_.get()) return;
  const UiRect& window = viewport();
  const Rect seen = window.rect(), all = area(), own = part->worldRect();
  const Vec2 low = window.toLocal(own.min()), high = window.toLocal(own.max());
  const auto missing = [](float from, float to, float start, float length) {
    // edge is the margin that shows the neighbour, at most half the part. In a view from 0 to 100,
    // a part from 90 to 130 gets 20 and moves by -50, to lie from 40 to 80. One longer than the
    // view is centred.
    const float room = length - (to - from), edge = std::clamp(room / 2, 0.0f, (to - from) / 2);
    if (room < 0) return start + length / 2 - (from + to) / 2;
    return from < start + edge ? start + edge - from : std::min(start + length - edge - to, 0.0f);
  };
  Vec2 way{horizontal_ ? missing(low.x, high.x, seen.x, seen.width) : 0,
           vertical_ ? missing(low.y, high.y, seen.y, seen.height) : 0};
  way += overshoot({all.x + way.x, all.y + way.y, all.width, all.height});
  comeNearer(way, seconds);
  if (std::abs(way.x) < 0.5f && std::abs(way.y) < 0.5f) followed_ = selected;
}

void ScrollRect::comeNearer(Vec2 way, float seconds) {
  const auto step = [&](float way, float& velocity) {
    if (std::abs(way) >= 0.5f) return smoothDamp(0, way, velocity, FOLLOW_TIME, seconds);
    velocity = 0;
    return way;
  };
  const Vec2 by{step(way.x, followVelocity_.x), step(way.y, followVelocity_.y)};
  // glide() runs right after this and would add a way of its own.
  if (way != Vec2{}) velocity_ = {};
  moveContent(by);
  if (page_ != Vec2{}) page_ -= by;
}

static Vec2 wayOf(Direction direction) {
  constexpr Vec2 WAYS[] = {{-1, 0}, {1, 0}, {0, 1}, {0, -1}};
  return WAYS[static_cast<size_t>(direction)];
}

void ScrollRect::onMove(Direction direction) {
  Rect all = area();
  // The content goes against the key: Down in a view of 500 moves it up by 300. With only 120
  // hidden below, the overshoot of -180 leaves 120.
  const Vec2 way = wayOf(direction) * viewport().size() * -PAGE;
  all.x += way.x;
  all.y += way.y;
  page_ = way + overshoot(all);
}

bool ScrollRect::canMove(Direction direction) const {
  if (!content_ || !isActive()) return false;
  const Vec2 way = wayOf(direction);
  Rect all = area();
  // Tries one unit: if that stays within the limits, there is more to see that way.
  all.x -= way.x;
  all.y -= way.y;
  return (way.x != 0 ? horizontal_ : vertical_) && overshoot(all) == Vec2{};
}

ScrollRect* ScrollRect::findFor(const Selectable& control, Direction direction) {
  for (const Object* each = &control.object(); each; each = each->parent()) {
    auto* list = each->get<ScrollRect>();
    // A list that is at its end leaves the key to the next one above it.
    if (list && list->canMove(direction)) return list;
  }
  for (const Canvas* canvas : UiState::get().canvases) {
    if (!canvas->isActive() || !canvas->isShown()) continue;
    for (ScrollRect* list : canvas->object().allInChildren<ScrollRect>(false)) {
      const CanvasGroup::Effect groups = CanvasGroup::at(list->rect());
      const bool isSeen = list->rect().canvas()->isShown() && groups.alpha > 0 && groups.interactable;
      if (isSeen && list->canMove(direction)) return list;
    }
  }
  return nullptr;
}

void ScrollRect::onLateFrame() {
  if (!content_) return;
  const float seconds = Time::realDelta();
  if (!dragged_ && seconds > 0) followSelection(seconds);
  if (!dragged_ && seconds > 0) glide(seconds);
  const Vec2 position = content_->anchoredPosition();
  if (dragged_ && inertia_ && seconds > 0) {
    // Smoothed, so that one uneven frame doesn't set the speed of the glide: at 60 frames a second
    // a sixth of the new speed counts, from 0.1 seconds on all of it.
    velocity_ = lerp(velocity_, (position - lastPosition_) / seconds, std::min(1.0f, seconds * 10));
  }
  lastPosition_ = position;
  const Rect all = area();
  if (all == lastArea_) return;
  // Stored before the calls, so that a listener who moves the content causes another report in the
  // next frame.
  lastArea_ = all;
  if (change_) change_();
  changed_.raise(normalizedPosition());
}

void ScrollRect::onDisable() {
  dragged_ = false;
  velocity_ = {};
  UiElement::onDisable();
}

}  // namespace engine
