#pragma once

namespace engine {

class Component;
class Object;

// One service of the engine, such as physics or drawing, with its places in the frame. The frame's order:
//   onEvents; fixed steps: real-time hooks, then onStep (physics and its contacts); frame hooks; onPose (skeletons);
//   routines; onTweens; late frame hooks; onLayout; onDraw.
class System {
 public:
  virtual ~System() = default;
  virtual void onStart() {}  // the app starts; content is there, no scene is
  virtual void onEvents() {}
  virtual void onStep() {}
  virtual void onPose() {}
  virtual void onTweens() {}
  virtual void onLayout() {}
  virtual void onDraw() {}
  virtual void onPause(bool paused) { (void)paused; }
  virtual void onStop() {}
};

}  // namespace engine
