/*
 * Fills the sequence with two short moves: the banner fades in while it rises to its place, then
 * the continue button fades in. The callback runs between the two, once the banner has arrived.
 */
#include "ui/level/results/dormant/UIArcadeGameOverSequencePanel.h"

#include "engine/core/Type.h"
#include "engine/ui/CanvasGroup.h"
#include "engine/ui/UiRect.h"

namespace KTV {

constexpr float DISTANCE = 240, DURATION = 0.1f;

void describe(engine::Type<UIArcadeGameOverSequencePanel>& type) { type.base<UIGameOverSequencePanel>(); }
static engine::Registered<UIArcadeGameOverSequencePanel> registered;

void UIArcadeGameOverSequencePanel::FillSequence(engine::Sequence& sequence, Action onBanner) {
  // Set before the tween is added, which starts from the position it reads.
  SetY(-DISTANCE);
  sequence.append(engine::tweenAlpha(*missionSuccessContainer_, 1, DURATION));
  sequence.join(engine::tween<float>(
      *missSuccContRT_, [this] { return missSuccContRT_->anchoredPosition().y; }, [this](float y) { SetY(y); },
      missionSuccessStartY_, DURATION));
  sequence.call(std::move(onBanner));
  sequence.append(engine::tweenAlpha(*continueBtnCanvasGroup_, 1, DURATION));
  sequence.ease(engine::Ease::OutQuad);
}

}  // namespace KTV
