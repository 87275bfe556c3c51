#pragma once

#include "engine/core/Component.h"
#include "game/framework/Types.h"

namespace engine {
class Line;
}

namespace KTV {

// A rope that runs from a beam to its load, which is let down and pulled up: above the beam there is none of it.
class RopeOverBeam : public engine::Component {
 public:
  void onLateFrame() override;

 private:
  friend void describe(engine::Type<RopeOverBeam>& type);
  engine::Line* rope_ = nullptr;
  engine::Object* load_ = nullptr;
  float beamHeight_ = 5.4f;  // above the ground
};

}  // namespace KTV
