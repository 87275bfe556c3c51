#pragma once

#include "base/Event.h"
#include "engine/core/Type.h"
#include "engine/ui/PointerEvent.h"
#include "engine/ui/UiElement.h"

namespace engine {

class Selectable;

// Moves a content that is larger than its window by drags, the wheel and code, and to what keys select in it.
class ScrollRect : public UiElement, public IDragHandler, public IScrollHandler, public IMoveHandler {
 public:
  UiRect* content() const { return content_; }
  UiRect& viewport() const { return viewport_ ? *viewport_ : rect(); }
  bool scrolls(Axis axis) const { return axis == Axis::Horizontal ? horizontal_ : vertical_; }

  // (0, 0) shows the content's lower left corner, (1, 1) its upper right one.
  Vec2 normalizedPosition() const;
  void setNormalizedPosition(Vec2 position);
  float horizontalNormalizedPosition() const { return normalizedPosition().x; }
  float verticalNormalizedPosition() const { return normalizedPosition().y; }
  void setHorizontalNormalizedPosition(float x) { setNormalizedPosition(Axis::Horizontal, x); }
  void setVerticalNormalizedPosition(float y) { setNormalizedPosition(Axis::Vertical, y); }
  base::Event<Vec2>& changed() { return changed_; }  // the normalised position, once for each frame that moved it

  Vec2 velocity() const { return velocity_; }  // units a second
  void setVelocity(Vec2 velocity) { velocity_ = velocity; }
  void stopMoving() { velocity_ = {}; }
  bool isDragged() const { return dragged_; }
  bool shows(const UiRect& part) const;  // the middle of what lies in its content

  void onDragReady(PointerEvent& event) override;  // a touch stops it
  bool wantsDrag(const PointerEvent& event) const override;
  void onDragBegin(PointerEvent& event) override;
  void onDrag(PointerEvent& event) override;
  void onDragEnd(PointerEvent& event) override;
  void onScroll(PointerEvent& event) override;
  void onMove(Direction direction) override;  // by keys, where there is nothing to select
  // The list that such a key moves: that of the control, else another one that is seen.
  static ScrollRect* findFor(const Selectable& control, Direction direction);

  void onLateFrame() override;
  void onDisable() override;

 private:
  friend void describe(Type<ScrollRect>& type);
  void setNormalizedPosition(Axis axis, float position);
  Rect area() const;                       // of the content, in the viewport's space; at least as large as the viewport
  Vec2 overshoot(const Rect& area) const;  // the way back to its limits
  void moveContent(Vec2 by);
  void glide(float seconds);
  void followSelection(float seconds);
  void comeNearer(Vec2 way, float seconds);
  bool canMove(Direction direction) const;

  UiRect* content_ = nullptr;
  UiRect* viewport_ = nullptr;  // none: its own rectangle
  bool horizontal_ = false, vertical_ = true;
  bool elastic_ = true;  // gives way at the ends and springs back
  bool inertia_ = true;
  float springTime_ = 0.1f;  // of the way back
  float glide_ = 0.135f;     // the part of its speed that is left after a second
  float wheelStep_ = 168;    // units for one notch

  bool dragged_ = false;
  int32_t pointer_ = Pointer::NONE;
  Vec2 grabbed_, contentStart_;  // in the viewport; where the content stood then
  Vec2 velocity_;
  base::Ref<const Object> followed_;  // the selected part that was brought into sight
  Vec2 page_, followVelocity_;        // the way that keys have sent it, as far as it is still to go
  Vec2 lastPosition_;
  Rect lastArea_;
  base::Event<Vec2> changed_;
  Binding change_;
};

}  // namespace engine
