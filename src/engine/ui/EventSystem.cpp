#include "engine/ui/EventSystem.h"

#include <algorithm>

#include "base/Log.h"
#include "engine/core/Time.h"
#include "engine/input/Input.h"
#include "engine/physics/Collider.h"
#include "engine/physics/Physics.h"
#include "engine/render/Camera.h"
#include "engine/render/Stage.h"
#include "engine/ui/Canvas.h"
#include "engine/ui/CanvasContent.h"
#include "engine/ui/Selectable.h"
#include "engine/ui/Ui.h"
#include "engine/ui/UiState.h"

namespace engine {

namespace {

constexpr float FINGER = 244;         // units that every button catches a finger in: 44 points of a phone
constexpr int LEAST_MOUSE_DRAG = 10;  // pixels; a hand that clicks moves the mouse

// Seconds in which a second tap belongs to the first one: on the same control, and on what has just taken its place,
// which nobody can have read yet.
constexpr float DOUBLE_TAP = 0.3f, UNSEEN = 0.6f;

constexpr float FIRST_REPEAT = 0.4f, NEXT_REPEAT = 0.12f;  // seconds, of a direction that is held

template <class Handler>
bool listens(const Object& object) {
  for (const auto& component : object.components()) {
    if (component->isActive() && dynamic_cast<Handler*>(component.get())) return true;
  }
  return false;
}

// The nearest object from here upwards that listens.
template <class Handler>
Object* listener(Object* from) {
  while (from && !listens<Handler>(*from)) from = from->parent();
  return from;
}

// Calls all components of the object that listen.
template <class Handler, class Call>
bool tell(Object* object, Call call) {
  if (!object) return false;
  bool heard = false;
  const base::Ref<Object> alive = object;
  for (size_t i = 0; alive && i < object->components().size(); ++i) {
    Component* component = object->components()[i].get();
    auto* handler = component->isActive() ? dynamic_cast<Handler*>(component) : nullptr;
    if (!handler) continue;
    heard = true;
    base::guarded("'" + object->name() + "'", [&] { call(*handler); });
  }
  return heard;
}

float pixelsPerUnit() {
  const Camera* camera = Ui::camera();
  return camera ? Ui::screenSize().y / camera->view().height : 1;
}

// The nearest pixel of a control, just inside its edge; none where nothing of it is seen.
std::optional<Vec2> nearestPixel(const Rect& seen, Vec2 pixel) {
  const Vec2 low = seen.min() + Vec2{1, 1}, high = seen.max() - Vec2{1, 1};
  if (low.x > high.x || low.y > high.y) return {};
  return Vec2{std::clamp(pixel.x, low.x, high.x), std::clamp(pixel.y, low.y, high.y)};
}

// Whether somebody there wants to hear of pointers, and the canvas that it may belong to lets them through.
bool canBePressed(Object& object) {
  if (!listener<IPointerDownHandler>(&object) && !listener<IPointerClickHandler>(&object) &&
      !listener<IDragHandler>(&object)) {
    return false;
  }
  const UiRect* rect = nullptr;
  for (Object* each = &object; each && !rect; each = each->parent()) rect = UiRect::find(*each);
  const Canvas* canvas = rect ? rect->canvas() : nullptr;
  return !canvas || (canvas->isShown() && canvas->isTouchable() && CanvasGroup::at(*rect).blocks);
}

}  // namespace

Vec2 PointerEvent::worldOf(Vec2 pixel) const { return camera ? camera->screenToWorld(pixel) : pixel; }

EventSystem& EventSystem::get() {
  static EventSystem& none = *new EventSystem;  // where no interface runs, there is nothing to select
  return Ui::get() ? Ui::get()->events() : none;
}

void EventSystem::select(Object* object) {
  Object* before = selected_.get();
  isMakeshift_ = false;
  if (before == object) return;
  selected_ = object;
  tell<ISelectHandler>(before, [](ISelectHandler& handler) { handler.onDeselect(); });
  if (selected_ == object) tell<ISelectHandler>(object, [](ISelectHandler& handler) { handler.onSelect(); });
}

// Things that are no controls may be selected by code, for what listens on them.
bool EventSystem::isUsable(const Object* object) const {
  if (!object || !object->isActive()) return false;
  const auto* control = object->get<Selectable>();
  return !control || control->canBeSelected();
}

// The uppermost screen says where. While all are busy, whatever was selected waits with them.
bool EventSystem::findBeginning() {
  const bool isKept = isUsable(selected_.get());
  if (isKept && !isMakeshift_) return false;
  bool isAnyBusy = false, isAnyReady = false, isWished = false;
  Selectable* beginning = nullptr;
  const Object* screen = nullptr;  // where that is
  int uppermost = INT_MIN;
  for (const Canvas* canvas : UiState::get().canvases) {
    if (!canvas->isActive() || !canvas->isShown()) continue;
    for (const auto& component : canvas->object().components()) {
      const auto* place = component->isActive() ? dynamic_cast<IKeysPlace*>(component.get()) : nullptr;
      isAnyBusy |= place && !place->takesKeys();
      if (!place || !place->takesKeys()) continue;
      isAnyReady = true;
      const Canvas* ordered = canvas;
      while (!ordered->hasOwnOrder()) ordered = ordered->object().parent()->getInParents<Canvas>();
      if (ordered->order() < uppermost) continue;
      Object* wish = place->beginningForKeys();
      auto* wished = isUsable(wish) ? wish->get<Selectable>() : nullptr;
      Selectable* found = wished ? wished : Selectable::first(&canvas->object());
      if (!found) continue;
      beginning = found;
      screen = &canvas->object();
      isWished = wished;
      uppermost = ordered->order();
    }
  }
  const Object* above = selected_.get();
  while (above && above != screen) above = above->parent();
  if (isKept && !isWished && (above || !beginning)) return false;  // one elsewhere was for want of any there
  if (!beginning && (isAnyReady || !isAnyBusy)) beginning = Selectable::first();
  if (!beginning || &beginning->object() == selected_.get()) return false;
  select(&beginning->object());
  isMakeshift_ = !isWished;
  return true;
}

void EventSystem::move(Direction direction) {
  if (selected_ && !isUsable(selected_.get())) return;  // it will be again, or another one takes its place
  if (Object* target = listener<IMoveHandler>(selected_.get())) {
    tell<IMoveHandler>(target, [&](IMoveHandler& handler) { handler.onMove(direction); });
  } else if (Selectable* first = Selectable::first()) {
    select(&first->object());
  }
}

void EventSystem::submit() {
  if (selected_) submit(*selected_);
}

void EventSystem::cancel() {
  tell<ICancelHandler>(listener<ICancelHandler>(selected_.get()), [](ICancelHandler& handler) { handler.onCancel(); });
}

bool EventSystem::submit(Object& object) {
  return tell<ISubmitHandler>(listener<ISubmitHandler>(&object), [](ISubmitHandler& handler) { handler.onSubmit(); });
}

Object* EventSystem::objectAt(Vec2 pixel) const { return hitTest(pixel).object; }

EventSystem::Hit EventSystem::hitTest(Vec2 pixel) const {
  struct Place {
    int cameraDepth, layer, order;
    Canvas* canvas;
    Camera* camera;
  };
  std::vector<Place> places;
  const auto& canvases = UiState::get().canvases;
  for (auto each = canvases.rbegin(); each != canvases.rend(); ++each) {
    Canvas& canvas = **each;
    if (!canvas.isActive() || !canvas.hasOwnOrder() || !canvas.isShown()) continue;
    Camera* camera = canvas.camera();
    if (!camera || !camera->isActive()) continue;
    places.push_back({camera->depth(), canvas.sortingLayer(), canvas.order(), &canvas, camera});
  }
  std::stable_sort(places.begin(), places.end(), [](const Place& a, const Place& b) {
    return std::tie(a.cameraDepth, a.layer, a.order) > std::tie(b.cameraDepth, b.layer, b.order);
  });
  for (const Place& place : places) {
    if (Object* object = place.canvas->content_->hit(place.camera->screenToWorld(pixel))) return {object, place.camera};
  }
  return hitLevel(pixel);
}

EventSystem::Hit EventSystem::fingerTest(Vec2 pixel) const {
  const Hit direct = hitTest(pixel);
  if (direct.object && direct.object->getInParents<Selectable>()) return direct;
  const float least = FINGER * pixelsPerUnit();
  std::vector<std::pair<float, Vec2>> near;  // how far, and the nearest point of the control
  for (const Selectable* each : UiState::get().selectables) {
    if (!each->isInteractable()) continue;
    const Rect seen = each->seenAt();
    const Vec2 room{std::max(seen.width, least), std::max(seen.height, least)};
    if (!Rect::around(seen.centre(), room).contains(pixel)) continue;
    if (const auto point = nearestPixel(seen, pixel)) near.emplace_back(distance(*point, pixel), *point);
  }
  std::sort(near.begin(), near.end(), [](const auto& a, const auto& b) { return a.first < b.first; });
  for (const auto& [away, point] : near) {  // one that is covered there isn't meant
    const Hit hit = hitTest(point);
    if (hit.object && hit.object->getInParents<Selectable>()) return hit;
  }
  return direct;
}

EventSystem::Hit EventSystem::pressedTest(const Tracked& pointer) const {
  Object* pressed = pointer.event.pressed.get();
  const auto* control = pressed ? pressed->get<Selectable>() : nullptr;
  if (!control || !pointer.pressedAt.contains(pointer.event.position)) return {};
  const auto point = nearestPixel(control->seenAt(), pointer.event.position);
  const Hit hit = point ? hitTest(*point) : Hit{};
  return listener<IPointerDownHandler>(hit.object) == pressed ? hit : Hit{};
}

// Of things that overlap, the one made last lies uppermost.
EventSystem::Hit EventSystem::hitLevel(Vec2 pixel) const {
  std::vector<Camera*> cameras = Stage::get().cameras;
  std::stable_sort(cameras.begin(), cameras.end(), [](Camera* a, Camera* b) { return a->depth() > b->depth(); });
  for (Camera* camera : cameras) {
    if (camera == UiState::get().camera) continue;
    std::array<Collider*, 32> found;
    const int count = Physics::overlapCircle(camera->screenToWorld(pixel), 0, camera->layers(), found);
    for (int i = count - 1; i >= 0; --i) {
      Object& object = found[static_cast<size_t>(i)]->object();
      if (canBePressed(object)) return {&object, camera};
    }
  }
  return {};
}

EventSystem::Tracked& EventSystem::follow(const Pointer& pointer) {
  Tracked& tracked = pointers_[pointer.id];
  PointerEvent& event = tracked.event;
  event.id = pointer.id;
  event.position = pointer.position;
  event.delta = pointer.delta;
  const bool mayPress = !pointer.isMouse() && !event.dragging;
  Hit hit = pressedTest(tracked);
  if (!hit.object) hit = mayPress ? fingerTest(pointer.position) : hitTest(pointer.position);
  if (!event.isDown) event.camera = hit.camera;
  hover(tracked, hit.object);
  return tracked;
}

void EventSystem::hover(Tracked& pointer, Object* over) {
  PointerEvent& event = pointer.event;
  event.over = over;
  std::vector<base::Ref<Object>> inside;
  for (Object* each = over; each; each = each->parent()) inside.emplace_back(each);
  const auto has = [](const std::vector<base::Ref<Object>>& list, const base::Ref<Object>& object) {
    return std::any_of(list.begin(), list.end(), [&](const auto& each) { return each.handle() == object.handle(); });
  };
  const std::vector<base::Ref<Object>> before = std::exchange(pointer.entered, inside);
  for (const auto& object : before) {
    if (!has(inside, object)) {
      tell<IPointerExitHandler>(object.get(), [&](IPointerExitHandler& handler) { handler.onPointerExit(event); });
    }
  }
  for (auto object = inside.rbegin(); object != inside.rend(); ++object) {
    if (!has(before, *object)) {
      tell<IPointerEnterHandler>(object->get(), [&](IPointerEnterHandler& handler) { handler.onPointerEnter(event); });
    }
  }
}

bool EventSystem::onPointerDown(const Pointer& pointer) {
  Tracked& tracked = follow(pointer);
  PointerEvent& event = tracked.event;
  if (event.isDown) return true;  // another button of the same mouse
  if (!event.over) return false;
  event.button = pointer.button;
  press(tracked);
  return true;
}

void EventSystem::takeRestingFinger(Object& object) {
  for (auto& [id, tracked] : pointers_) {
    PointerEvent& event = tracked.event;
    Object* holder = event.isDown ? (event.dragging ? event.dragged : event.pressed).get() : nullptr;
    if (event.isMouse() || (holder && holder != &object && canBePressed(*holder))) continue;
    const Hit hit = hitTest(event.position);
    if (listener<IPointerDownHandler>(hit.object) != &object) continue;
    event.camera = hit.camera;
    hover(tracked, hit.object);
    return press(tracked);
  }
}

void EventSystem::press(Tracked& pointer) {
  PointerEvent& event = pointer.event;
  Object* over = event.over.get();
  event.pressPosition = event.position;
  event.isDown = event.clickable = true;
  event.dragging = false;
  event.origin = over;
  event.dragged = nullptr;
  select(nullptr);
  Object* target = listener<IPointerDownHandler>(over);
  event.pressed = target ? target : listener<IPointerClickHandler>(over);
  if (const auto* control = target ? target->get<Selectable>() : nullptr) pointer.pressedAt = control->seenAt();
  tell<IPointerDownHandler>(target, [&](IPointerDownHandler& handler) { handler.onPointerDown(event); });
  for (Object* each = event.origin.get(); each; each = each->parent()) {
    tell<IDragHandler>(each, [&](IDragHandler& handler) { handler.onDragReady(event); });
  }
  if (!event.clickable) letGo(event);
}

// The press has become something else.
void EventSystem::letGo(PointerEvent& event) {
  Object* pressed = event.pressed.get();
  event.pressed = nullptr;
  tell<IPointerUpHandler>(pressed, [&](IPointerUpHandler& handler) { handler.onPointerUp(event); });
}

void EventSystem::onPointerMove(const Pointer& pointer) {
  PointerEvent& event = follow(pointer).event;
  if (!event.isDown) return;
  const int threshold = event.isMouse() ? std::max(dragThreshold_, LEAST_MOUSE_DRAG) : dragThreshold_;
  if (!event.dragging && distance(event.position, event.pressPosition) >= static_cast<float>(threshold)) {
    beginDrag(event);
  }
  if (event.dragging) {
    tell<IDragHandler>(event.dragged.get(), [&](IDragHandler& handler) { handler.onDrag(event); });
  }
}

void EventSystem::beginDrag(PointerEvent& event) {
  const auto wants = [&](Object& object) {
    for (const auto& component : object.components()) {
      const auto* handler = component->isActive() ? dynamic_cast<IDragHandler*>(component.get()) : nullptr;
      if (handler && handler->wantsDrag(event)) return true;
    }
    return false;
  };
  Object* taker = event.origin.get();
  while (taker && !wants(*taker)) taker = taker->parent();
  if (!taker) return;
  event.dragging = true;
  event.clickable = false;
  event.dragged = taker;
  if (event.pressed != taker) letGo(event);
  tell<IDragHandler>(taker, [&](IDragHandler& handler) { handler.onDragBegin(event); });
}

void EventSystem::onPointerUp(const Pointer& pointer) { release(pointer, true); }
void EventSystem::onPointerCancel(const Pointer& pointer) { release(pointer, false); }

void EventSystem::release(const Pointer& pointer, bool click) {
  Tracked& tracked = follow(pointer);
  PointerEvent& event = tracked.event;
  if (event.isDown && (!pointer.isMouse() || pointer.button == event.button || !click)) {
    event.isDown = false;
    event.clickable = event.clickable && click;
    tell<IPointerUpHandler>(event.pressed.get(), [&](IPointerUpHandler& handler) { handler.onPointerUp(event); });
    Object* clicked = listener<IPointerClickHandler>(event.origin.get());
    if (event.clickable && clicked && clicked == listener<IPointerClickHandler>(event.over.get()) &&
        !isSecondTap(event, *clicked)) {
      tell<IPointerClickHandler>(clicked, [&](IPointerClickHandler& handler) { handler.onPointerClick(event); });
    }
    if (event.dragging) {
      tell<IDragHandler>(event.dragged.get(), [&](IDragHandler& handler) { handler.onDragEnd(event); });
    }
    event.dragging = event.clickable = false;
    event.pressed = event.dragged = event.origin = nullptr;
  }
  if (pointer.isMouse()) return;
  hover(tracked, nullptr);  // a lifted finger is nowhere
  pointers_.erase(pointer.id);
}

// Who taps twice by habit means one thing.
bool EventSystem::isSecondTap(const PointerEvent& event, Object& clicked) {
  const auto* control = clicked.get<Selectable>();
  if (control && !control->isInteractable()) return false;  // it does nothing anyway
  const double passed = Time::realNow() - lastClick_.time;
  const bool isSameControl = lastClick_.object == &clicked;
  const bool isSamePlace = distance(event.position, lastClick_.position) < FINGER / 2 * pixelsPerUnit();
  if (lastClick_.time >= 0 && isSamePlace && passed < (isSameControl ? DOUBLE_TAP : UNSEEN)) return true;
  lastClick_ = {Time::realNow(), event.position, &clicked};
  return false;
}

void EventSystem::onPointerScroll(const Pointer& pointer, Vec2 amount) {
  PointerEvent& event = follow(pointer).event;
  event.scroll = amount;
  tell<IScrollHandler>(listener<IScrollHandler>(event.over.get()),
                       [&](IScrollHandler& handler) { handler.onScroll(event); });
  event.scroll = {};
}

void EventSystem::navigate() {
  const Input* input = Input::get();
  if (!input) return;
  const bool byKeys = input->device() == Device::Keyboard || input->device() == Device::Gamepad;
  const bool isNew = byKeys && findBeginning();  // then this key neither leaves nor presses it
  const Vec2 way{input->axis("UIHorizontal"), input->axis("UIVertical")};
  if (std::max(std::abs(way.x), std::abs(way.y)) < 0.5f) {
    moving_ = false;
  } else if (!moving_ || Time::realNow() >= nextMove_) {
    nextMove_ = Time::realNow() + (moving_ ? NEXT_REPEAT : FIRST_REPEAT);
    moving_ = true;
    if (isNew) {
      // The key has to come again, or to stay.
    } else if (std::abs(way.x) > std::abs(way.y)) {
      move(way.x > 0 ? Direction::Right : Direction::Left);
    } else {
      move(way.y > 0 ? Direction::Up : Direction::Down);
    }
  }
  if (input->wentDown("UISubmit") && !isNew) submit();
  if (input->wentDown("UICancel")) cancel();
}

}  // namespace engine
