/*
 * Plays the banner of a result and reports when it is done. StartSequence resets the panel, lets
 * the virtual FillSequence add its steps, and wraps the caller's callback in a short delay. The
 * base version slides and fades the banner in, while the lost version shows it at once.
 */
#include "ui/level/results/UIGameOverSequencePanel.h"

#include "engine/core/Type.h"
#include "engine/ui/CanvasGroup.h"
#include "engine/ui/UiRect.h"
#include "game/framework/TimeController.h"

namespace KTV {

// SWING_UP is a pause before the movement, SWING_IN the movement itself. For the won banner the
// callback comes after 0.3 + 0.1 + 0.1 = 0.5 s, just as the continue button has finished fading
// in.
constexpr float SWING_UP = 0.3f, SWING_IN = 0.1f, SWING_DISTANCE = 100, CALLBACK_DELAY = 0.1f;

void describe(engine::Type<UIGameOverSequencePanel>& type) {
  using T = UIGameOverSequencePanel;
  type.field("missSuccContRT", &T::missSuccContRT_).required();
  type.field("missionSuccessContainer", &T::missionSuccessContainer_).required();
  type.field("continueBtnCanvasGroup", &T::continueBtnCanvasGroup_).required();
}
static engine::Registered<UIGameOverSequencePanel> registered;
void describe(engine::Type<UIGameOverLostSequencePanel>& type) { type.base<UIGameOverSequencePanel>(); }
static engine::Registered<UIGameOverLostSequencePanel> registeredLost;

// Reads the resting height before SetY first moves the banner; read later, it could be a shifted
// value.
void UIGameOverSequencePanel::onCreate() { missionSuccessStartY_ = missSuccContRT_->anchoredPosition().y; }

void UIGameOverSequencePanel::SetY(float y) {
  missSuccContRT_->setAnchoredPosition({missSuccContRT_->anchoredPosition().x, y});
}

void UIGameOverSequencePanel::Reset() {
  // Stopping the running sequence first keeps it from raising the alphas again after they are set
  // to 0.
  running_.kill();
  missionSuccessContainer_->setAlpha(0);
  continueBtnCanvasGroup_->setAlpha(0);
}

// The star count is ignored, so callers can pass 0.
void UIGameOverSequencePanel::StartSequence(int, Action onCompleteCB) {
  Reset();
  engine::Sequence sequence = engine::sequence();
  FillSequence(sequence, [this, onCompleteCB = std::move(onCompleteCB)] {
    engine::callAfter(CALLBACK_DELAY, onCompleteCB).owner(*this).unscaled();
  });
  running_ = sequence.unscaled(TimeController::DevIgnoreUITimeScale).owner(*this);
}

void UIGameOverSequencePanel::FillSequence(engine::Sequence& sequence, Action onBanner) {
  // Starts 100 below the resting height, so a banner resting at y = 40 begins at -60 and rises
  // back to 40.
  SetY(missionSuccessStartY_ - SWING_DISTANCE);
  sequence.interval(SWING_UP);
  sequence.append(engine::tweenAlpha(*missionSuccessContainer_, 1, SWING_IN));
  // Joined to the fade before it, so both run during the same 0.1 s.
  sequence.join(engine::tween<float>(
                    *missSuccContRT_, [this] { return missSuccContRT_->anchoredPosition().y; },
                    [this](float y) { SetY(y); }, missionSuccessStartY_, SWING_IN)
                    .ease(engine::Ease::OutQuad));
  sequence.call(std::move(onBanner));
  sequence.append(engine::tweenAlpha(*continueBtnCanvasGroup_, 1, SWING_IN));
}

// Nothing is animated here: the sequence holds just the call, so the caller hears back after about
// CALLBACK_DELAY.
void UIGameOverLostSequencePanel::FillSequence(engine::Sequence& sequence, Action onBanner) {
  missionSuccessContainer_->setAlpha(1);
  SetY(missionSuccessStartY_);
  sequence.call(std::move(onBanner));
  continueBtnCanvasGroup_->setAlpha(1);
}

}  // namespace KTV
