#include "game/levels/tutorial/TutorialController.h"

#include <algorithm>
#include <stdexcept>

#include "engine/core/Type.h"
#include "game/framework/TimeController.h"
#include "game/levels/tutorial/TutorialStepBase.h"
#include "game/levels/tutorial/TutorialTouchInputBlocker.h"
#include "game/player/PlayerStats.h"
#include "ui/level/FingerTutorialData.h"
#include "ui/level/UIMessageController.h"

namespace KTV {

void describe(engine::Type<TutorialController>& type) {
  using T = TutorialController;
  type.field("stepGroups", &T::stepGroups_).required();
  type.field("tutorialControllerInfo", &T::tutorialControllerInfo_);
}
static engine::Registered<TutorialController> registered;
static engine::Registered<TutorialControllerInfo> registeredInfo;
static engine::Registered<RunningTutorialsInfo> registeredRunning;

void TutorialController::onCreate() {
  if (tutorialControllerInfo_) tutorialControllerInfo_->Initialize(this);
}

void TutorialController::onDestroy() { Abandon(); }

void TutorialController::Initialize(PoolsCreator* poolsCreator, Action onInitialized, Action onTutorialComplete) {
  Abandon();
  onTutorialCompleteCallback_ = std::move(onTutorialComplete);
  isComplete_ = false;
  for (int i = 0; i < StepsCount(); ++i) GetTutorialStep(i).Initialize(*this);
  if (poolsCreator) {
    start(createPools(poolsCreator, std::move(onInitialized)));
  } else if (onInitialized) {
    onInitialized();
  }
}

engine::Routine TutorialController::createPools(PoolsCreator* poolsCreator, Action onInitialized) {
  for (int i = 0; i < StepsCount(); ++i) {
    const auto isDone = std::make_shared<bool>(false);
    GetTutorialStep(i).CreatePools(*poolsCreator, [isDone] { *isDone = true; });
    do {
      co_await engine::nextFrame();
    } while (!*isDone);
  }
  if (onInitialized) onInitialized();
}

void TutorialController::StartTutorial() {
  runningTutorialsInfo_->AbandonOthers(*this);
  currentStepIndex_ = 0;
  StartNextStep();
}

void TutorialController::StartNextStep() {
  isTutorialRunning_ = true;
  runningTutorialsInfo_->RegisterTutorial(*this);
  const int index = currentStepIndex_;
  TutorialStepBase& step = GetTutorialStep(index);
  step.StartStep();
  if (isTutorialRunning_ && currentStepIndex_ == index) step.UpdateStep();  // else the next one runs already
}

void TutorialController::CompleteStep() {
  if (++currentStepIndex_ < StepsCount()) return StartNextStep();
  isTutorialRunning_ = false;
  isComplete_ = true;
  runningTutorialsInfo_->DeregisterTutorial(*this);
  if (const Action done = std::exchange(onTutorialCompleteCallback_, {})) done();
}

void TutorialController::FailStep(TutorialStepBase* replayStep) {
  currentStepIndex_ = std::clamp(GetIndexOfTutorialStep(replayStep), 0, StepsCount() - 1);
  StartNextStep();
}

void TutorialController::SkipToStep(TutorialStepBase& step) {
  const int index = GetIndexOfTutorialStep(&step);
  if (index < 1) return;
  if (isTutorialRunning_) GetTutorialStep(currentStepIndex_).AbandonStep();
  currentStepIndex_ = index - 1;
  CompleteStep();
}

int TutorialController::StepsCount() const {
  size_t count = 0;
  for (const TutorialStepGroup* group : stepGroups_) count += group->Steps().size();
  return static_cast<int>(count);
}

TutorialStepBase& TutorialController::GetTutorialStep(int flatIndex) const {
  size_t index = static_cast<size_t>(flatIndex);
  for (const TutorialStepGroup* group : stepGroups_) {
    if (index < group->Steps().size()) return *group->Steps()[index];
    index -= group->Steps().size();
  }
  throw std::out_of_range("the tutorial has no step " + std::to_string(flatIndex));
}

int TutorialController::GetIndexOfTutorialStep(const TutorialStepBase* step) const {
  int passed = 0;
  for (const TutorialStepGroup* group : stepGroups_) {
    const auto& steps = group->Steps();
    const auto found = std::find(steps.begin(), steps.end(), step);
    if (found != steps.end()) return passed + static_cast<int>(found - steps.begin());
    passed += static_cast<int>(steps.size());
  }
  return -1;
}

void TutorialController::onFrame() {
  if (isTutorialRunning_) GetTutorialStep(currentStepIndex_).UpdateStep();
}

void TutorialController::onLateFrame() {
  if (isTutorialRunning_) GetTutorialStep(currentStepIndex_).LateUpdateStep();
}

// Its scene goes in the middle of it, as when the player loses the level: without this, the next one would begin with
// half of the controls off.
void TutorialController::Abandon() {
  stopAll();
  runningTutorialsInfo_->DeregisterTutorial(*this);
  if (!std::exchange(isTutorialRunning_, false)) return;
  GetTutorialStep(currentStepIndex_).AbandonStep();

  InputInformation& input = PlayerStats::Instance()->InputInformation();
  input.SetIsAimInputEnabled(true);
  input.SetIsDodgeInputEnabled(true);
  input.SetIsGearInputEnabled(true);
  input.SetIsUltimateInputEnabled(true);
  input.SetIsMoveInputEnabled(true);
  input.SetIsJumpInputEnabled(true);
  blocker_->SetIsBlockingAimInput(false);
  blocker_->SetIsBlockingAutoAimInput(false);
  TimeController::SlowMotionTimeScale = 1;
  fingerTutorialData_->StopAllHelpers();
  if (UIMessageController* messages = uiMessageControllerAccess_->Instance()) messages->HideTutorial();
}

void RunningTutorialsInfo::RegisterTutorial(TutorialController& controller) {
  const auto& all = runningTutorialControllers_;
  if (std::find(all.begin(), all.end(), &controller) == all.end()) runningTutorialControllers_.push_back(&controller);
}

void RunningTutorialsInfo::AbandonOthers(const TutorialController& controller) {
  for (TutorialController* other : std::vector(runningTutorialControllers_)) {
    if (other != &controller) other->Abandon();
  }
}

void RunningTutorialsInfo::FailRunningSteps() {
  for (TutorialController* controller : std::vector(runningTutorialControllers_)) {
    controller->GetTutorialStep(controller->CurrentStepIndex()).FailStep();
  }
}

void RunningTutorialsInfo::DeregisterTutorial(TutorialController& controller) {
  std::erase(runningTutorialControllers_, &controller);
}

}  // namespace KTV
