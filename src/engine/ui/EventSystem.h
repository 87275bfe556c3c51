#pragma once

#include <map>

#include "engine/ui/PointerEvent.h"

namespace engine {

class Selectable;

// Brings pointers to what they touch and keys to what is selected. One exists, owned by Ui.
//
// While keyboard or gamepad are in use something is selected wherever anything can be: see IKeysPlace.
class EventSystem : public PointerListener {
 public:
  static EventSystem& get();

  // The one selected object.
  Object* selected() const { return selected_.get(); }
  void select(Object* object);  // none clears it

  // To the selected object, as keys do.
  void move(Direction direction);
  void submit();
  void cancel();
  static bool submit(Object& object);  // whatever is selected; false when nothing there takes it

  // How many pixels a pressed pointer moves before that is a drag.
  int dragThreshold() const { return dragThreshold_; }
  void setDragThreshold(int pixels) { dragThreshold_ = pixels; }

  // The uppermost thing at a pixel. Behind the interface, things of the level that have a collider and listen to
  // pointers can be pressed, too.
  Object* objectAt(Vec2 pixel) const;

  // Lets a finger press this object that lies over it in nobody's hands: it was there first, or what it had pressed has
  // gone.
  void takeRestingFinger(Object& object);

  bool onPointerDown(const Pointer& pointer) override;
  void onPointerMove(const Pointer& pointer) override;
  void onPointerUp(const Pointer& pointer) override;
  void onPointerCancel(const Pointer& pointer) override;
  void onPointerScroll(const Pointer& pointer, Vec2 amount) override;

 private:
  friend class Ui;
  struct Hit {
    Object* object = nullptr;
    Camera* camera = nullptr;
  };
  struct Tracked {
    PointerEvent event;
    Rect pressedAt;                          // pixels: where the pressed control was seen then
    std::vector<base::Ref<Object>> entered;  // innermost first
  };
  Hit hitTest(Vec2 pixel) const;
  Hit fingerTest(Vec2 pixel) const;               // fingers are thick: a small button near by counts, too
  Hit pressedTest(const Tracked& pointer) const;  // what is pressed may shrink or glide on: it still counts
  Hit hitLevel(Vec2 pixel) const;
  Tracked& follow(const Pointer& pointer);  // where it is now, and what it is over
  void hover(Tracked& pointer, Object* over);
  void press(Tracked& pointer);
  void letGo(PointerEvent& event);
  void beginDrag(PointerEvent& event);
  void release(const Pointer& pointer, bool click);
  bool isSecondTap(const PointerEvent& event, Object& clicked);
  void navigate();  // keys and gamepad, once a frame
  bool isUsable(const Object* selected) const;
  bool findBeginning();  // for keys, where it is needed; whether another one is selected now

  std::map<int32_t, Tracked> pointers_;
  struct {
    double time = -1;
    Vec2 position;
    base::Ref<Object> object;
  } lastClick_;
  base::Ref<Object> selected_;
  bool isMakeshift_ = false;  // selected because nothing better could be used
  int dragThreshold_ = 10;
  bool moving_ = false;  // a direction is held
  double nextMove_ = 0;  // when it moves on
};

}  // namespace engine
