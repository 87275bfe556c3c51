#include "game/levels/tutorial/TutorialStepBase.h"

#include "engine/core/Type.h"
#include "game/levels/tutorial/TutorialController.h"
#include "ui/level/UIMessageController.h"

namespace KTV {

void describe(engine::Type<TutorialStepBase>& type) {
  using T = TutorialStepBase;
  type.field("message", &T::message_);
  type.field("replayStepOnFail", &T::replayStepOnFail_);
}
void describe(engine::Type<TutorialStepGroup>& type) { type.field("steps", &TutorialStepGroup::steps_).required(); }
static engine::Registered<TutorialStepGroup> registered;

UIMessageController* TutorialStepBase::messages() const { return uiMessageControllerAccess_->Instance(); }

void TutorialStepBase::Initialize(TutorialController& controller) { tutorialController_ = &controller; }

void TutorialStepBase::StartStep() {
  isRunning_ = true;
  ++run_;
  if (message_ != TutorialMessageType::None) messages()->ShowTutorialMessage(message_);
}

void TutorialStepBase::CompleteStep() {
  if (!std::exchange(isRunning_, false)) return;
  hideMessage();
  tutorialController_->CompleteStep();
}

// What it held back or showed would else stand in the way of the step that the player tries again.
void TutorialStepBase::FailStep() {
  if (!isRunning_) return;
  AbandonStep();
  tutorialController_->FailStep(replayStepOnFail_);
}

void TutorialStepBase::AbandonStep() {
  if (std::exchange(isRunning_, false)) hideMessage();
}

void TutorialStepBase::hideMessage() {
  if (message_ != TutorialMessageType::None && messages()) messages()->HideTutorialMessage(message_);
}

TutorialStepBase::Action TutorialStepBase::whileRunning(Action action) {
  return [this, run = run_, action = std::move(action)] {
    if (isRunning_ && run == run_ && tutorialController_) action();
  };
}

void TutorialStepBase::callLater(float seconds, Action action) {
  engine::callAfter(seconds, whileRunning(std::move(action))).owner(*this).unscaled();
}

}  // namespace KTV
