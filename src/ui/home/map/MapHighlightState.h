#pragma once

#include <vector>

#include "engine/core/Math.h"
#include "engine/ui/Button.h"

namespace KTV {

class MapObject;

// Where an island is pressed: it glows as long as the press lasts. What moves on into a drag was no press.
class MapHighlightState : public engine::Button {
 public:
  void doStateTransition(State state, bool instant) override;

 private:
  friend void describe(engine::Type<MapHighlightState>& type);
  base::Ref<MapObject> mapObject_;
  bool isPressed_ = false;
};

// The coast of an island, within which it can be touched.
class MapTouchArea : public engine::Graphic {
 public:
  void draw(engine::DrawList&) override {}
  bool contains(engine::Vec2 world) const override;

 private:
  friend void describe(engine::Type<MapTouchArea>& type);
  std::vector<engine::Vec2> points_;  // around its pivot, in order
};

}  // namespace KTV
