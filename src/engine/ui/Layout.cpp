/*
 * Collects rectangles whose layout is out of date and runs them together. changed() climbs to the
 * topmost rectangle that the change can reach and puts it in a shared queue; run() empties the
 * queue and sends pass() down from each entry, first for widths, then for heights. The static size
 * functions combine the wishes of an object's components for the controllers that run in a pass.
 */
#include "engine/ui/Layout.h"

#include <algorithm>
#include <vector>

#include "engine/core/Object.h"

namespace engine {

namespace {

constexpr int MOST_ROUNDS = 8;  // layouts that keep changing each other must not stop the game

std::vector<base::Ref<UiRect>>& waiting() {
  static std::vector<base::Ref<UiRect>> list;
  return list;
}

// The largest wish among those of the highest priority; 0 when there is none.
template <class Wish>
float strongest(const UiRect& rect, Wish wish) {
  float result = 0;
  int priority = INT32_MIN;
  for (const auto& component : rect.object().components()) {
    if (!component->isEnabled()) continue;
    const auto* element = dynamic_cast<const ILayoutElement*>(component.get());
    if (!element || element->layoutPriority() < priority) continue;
    const float value = wish(*element);
    // Without a wish the priority stays as it was, so a lower one can still decide. Wishes of 50
    // at priority 0 and 30 at priority 1 give 30; with -1 at priority 1 it stays 50.
    if (value < 0) continue;
    result = element->layoutPriority() > priority ? value : std::max(result, value);
    priority = element->layoutPriority();
  }
  return result;
}

}  // namespace

float Layout::minSize(const UiRect& rect, Axis axis) {
  return strongest(rect, [axis](const ILayoutElement& element) { return element.minSize(axis); });
}
float Layout::preferredSize(const UiRect& rect, Axis axis) {
  return std::max(minSize(rect, axis),
                  strongest(rect, [axis](const ILayoutElement& element) { return element.preferredSize(axis); }));
}
float Layout::flexibleSize(const UiRect& rect, Axis axis) {
  return strongest(rect, [axis](const ILayoutElement& element) { return element.flexibleSize(axis); });
}

void Layout::changed(UiRect& rect) {
  if (!rect.settled_) return;
  UiRect* top = &rect;
  // The size of a child can move its siblings and resize the parent, so the climb goes on while
  // the parent has a group.
  for (UiRect* above = top->parent(); above && above->parts.groups; above = top->parent()) top = above;
  if (!top->parts.groups && !top->parts.fitters) return;
  wait(*top);
}

void Layout::wait(UiRect& top) {
  // The flag keeps a rectangle from standing in the queue twice.
  if (std::exchange(top.layoutWaits_, true)) return;
  waiting().push_back(&top);
}

// Parents before children, as far down as one layout hands on to the next.
void Layout::pass(UiRect& rect, Axis axis) {
  if (!rect.parts.groups && !rect.parts.fitters) return;
  const auto& components = rect.object().components();
  for (const bool ofChildren : {false, true}) {  // its own size first
    for (size_t i = 0; i < components.size(); ++i) {
      auto* controller = dynamic_cast<ILayoutController*>(components[i].get());
      if (!controller || !components[i]->isActive() || controller->arrangesChildren() != ofChildren) continue;
      if (axis == Axis::Horizontal) {
        controller->setLayoutHorizontal();
      } else {
        controller->setLayoutVertical();
      }
    }
  }
  // A fitter alone does not hand on to the children.
  if (!rect.parts.groups) return;
  for (const auto& child : rect.object().children()) {
    if (UiRect* below = UiRect::find(*child); below && child->isActive()) pass(*below, axis);
  }
}

void Layout::rebuildNow(UiRect& rect) {
  // run() takes the whole queue, so other waiting rectangles are laid out as well.
  wait(rect);
  run();
}

void Layout::run() {
  for (int round = 0; round < MOST_ROUNDS && !waiting().empty(); ++round) {
    // The queue is emptied first, so what changes during the passes waits for the next round.
    const std::vector<base::Ref<UiRect>> tops = std::move(waiting());
    waiting().clear();
    for (const auto& top : tops) {
      if (!top) continue;
      // Cleared before the passes, so that they can queue the same rectangle again.
      top->layoutWaits_ = false;
      if (!top->object().isActive()) continue;
      pass(*top, Axis::Horizontal);
      pass(*top, Axis::Vertical);
    }
  }
  // What is left after the last round is dropped. Its flags must go too, or wait() would turn
  // these rectangles away from then on.
  for (const auto& top : waiting()) {
    if (top) top->layoutWaits_ = false;
  }
  waiting().clear();
}

}  // namespace engine
