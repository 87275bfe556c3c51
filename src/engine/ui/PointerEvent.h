#pragma once

#include "engine/core/Object.h"
#include "engine/input/Pointer.h"

namespace engine {

class Camera;

// What one pointer does, as components hear it. It lives from the press (or the mouse's arrival) to the release.
struct PointerEvent : Pointer {
  Vec2 pressPosition;  // pixels
  Vec2 scroll;         // notches of the wheel
  bool isDown = false;
  bool dragging = false;
  bool clickable = false;     // its release will still count as a click
  base::Ref<Object> over;     // the uppermost thing under it
  base::Ref<Object> origin;   // the uppermost thing under the press
  base::Ref<Object> pressed;  // who took the press
  base::Ref<Object> dragged;  // who takes the drag
  base::Ref<Camera> camera;   // of what it pressed, otherwise of what it is over

  Vec2 world() const { return worldOf(position); }  // as that camera sees it
  Vec2 worldOf(Vec2 pixel) const;
};

// Components that want to hear of pointers implement these. An event goes to the object under the pointer or, when none
// of its components listens, to the nearest one above it that does; enter and exit reach all of them.
struct IPointerEnterHandler {
  virtual ~IPointerEnterHandler() = default;
  virtual void onPointerEnter(PointerEvent& event) = 0;
};
struct IPointerExitHandler {
  virtual ~IPointerExitHandler() = default;
  virtual void onPointerExit(PointerEvent& event) = 0;
};
struct IPointerDownHandler {
  virtual ~IPointerDownHandler() = default;
  virtual void onPointerDown(PointerEvent& event) = 0;
};
struct IPointerUpHandler {  // goes to whoever took the press, wherever the pointer is by now
  virtual ~IPointerUpHandler() = default;
  virtual void onPointerUp(PointerEvent& event) = 0;
};
struct IPointerClickHandler {  // pressed and released on it, without a drag
  virtual ~IPointerClickHandler() = default;
  virtual void onPointerClick(PointerEvent& event) = 0;
};
struct IDragHandler {
  virtual ~IDragHandler() = default;
  virtual void onDragReady(PointerEvent&) {}  // a press on it or on anything below: a drag may follow
  // Asked once the pointer has moved far enough; a list lets drags across its own direction pass to those above it.
  virtual bool wantsDrag(const PointerEvent&) const { return true; }
  virtual void onDragBegin(PointerEvent&) {}
  virtual void onDrag(PointerEvent& event) = 0;
  virtual void onDragEnd(PointerEvent&) {}
};
struct IScrollHandler {
  virtual ~IScrollHandler() = default;
  virtual void onScroll(PointerEvent& event) = 0;
};

enum class Direction : uint8_t { Left, Right, Up, Down };

// The same for the selected object, moved by keyboard and gamepad.
struct ISelectHandler {
  virtual ~ISelectHandler() = default;
  virtual void onSelect() = 0;
  virtual void onDeselect() = 0;
};
struct IMoveHandler {
  virtual ~IMoveHandler() = default;
  virtual void onMove(Direction direction) = 0;
};
// Stands on a canvas, such as a whole screen, and says where keyboard and gamepad begin there. They come back to it
// when what was selected has gone, is covered or can't be used any more.
struct IKeysPlace {
  virtual ~IKeysPlace() = default;
  virtual bool takesKeys() const = 0;            // now
  virtual Object* beginningForKeys() const = 0;  // none, or one that can't be used: the first control that can
};
struct ISubmitHandler {
  virtual ~ISubmitHandler() = default;
  virtual void onSubmit() = 0;
};
struct ICancelHandler {
  virtual ~ICancelHandler() = default;
  virtual void onCancel() = 0;
};

}  // namespace engine
