#pragma once

#include "engine/core/Component.h"
#include "engine/core/Content.h"
#include "engine/ui/Edges.h"

namespace engine {

class Canvas;
class CanvasGroup;
class RectMask;

enum class Axis : uint8_t { Horizontal, Vertical };

// The place and size of an object in an interface. The object's origin is the rectangle's pivot. Content writes it in
// short; distances from an edge reach to the rectangle's own edge there, positive ones go right and up:
//
//   rect: { size: [1400, 900] }                       in the middle of the parent
//   rect: { right: -48, top: -48, size: [144, 144] }  in its upper right corner, 48 inside
//   rect: { left: 24, right: -24, height: 168 }       as wide as the parent, less 24 on each side
//   rect: { bottom: 90, x: 300 }                      at the lower edge, 300 right of its middle
//   rect: { top: -24, portrait: { top: -200, width: 1200 } }  other values while the screen is higher than wide
//
// Where a notch or the like covers an edge of the screen, distances of more than 0 from that edge count from where the
// notch ends, also for what stands below a rectangle that reaches the edge. What has no distance still reaches it, and
// is larger by the strip: a background stays whole.
//
// A template's rectangle keeps what its user doesn't mention. Without a size, one with a picture takes the picture's,
// any other fills its parent.
class UiRect : public Component {
 public:
  struct Values {
    Vec2 anchorMin, anchorMax{1, 1};  // parts of the parent's size, from its lower left corner
    Vec2 pivot{0.5f, 0.5f};           // part of the own size
    Vec2 position;                    // of the pivot, from its place between the anchors
    Vec2 size;                        // beyond what lies between the anchors
  };
  // The rectangle of an object; given to it when it has none.
  static UiRect& of(Object& object);
  static UiRect* find(const Object& object);

  // As it came out, in the units of its own space.
  Vec2 size() const;
  float width() const { return size().x; }
  float height() const { return size().y; }
  Rect rect() const;             // the pivot is at (0, 0)
  const Edges& covered() const;  // what a notch takes of it
  Vec2 worldCentre() const;
  void worldCorners(Vec2 (&corners)[4]) const;  // counter-clockwise from the lower left
  Rect worldRect() const;                       // the upright one around it
  bool contains(Vec2 world) const;
  Vec2 toLocal(Vec2 world) const { return object().toLocal(world).xy(); }

  // Whatever the anchors are.
  void setSize(Vec2 size);
  void setSize(Axis axis, float size);
  void setWidth(float width) { setSize(Axis::Horizontal, width); }
  void setHeight(float height) { setSize(Axis::Vertical, height); }

  // The object's position says the same from the parent's pivot; each follows the other. Under another parent it's the
  // same again, unless Object::setParent() keeps the place on the screen.
  Vec2 anchoredPosition() const;
  void setAnchoredPosition(Vec2 position);
  void setAnchoredX(float x) { setAnchoredPosition({x, anchoredPosition().y}); }

  // Changing these keeps the anchored position and the size beyond the anchors, so the rectangle moves.
  Vec2 anchorMin() const { return values().anchorMin; }
  Vec2 anchorMax() const { return values().anchorMax; }
  void setAnchors(Vec2 min, Vec2 max);
  void setAnchors(Vec2 point) { setAnchors(point, point); }
  Vec2 pivot() const { return values().pivot; }
  void setPivot(Vec2 pivot);
  Vec2 sizeDelta() const { return values().size; }
  void setSizeDelta(Vec2 size);

  // The nearest one above, and the nearest canvas, its own included.
  UiRect* parent() const;
  Canvas* canvas() const;

  // For layout groups: the size along one axis and where it begins, from the parent's left or upper edge.
  void arrange(Axis axis, float start, float size);
  // Whether a group chooses the size: it filled its parent, or it has a LayoutElement that says what it wants.
  bool isSizedByGroup(Axis axis) const;

  // What it's made of; there may be a second set for portrait screens.
  const Values& values() const;  // those that count now
  void setValues(const Values& values);
  const Values& values(bool portrait) const { return portrait && hasPortrait_ ? portrait_ : landscape_; }

  // For the other parts of an interface: which of them are on this object (they enter and leave by themselves), and
  // that one of them came, went or changed places.
  struct Parts {
    Canvas* canvas = nullptr;
    CanvasGroup* group = nullptr;
    RectMask* mask = nullptr;
    int groups = 0, fitters = 0;  // layouts: of the children, of the object itself
  };
  Parts parts;
  void structureChanged();

  void onConfigure() override;
  void onCreate() override;
  void onEnable() override;
  void onDisable() override;
  void onDestroy() override;
  void onMoved(bool keptWorldPlace) override;
  void onChildrenChanged() override;

 private:
  friend class Canvas;
  friend class Layout;
  friend class RectReader;
  friend class Ui;
  friend void describe(Type<UiRect>& type);

  // From its first use on it knows its parent and stands in its place.
  void settle() const;
  void attach();
  Vec2 measured() const;  // the size that follows from the parent's
  void noteReach();
  Edges keepClear(Vec2& origin);
  void update(bool tellLayout);  // size and place, after something above or on it changed
  void tellChildren();
  void adopt(Object& object);
  void showOrientation(bool portrait);

  Values landscape_, portrait_;
  bool hasPortrait_ = false;

  bool settled_ = false;
  bool isPortrait_ = false;  // which set counts
  Object* above_ = nullptr;  // the object's parent when parent_ was looked up
  base::Ref<UiRect> parent_;
  Vec2 size_;
  Vec2 origin_;          // of the anchored position, in the parent's space
  Vec2 anchoredBefore_;  // under the parent before

  struct Reach {
    bool low[2], high[2];  // whether content put it at the parent's edge or beyond, by axis
  };
  Reach reach_[2] = {};  // landscape, portrait
  Edges covered_;
  Vec2 grown_;               // what a notch adds to the size
  bool isArranged_[2] = {};  // by a group, which keeps clear itself

  bool layoutWaits_ = false;
  bool filled_[2][2] = {};  // landscape, portrait: its parent along an axis, before a group arranged it
};
void describe(Type<UiRect::Values>& type);

}  // namespace engine
