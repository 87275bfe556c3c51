#pragma once

#include "engine/ui/UiRect.h"

namespace engine {

// Says how much room its object asks for. Negative: it has no wish, and the next one on the object is asked.
class ILayoutElement {
 public:
  virtual ~ILayoutElement() = default;
  virtual float minSize(Axis) const { return -1; }
  virtual float preferredSize(Axis) const { return -1; }
  virtual float flexibleSize(Axis) const { return -1; }  // its share of what is left over
  virtual int layoutPriority() const { return 0; }       // the highest one with a wish decides
};

// Gives sizes and places: to its children, or to its own object. All horizontal passes run before the vertical ones,
// parents before children.
class ILayoutController {
 public:
  virtual ~ILayoutController() = default;
  virtual void setLayoutHorizontal() = 0;
  virtual void setLayoutVertical() = 0;
  virtual bool arrangesChildren() const = 0;
};

// Runs the layouts that something changed, once a frame before drawing.
class Layout {
 public:
  static void changed(UiRect& rect);     // its wishes, its size or its children: the groups around it run anew
  static void rebuildNow(UiRect& rect);  // it and all below it, within this call
  static void run();                     // everything that changed

  static float minSize(const UiRect& rect, Axis axis);
  static float preferredSize(const UiRect& rect, Axis axis);  // never below the least one
  static float flexibleSize(const UiRect& rect, Axis axis);

 private:
  static void wait(UiRect& top);
  static void pass(UiRect& rect, Axis axis);
};

}  // namespace engine
