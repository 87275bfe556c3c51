#pragma once

#include "engine/core/Component.h"
#include "engine/core/Math.h"
#include "engine/tween/Tween.h"

namespace KTV {

// What swings to and fro for ever: a beam of light, a floating stone.
class MovingLight : public engine::Component {
 public:
  void onStart() override;
  void onDestroy() override { swing_.kill(); }

 private:
  friend void describe(engine::Type<MovingLight>& type);
  engine::Vec3 movePosition_;  // degrees; half of the whole way
  float duration_ = 2;
  engine::Tween swing_;
};

}  // namespace KTV
