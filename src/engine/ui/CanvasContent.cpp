/*
 * Flattens the object tree below a canvas into one list in drawing order, and walks that list to
 * draw it or to find what lies under a point. Canvases, groups and masks open a scope that ends at
 * a later index; graphics and drawables are plain entries. changed() marks the list as stale and
 * hands back drawables that left the interface, and the next walk() builds it anew. draw() and
 * hit() share walk(), so both see the same order, effects and masks.
 */
#include "engine/ui/CanvasContent.h"

#include "engine/render/Drawable.h"
#include "engine/ui/Canvas.h"
#include "engine/ui/Graphic.h"
#include "engine/ui/RectMask.h"

namespace engine {

void CanvasContent::changed() {
  if (stale_) return;
  stale_ = true;
  for (const Node& node : nodes_) {  // what was taken out of the interface is the renderer's again
    // The handle tells whether the drawable still exists; the plain pointer can't.
    if (node.kind != Node::Kind::Drawable || !node.handle.alive()) continue;
    const bool isPlaced = node.component->object().getInParents<UiRect>();  // here, on another canvas or in a pool
    if (!isPlaced) static_cast<Drawable*>(node.component)->setInCanvas(false);
  }
}

uint32_t CanvasContent::open(Node::Kind kind, Component* component) {
  nodes_.push_back({kind, 0, component, {}});
  // An index, since the list may move in memory while children are added.
  return static_cast<uint32_t>(nodes_.size() - 1);
}

void CanvasContent::build() {
  nodes_.clear();
  add(canvas_.object());
  // Last, so that a changed() during the build returns at once.
  stale_ = false;
}

void CanvasContent::add(Object& object) {
  const UiRect* rect = UiRect::find(object);
  if (rect && !object.isActive()) return;  // it says when it's back
  if (rect && rect->parts.canvas && rect->parts.canvas != &canvas_) {
    // A canvas switched off hides everything below it, and one with its own order draws its own
    // list. Either way the whole branch stays out.
    if (!rect->parts.canvas->isEnabled() || rect->parts.canvas->hasOwnOrder()) return;
  }
  // At most one canvas, one group and one mask, closed once the children are in.
  uint32_t scopes[3];
  int count = 0;
  if (rect && rect->parts.canvas) scopes[count++] = open(Node::Kind::Canvas, rect->parts.canvas);
  if (rect && rect->parts.group) scopes[count++] = open(Node::Kind::Group, rect->parts.group);
  if (rect && rect->parts.mask) scopes[count++] = open(Node::Kind::Mask, rect->parts.mask);

  for (const auto& component : object.components()) {
    if (auto* graphic = dynamic_cast<Graphic*>(component.get())) {
      if (graphic->isEnabled()) nodes_.push_back({Node::Kind::Graphic, 0, graphic, {}});
    } else if (auto* drawable = dynamic_cast<Drawable*>(component.get())) {
      if (!dynamic_cast<Canvas*>(drawable)) drawable->setInCanvas(true);  // also what comes back
      // The object's own canvas is already there as a scope; as a drawable it would be drawn
      // inside itself.
      if (drawable->isInCanvas() && (!rect || drawable != rect->parts.canvas)) {
        nodes_.push_back({Node::Kind::Drawable, 0, drawable, drawable->handle()});
      }
    }
  }
  for (const auto& child : object.children()) {
    if (!child->isDestroyed()) add(*child);
  }
  while (count) nodes_[scopes[--count]].end = static_cast<uint32_t>(nodes_.size());
}

template <class Enter, class Leave, class Visit>
void CanvasContent::walk(Enter enter, Leave leave, Visit visit) {
  if (stale_) build();
  const UiRect& rect = *UiRect::find(canvas_.object());
  scopes_.clear();
  const CanvasGroup::Effect outside = rect.parent() ? CanvasGroup::at(*rect.parent()) : CanvasGroup::Effect{};
  // Ends past the last index, so the loop never closes it and scopes_.back() is always there. It
  // carries the effect of the groups above the canvas.
  scopes_.push_back({static_cast<uint32_t>(nodes_.size()), outside, false, false, false, {}});
  for (uint32_t i = 0; i < nodes_.size(); ++i) {
    // With a canvas ending at 4 and a group inside it ending at 3, the group is left before node
    // 3, which then belongs to the canvas alone. Several scopes can end at one index.
    while (scopes_.back().end == i) {
      leave(scopes_.back());
      scopes_.pop_back();
    }
    const Node& node = nodes_[i];
    if (node.end) {
      // A copy, so touchable, effect and window pass down until this scope replaces one of them.
      Scope scope = scopes_.back();
      scope.end = node.end;
      scope.clips = false;
      if (node.kind == Node::Kind::Canvas) {
        scope.touchable = static_cast<Canvas*>(node.component)->isTouchable();
      } else if (node.kind == Node::Kind::Group) {
        scope.effect = static_cast<CanvasGroup*>(node.component)->under(scope.effect);
      } else {
        scope.clips = scope.masked = true;
        scope.window = static_cast<RectMask*>(node.component)->window();
      }
      enter(scope);
      scopes_.push_back(scope);
    } else {
      visit(node, scopes_.back());
    }
  }
  while (!scopes_.empty()) {
    leave(scopes_.back());
    scopes_.pop_back();
  }
}

void CanvasContent::draw(DrawList& list) {
  // A canvas with an order of its own still lies behind the windows that the tree puts it in.
  int windows = 0;
  for (const UiRect* above = UiRect::find(canvas_.object())->parent(); above; above = above->parent()) {
    if (!above->parts.mask) continue;
    list.pushClip(above->parts.mask->window());
    ++windows;
  }
  float alpha = 1, light = 1;
  const auto fade = [&](const CanvasGroup::Effect& effect) {
    if (alpha == effect.alpha && light == effect.light) return;
    list.fade(alpha = effect.alpha);
    list.dim(light = effect.light);
  };
  walk(
      [&](const Scope& scope) {
        if (scope.clips) list.pushClip(scope.window);
      },
      [&](const Scope& scope) {
        if (scope.clips) list.popClip();
      },
      [&](const Node& node, const Scope& scope) {
        if (scope.effect.alpha <= 0) return;
        fade(scope.effect);
        if (node.kind == Node::Kind::Graphic) {
          auto& graphic = static_cast<Graphic&>(*node.component);
          if (scope.masked && !graphic.rect().worldRect().overlaps(scope.window)) return;
          list.style(graphic.material());
          graphic.draw(list);
        } else if (node.handle.alive()) {
          auto& drawable = static_cast<Drawable&>(*node.component);
          // Objects without a UiRect are listed even while inactive, so this is asked at each
          // draw.
          if (!drawable.isActive() || !drawable.isVisible()) return;
          list.style(nullptr);
          drawable.draw(list);
          list.flash({0, 0, 0, 0});
        }
      });
  fade({});
  while (windows--) list.popClip();
}

Object* CanvasContent::hit(Vec2 world) {
  for (const UiRect* above = UiRect::find(canvas_.object())->parent(); above; above = above->parent()) {
    // These masks aren't in this canvas's own list, so walk() wouldn't meet them.
    if (above->parts.mask && !above->parts.mask->window().contains(world)) return nullptr;
  }
  Object* result = nullptr;
  int outside = 0;  // how many masks around this place don't contain the point
  walk(
      [&](const Scope& scope) {
        if (scope.clips && !scope.window.contains(world)) ++outside;
      },
      [&](const Scope& scope) {
        if (scope.clips && !scope.window.contains(world)) --outside;
      },
      [&](const Node& node, const Scope& scope) {
        if (outside || !scope.touchable || !scope.effect.blocks || node.kind != Node::Kind::Graphic) return;
        const auto& graphic = static_cast<const Graphic&>(*node.component);
        // No early stop: later nodes lie on top, so the last match wins.
        if (graphic.isTouchable() && graphic.contains(world)) result = &graphic.object();
      });
  return result;
}

}  // namespace engine
