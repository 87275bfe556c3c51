#pragma once

#include "engine/core/System.h"
#include "engine/ui/Edges.h"
#include "engine/ui/EventSystem.h"

namespace engine {

class UiRect;

// The interface as a service: fits canvases to the screen, runs layouts, owns the event system. Needs the renderer
// (without a context is enough) and, for the player's hands, the input before it.
class Ui : public System {
 public:
  Ui();
  ~Ui() override;
  static Ui* get();  // none without one

  static Vec2 screenSize();  // pixels
  static bool isPortrait();  // higher than wide, or square

  // What notches, round corners and the system's bars cover along the edges of the screen, in pixels. Whoever knows the
  // device says so; what hangs on the edges of a canvas then keeps clear of them, as UiRect describes.
  static void setCovered(const Edges& pixels);

  static Camera* camera();  // sees the canvases that fill the screen; one unit of theirs is one of the world

  EventSystem& events() { return events_; }

  // A place in the level as a point of a rectangle's own space, as when something shall stand over an enemy.
  static Vec2 toRect(const UiRect& rect, Vec2 world, const Camera& seenBy);
  static Vec2 pixelToRect(const UiRect& rect, Vec2 pixel);

  void onStart() override;
  void onEvents() override;
  void onLayout() override;
  void onStop() override;

 private:
  static void fitScreen();
  void wordsChanged();

  EventSystem events_;
};

}  // namespace engine
