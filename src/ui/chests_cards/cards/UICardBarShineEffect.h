#pragma once

#include "GCore/core/Types.h"
#include "engine/core/Component.h"
#include "engine/tween/Tween.h"
#include "ui/framework/Types.h"

namespace KTV {

// From time to time a light runs over the bar of a card that can be upgraded.
class UICardBarShineEffect : public engine::Component {
 public:
  void ToggleShineEffect(kvlib::ICard* card);
  void onCreate() override;
  void onDisable() override;

 private:
  friend void describe(engine::Type<UICardBarShineEffect>& type);
  engine::Routine shine();

  engine::UiRect *shineImage_ = nullptr, *cardProgressBarRT_ = nullptr;
  engine::RoutineHandle shineRoutine_;
  engine::Tween passing_;
  float start_ = 0;
  kvlib::ICard* cardInfo_ = nullptr;
  bool isFirst_ = false;
};

}  // namespace KTV
