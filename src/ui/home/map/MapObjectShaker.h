#pragma once

#include "engine/core/Component.h"
#include "engine/tween/Tween.h"
#include "ui/framework/Types.h"

namespace engine {
class Sprite;
}

namespace KTV {

// Makes an island of the map swell and light up now and then, to draw the eye.
class MapObjectShaker : public engine::Component {
 public:
  static constexpr float ANIMATION_DURATION = 0.3f, LIGHT_COAF = 0.15f;

  void StartShakeAnimation();
  void StopShakeAnimation();  // a pulse under way ends by itself
  engine::Tween AnimateRewardImage(Action completeCB);

  void onDisable() override;

 private:
  friend void describe(engine::Type<MapObjectShaker>& type);
  engine::Routine Repeat();
  engine::Sprite* sprite_ = nullptr;
  engine::RoutineHandle repeat_;
  engine::Tween pulse_;
};

}  // namespace KTV
