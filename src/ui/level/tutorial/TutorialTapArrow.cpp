/*
 * Places an arrow above or below a target, fades it in and keeps it moving until Hide fades it out
 * and gives it back to the pool. Because the same object serves again, Show has to end tweens of
 * its last use before it starts new ones.
 */
#include "ui/level/tutorial/TutorialTapArrow.h"

#include <stdexcept>

#include "engine/core/EnumNames.h"
#include "engine/core/Format.h"
#include "engine/core/Type.h"
#include "engine/ui/Image.h"
#include "engine/ui/UiRect.h"
#include "game/framework/TimeController.h"
#include "game/framework/pools/PoolManager.h"
#include "ui/framework/ScreenTweenAnimationInfo.h"

namespace KTV {

using Orientation = TutorialTapArrowOrientation;

void describe(engine::Enum<Orientation>& names) { engine::nameAsInCode(names); }
void describe(engine::Type<TutorialTapArrow>& type) {
  type.field("arrowImage", &TutorialTapArrow::arrowImage_).fromChildren().required();
  type.field("uiRect", &TutorialTapArrow::uiRect_).fromOwnObject().required();
}
static engine::Registered<TutorialTapArrow> registered;

void TutorialTapArrow::onCreate() { arrowImage_->setAlpha(0); }

void TutorialTapArrow::Show(engine::Object& parent, engine::UiRect& target, Orientation tapArrowOrientation) {
  const bool isOnTop = tapArrowOrientation == Orientation::Top;
  // Checked before anything is changed, so a bad value leaves the arrow as it was.
  if (!isOnTop && tapArrowOrientation != Orientation::Bottom) {
    throw std::invalid_argument(
        engine::format("Unknown {0}: {1}", "TutorialTapArrowOrientation", static_cast<int>(tapArrowOrientation)));
  }
  // A fade-out still running would return the arrow to the pool at its end, in the middle of this
  // use.
  hideArrowTweener_.kill();
  moveTweener_.kill();
  object().setParent(&parent, false);
  const bool isUnscaled = TimeController::DevIgnoreUITimeScale;
  showArrowTweener_ =
      engine::tweenAlpha(*arrowImage_, 1, screenTweenAnimationInfo_->ShowDurationPerItem()).unscaled(isUnscaled);

  const engine::Rect rect = target.rect();
  const float side = isOnTop ? 1 : -1;
  const float edge = isOnTop ? rect.y + rect.height : rect.y;
  // For a target 80 high, Top gives 40 + 100 = 140 and the arrow moves on to 240; Bottom gives
  // -140 and -240.
  const float y = edge - rect.centre().y + side * MOVE_ANIMATION_OFFSET;
  uiRect_->setAnchoredPosition({rect.centre().x, y});
  object().setAngle(isOnTop ? 180 : 0);
  moveTweener_ = engine::tween<float>(
      *uiRect_, [rect = uiRect_] { return rect->anchoredPosition().y; },
      [rect = uiRect_](float value) {
        rect->setAnchoredPosition({rect->anchoredPosition().x, value});
      },
      y + side * MOVE_ANIMATION_DISTANCE, MOVE_ANIMATION_DURATION);
  moveTweener_.ease(engine::Ease::InCubic).endless().unscaled(isUnscaled);
}

void TutorialTapArrow::Hide() {
  showArrowTweener_.kill();
  hideArrowTweener_ = engine::tweenAlpha(*arrowImage_, 0, screenTweenAnimationInfo_->HideDurationPerItem());
  hideArrowTweener_.unscaled(TimeController::DevIgnoreUITimeScale).onComplete([this] {
    // The movement has no end of its own and would go on in the pool.
    moveTweener_.kill();
    PoolManager::Despawn(object());
  });
}

}  // namespace KTV
