#pragma once

#include "engine/core/Component.h"
#include "engine/core/Math.h"
#include "engine/tween/Tween.h"

namespace KTV {

// Something that hangs and swings to and fro, each one in its own time.
class SwingingOscillator : public engine::Component {
 public:
  void CancelSwinging();  // comes to rest

  void onCreate() override;
  void onEnable() override;
  void onDisable() override { tweener_.kill(); }

 private:
  friend void describe(engine::Type<SwingingOscillator>& type);
  void turn(float degrees);  // from where it hung at first
  float angle_ = 30;
  float duration_ = 2;  // of one way
  engine::Ease easing_ = engine::Ease::InOutQuad;
  engine::Vec3 initialLocalRotation_;
  engine::Tween tweener_;
};

}  // namespace KTV
