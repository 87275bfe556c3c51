#pragma once

#include <vector>

#include "engine/core/Component.h"
#include "engine/ui/CanvasGroup.h"

namespace engine {

class Canvas;
class DrawList;
class Drawable;
class Graphic;

// All that one canvas shows, as a flat list in the order of drawing. Built anew only after something came, went or
// moved in the tree, so that a frame costs one pass over it.
class CanvasContent {
 public:
  explicit CanvasContent(Canvas& canvas) : canvas_(canvas) {}

  void changed();
  void draw(DrawList& list);
  Object* hit(Vec2 world);  // the uppermost thing that a pointer touches there

 private:
  struct Node {
    enum class Kind : uint8_t { Graphic, Drawable, Group, Mask, Canvas } kind;
    uint32_t end = 0;  // of a group, mask or canvas: the first node that isn't in it any more
    Component* component = nullptr;
    base::Handle handle;  // of a drawable, which doesn't say when it goes
  };
  // What holds for a stretch of the list.
  struct Scope {
    uint32_t end;
    CanvasGroup::Effect effect;
    bool touchable;
    bool masked;  // shows only inside the window, which may be that of a mask further out
    bool clips;   // begins with that mask
    Rect window;
  };

  void build();
  void add(Object& object);
  uint32_t open(Node::Kind kind, Component* component);
  template <class Enter, class Leave, class Visit>
  void walk(Enter enter, Leave leave, Visit visit);

  Canvas& canvas_;
  std::vector<Node> nodes_;
  std::vector<Scope> scopes_;
  bool stale_ = true;
};

}  // namespace engine
