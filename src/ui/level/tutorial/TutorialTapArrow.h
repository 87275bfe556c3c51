#pragma once

#include "engine/core/Component.h"
#include "engine/core/Only.h"
#include "engine/tween/Tween.h"
#include "ui/framework/Types.h"

namespace KTV {

// Where the arrow stands; it points at its target from there.
enum class TutorialTapArrowOrientation { Bottom = 0, Top = 1 };
void describe(engine::Enum<TutorialTapArrowOrientation>& names);

// A bouncing arrow that shows what to tap. Pooled.
class TutorialTapArrow : public engine::Component {
 public:
  static constexpr float MOVE_ANIMATION_OFFSET = 100, MOVE_ANIMATION_DISTANCE = 100;
  static constexpr float MOVE_ANIMATION_DURATION = 1;

  void Show(engine::Object& parent, engine::UiRect& target, TutorialTapArrowOrientation tapArrowOrientation);
  void Hide();

  void onCreate() override;

 private:
  friend void describe(engine::Type<TutorialTapArrow>& type);
  engine::Only<ScreenTweenAnimationInfo> screenTweenAnimationInfo_;
  engine::Image* arrowImage_ = nullptr;
  engine::UiRect* uiRect_ = nullptr;
  engine::Tween showArrowTweener_, hideArrowTweener_, moveTweener_;
};

}  // namespace KTV
