/*
 * Keeps flags from pointers, selection and canvas groups, makes one state of them and shows it in
 * tint, picture, face and focus mark. The handlers change a flag and call updateState(), which
 * picks the state and passes it to doStateTransition() if the looks change. For keys, onEnable()
 * and onDisable() keep the control in UiState's list, which findNext() and first() search;
 * onMove() scrolls a list where no neighbour is found.
 */
#include "engine/ui/Selectable.h"

#include <algorithm>

#include "engine/core/Type.h"
#include "engine/render/Camera.h"
#include "engine/ui/Canvas.h"
#include "engine/ui/CanvasGroup.h"
#include "engine/ui/EventSystem.h"
#include "engine/ui/Image.h"
#include "engine/ui/ScrollRect.h"
#include "engine/ui/UiState.h"

namespace engine {

void describe(Type<ColorBlock>& type) {
  type.field("normal", &ColorBlock::normal);
  type.field("highlighted", &ColorBlock::highlighted);
  type.field("pressed", &ColorBlock::pressed);
  type.field("selected", &ColorBlock::selected);
  type.field("disabled", &ColorBlock::disabled);
  type.field("fadeDuration", &ColorBlock::fadeDuration);
}
void describe(Type<StatePictures>& type) {
  type.field("highlighted", &StatePictures::highlighted);
  type.field("pressed", &StatePictures::pressed);
  type.field("selected", &StatePictures::selected);
  type.field("disabled", &StatePictures::disabled);
}
void describe(Type<Selectable>& type) {
  type.field("target", &Selectable::target_).fromOwnObject();
  type.field("interactable", &Selectable::interactable_);
  type.field("navigable", &Selectable::navigable_);
  type.field("colors", &Selectable::colors_);
  type.field("pictures", &Selectable::pictures_);
  type.field("face", &Selectable::face_);
  type.field("pressShift", &Selectable::pressShift_);
  type.field("focus", &Selectable::focus_);
}

void Selectable::setInteractable(bool interactable) {
  if (interactable_ == interactable) return;
  interactable_ = interactable;
  updateState(false);
}

void Selectable::onCanvasGroupChanged() {
  const CanvasGroup::Effect groups = CanvasGroup::at(rect());
  groupsGrey_ = groups.grey;
  groupsAllow_ = groups.interactable;
  updateState(false);
}

void Selectable::onEnable() {
  UiElement::onEnable();
  UiState::get().selectables.push_back(this);
  const CanvasGroup::Effect groups = CanvasGroup::at(rect());
  groupsAllow_ = groups.interactable;
  groupsGrey_ = groups.grey;
  // Instant also gets past the test for an unchanged state, so the looks are set afresh whenever
  // it is enabled.
  updateState(true);
}

void Selectable::onDisable() {
  std::erase(UiState::get().selectables, this);
  if (selected_) EventSystem::get().select(nullptr);
  instantClearState();
  UiElement::onDisable();
}

void Selectable::instantClearState() {
  // updateState() returns at once on an inactive control, so the looks are reset directly. This
  // also takes back the press shift and the paleness.
  inside_ = pressed_ = selected_ = false;
  shown_ = State::Normal;
  doStateTransition(State::Normal, true);
}

void Selectable::updateState(bool instant) {
  if (!isActive()) return;
  // Disabled beats pressed, pressed beats selected, and selected beats highlighted. A press that
  // slides off falls back to selected or normal, and shows again if the pointer returns before the
  // release.
  State state = State::Normal;
  if (!isInteractable()) {
    state = State::Disabled;
  } else if (pressed_ && inside_) {
    state = State::Pressed;
  } else if (selected_) {
    state = State::Selected;
  } else if (inside_) {
    state = State::Highlighted;
  }
  // A disabled control that keeps its looks is drawn as normal, so a change of keepsLooks() needs
  // a new transition though the state is the same.
  const bool sameLooks = state != State::Disabled || keepsLooks() == keptLooks_;
  if (state == shown_ && sameLooks && !instant) return;
  shown_ = state;
  keptLooks_ = keepsLooks();
  doStateTransition(state, instant);
}

void Selectable::doStateTransition(State state, bool instant) {
  if (state == State::Disabled && keepsLooks()) state = State::Normal;
  // Must stand in the order of State, whose value is the index.
  const Color colors[] = {colors_.normal, colors_.highlighted, colors_.pressed, colors_.selected, colors_.disabled};
  if (target_) target_->fadeTint(colors[static_cast<size_t>(state)], instant ? 0 : colors_.fadeDuration);
  showPicture(state);
  if (face_) {
    // Only the difference from the last shift is added, so a position that others gave the face is
    // kept. With a shift of -4, a face at 10 goes to 6 and back to 10.
    const Vec2 shift = state == State::Pressed ? pressShift_ : Vec2{};
    if (shift != shifted_)
      face_->setAnchoredPosition(face_->anchoredPosition() + shift - std::exchange(shifted_, shift));
    const bool pale = state == State::Disabled;
    auto* group = pale != pale_ ? face_->object().get<CanvasGroup>() : nullptr;
    // Multiplied on the way in and divided on the way out, so changes that others make to the
    // alpha survive. pale_ keeps either from happening twice in a row.
    if (group) group->setAlpha(group->alpha() * (pale ? PALE : 1 / PALE));
    pale_ = pale;
  }
  if (focus_) focus_->setActive(state == State::Selected);
}

void Selectable::showPicture(State state) {
  auto* image = dynamic_cast<Image*>(target_);
  if (!image) return;
  // Normal has no picture here and falls back on normal_, as does a state that was given none.
  // Because of that null, an image without a picture needs its own test below.
  Picture* const all[] = {nullptr, pictures_.highlighted, pictures_.pressed, pictures_.selected, pictures_.disabled};
  Picture* now = image->picture();
  // Whoever gave it another picture meanwhile meant the normal one.
  if (!now || std::find(std::begin(all), std::end(all), now) == std::end(all)) normal_ = now;
  Picture* wanted = all[static_cast<size_t>(state)];
  image->setPicture(wanted ? wanted : normal_);
}

void Selectable::onPointerEnter(PointerEvent&) {
  inside_ = true;
  updateState(false);
}

void Selectable::onPointerExit(PointerEvent&) {
  inside_ = false;
  updateState(false);
}

void Selectable::onPointerDown(PointerEvent& event) {
  if (event.button != MouseButton::Left) return;
  pressed_ = true;
  updateState(false);
}

void Selectable::onPointerUp(PointerEvent& event) {
  if (event.button != MouseButton::Left) return;
  pressed_ = false;
  updateState(false);
}

void Selectable::onSelect() {
  selected_ = true;
  updateState(false);
}

void Selectable::onDeselect() {
  selected_ = false;
  updateState(false);
}

void Selectable::onMove(Direction direction) {
  if (Selectable* next = findNext(direction)) return EventSystem::get().select(&next->object());
  if (ScrollRect* list = ScrollRect::findFor(*this, direction)) list->onMove(direction);
}

bool Selectable::canBeSelected() const {
  const Canvas* own = canvas();
  return navigable_ && isActive() && isInteractable() && own && own->isShown() && CanvasGroup::at(rect()).alpha > 0;
}

Rect Selectable::seenAt() const {
  const Rect world = rect().worldRect();
  // Pixels make controls under different cameras comparable.
  const Camera* camera = canvas() ? canvas()->camera() : nullptr;
  if (!camera) return world;
  const Vec2 low = camera->worldToScreen(world.min()), size = camera->worldToScreen(world.max()) - low;
  return {low.x, low.y, size.x, size.y};
}

// Whether it has been scrolled out of its list. One who goes about within that list may still go there, and from
// anywhere into one that takes the whole screen, such as a map.
static bool isOutOfView(const Selectable& control, const Selectable* goer) {
  for (const auto* list = control.object().getInParents<ScrollRect>(); list;
       list = list->object().parent() ? list->object().parent()->getInParents<ScrollRect>() : nullptr) {
    const bool hidesOthers = list->viewport().parts.mask || list->rect().parts.mask;
    // The lists around the control are asked from the innermost outwards, and one that hides it
    // from the goer is enough. Without a goer, a list counts even if it has no mask.
    if (list->shows(control.rect()) || (goer && !hidesOthers)) continue;
    const Object* each = goer ? &goer->object() : nullptr;
    while (each && each != &list->object()) each = each->parent();
    if (!each) return true;
  }
  return false;
}

// Near ones win, and those that lie straight ahead.
Selectable* Selectable::findNext(Direction direction) const {
  const Vec2 ways[] = {{-1, 0}, {1, 0}, {0, 1}, {0, -1}};
  const Vec2 way = ways[static_cast<size_t>(direction)];
  const Rect own = seenAt();
  const Vec2 from = own.centre() + way * own.size() / 2;
  Selectable* best = nullptr;
  float bestScore = 0;
  for (Selectable* each : UiState::get().selectables) {
    if (each == this || !each->canBeSelected()) continue;
    const Vec2 other = each->seenAt().centre();
    const Vec2 offset = other - (own.contains(other) ? own.centre() : from);  // it may lie on a larger one
    const float ahead = dot(offset, way);
    if (ahead <= 0 || isOutOfView(*each, this)) continue;
    // This is the cosine divided by the distance: 100 straight ahead scores 0.01, while (60, 60)
    // is only 85 away but scores 60 / 7200, about 0.008. As ahead is positive, the divisor can't
    // be zero. On a tie the one found earlier stays.
    const float score = ahead / offset.squaredLength();
    if (score > bestScore) {
      best = each;
      bestScore = score;
    }
  }
  return best;
}

Selectable* Selectable::first(const Object* below) {
  Selectable* best = nullptr;
  // With no object given every control passes; otherwise the object's own control does too.
  const auto isBelow = [&](const Selectable& control) {
    const Object* each = &control.object();
    while (below && each && each != below) each = each->parent();
    return each != nullptr;
  };
  const auto before = [](const Selectable& a, const Selectable& b) {  // as one reads
    const Vec2 first = a.seenAt().centre(), second = b.seenAt().centre();
    // y grows upwards, so the higher one comes first, and at the same height the left one.
    return first.y != second.y ? first.y > second.y : first.x < second.x;
  };
  for (Selectable* each : UiState::get().selectables) {
    if (!each->canBeSelected() || !isBelow(*each) || isOutOfView(*each, nullptr)) continue;
    if (!best || before(*each, *best)) best = each;
  }
  return best;
}

}  // namespace engine
