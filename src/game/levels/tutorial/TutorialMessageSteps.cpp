#include "game/levels/tutorial/TutorialMessageSteps.h"

#include "engine/core/Type.h"
#include "game/framework/TimeController.h"
#include "ui/level/UIMessageController.h"
#include "ui/store/offers/PreregOfferData.h"

namespace KTV {

namespace {

constexpr float HIDE_HEAD_DELAY = 0.2f;
constexpr float PREREG_MESSAGE_TIME = 1;

}  // namespace

void describe(engine::Type<TutorialFingerHelperStartStep>& type) {
  type.base<TutorialStepBase>();
  type.field("tutorialPart", &TutorialFingerHelperStartStep::tutorialPart_).required();
}
void describe(engine::Type<TutorialFingerHelperEndStep>& type) {
  type.base<TutorialStepBase>();
  type.field("tutorialPart", &TutorialFingerHelperEndStep::tutorialPart_).required();
}
void describe(engine::Type<TutorialMultipleStepMessageStart>& type) {
  type.base<TutorialStepBase>();
  type.field("persistentMessageType", &TutorialMultipleStepMessageStart::persistentMessageType_).required();
}
void describe(engine::Type<TutorialMultipleStepMessageEnd>& type) {
  type.base<TutorialStepBase>();
  type.field("persistentMessageType", &TutorialMultipleStepMessageEnd::persistentMessageType_).required();
}
void describe(engine::Type<TutorialDurationStep>& type) {
  type.base<TutorialStepBase>();
  type.field("duration", &TutorialDurationStep::duration_);
}
void describe(engine::Type<TutorialShowDeviceOrientationStep>& type) {
  type.base<TutorialStepBase>();
  type.field("duration", &TutorialShowDeviceOrientationStep::duration_);
}
void describe(engine::Type<TutorialCheckPreregStep>& type) { type.base<TutorialStepBase>(); }
void describe(engine::Type<TutorialCreateMessagePoolsStep>& type) { type.base<TutorialStepBase>(); }
void describe(engine::Type<TutorialShowHeadStep>& type) { type.base<TutorialStepBase>(); }
void describe(engine::Type<TutorialHideHeadStep>& type) { type.base<TutorialStepBase>(); }
static engine::Registered<TutorialCreateMessagePoolsStep> registeredPools;
static engine::Registered<TutorialFingerHelperStartStep> registeredFingerStart;
static engine::Registered<TutorialFingerHelperEndStep> registeredFingerEnd;
static engine::Registered<TutorialShowHeadStep> registeredShowHead;
static engine::Registered<TutorialHideHeadStep> registeredHideHead;
static engine::Registered<TutorialMultipleStepMessageStart> registeredMessageStart;
static engine::Registered<TutorialMultipleStepMessageEnd> registeredMessageEnd;
static engine::Registered<TutorialDurationStep> registeredDuration;
static engine::Registered<TutorialShowDeviceOrientationStep> registeredOrientation;
static engine::Registered<TutorialCheckPreregStep> registeredPrereg;

void TutorialCreateMessagePoolsStep::CreatePools(PoolsCreator&, Action done) {
  messages()->CreateMessagePool(std::move(done));
}

void TutorialShowHeadStep::act() { messages()->ShowTutorialGlava(); }

void TutorialHideHeadStep::StartStep() {
  TutorialStepBase::StartStep();
  callLater(HIDE_HEAD_DELAY, [this] {
    messages()->HideTutorialGlava();
    CompleteStep();
  });
}

void TutorialMultipleStepMessageStart::act() { messages()->ShowTutorialMessage(persistentMessageType_); }
void TutorialMultipleStepMessageEnd::act() { messages()->HideTutorialMessage(persistentMessageType_); }

void TutorialDurationStep::StartStep() {
  TutorialStepBase::StartStep();
  startStepTime_ = TimeController::GameTime();
  if (startCB_) startCB_();
}

void TutorialDurationStep::UpdateStep() {
  if (TimeController::GameTime() >= startStepTime_ + duration_) CompleteStep();
}

void TutorialShowDeviceOrientationStep::StartStep() {
  TutorialStepBase::StartStep();
  messages()->ShowDeviceOrientation();
  stepCompleted_ = false;
  startStepTime_ = TimeController::GameTime();
}

void TutorialShowDeviceOrientationStep::UpdateStep() {
  if (stepCompleted_ || TimeController::GameTime() < startStepTime_ + duration_) return;
  stepCompleted_ = true;
  messages()->HideDeviceOrientation(whileRunning([this] { CompleteStep(); }));
}

void TutorialCheckPreregStep::StartStep() {
  TutorialStepBase::StartStep();
  if (!preregOfferData_->CheckOfferMessage()) return CompleteStep();
  callLater(PREREG_MESSAGE_TIME, [this] { CompleteStep(); });
}

}  // namespace KTV
