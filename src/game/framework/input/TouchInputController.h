#pragma once

#include "engine/core/Only.h"
#include "game/framework/input/InputControllerBase.h"

namespace engine {
class TouchStick;
}

namespace KTV {

// Play by thumbs: a pushed aim stick aims and fires, a tap on it fires a short burst at what automatic aim finds.
class TouchInputController : public InputControllerBase {
 public:
  static constexpr float AIM_INPUT_MIN_AMOUNT = 0.4f;
  static constexpr float AUTO_FIRE_INPUT_DURATION = 0.35f;

  void Initialize() override;
  void onFrame() override;

 private:
  friend void describe(engine::Type<TouchInputController>& type);
  void UpdateAimInput() override;
  void UpdateFireInput() override;
  engine::TouchStick* aimStick() const;

  engine::Only<UIInstanceMain> uiInstance_;
  engine::Only<UIInstancePermanent> uiInstancePermanent_;
  double autoFireInputStartTime_ = 0;
  bool hasPendingAutoFireInput_ = false;
  bool isAimBlockingAutoFireInput_ = false;
};

}  // namespace KTV
