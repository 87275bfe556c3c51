/*
 * Runs a timed practice: a hint is shown, the routine waits, then the tutorial is marked complete
 * and its caller told. Initialize comes before StartTutorial, since it stores the completion
 * callback and clears the flags. RunningTutorialsInfo lists the controller from its start until it
 * finishes or is destroyed.
 */
#include "game/levels/TutorialController.h"

#include <algorithm>

#include "engine/core/Type.h"
#include "ui/level/UIMessageController.h"

namespace KTV {

void describe(engine::Type<TutorialController>& type) {
  type.field("practice", &TutorialController::practice_);
  type.field("uiMessageControllerAccess", &TutorialController::uiMessageControllerAccess_).onlyAsset();
  type.field("runningTutorialsInfo", &TutorialController::runningTutorialsInfo_).onlyAsset();
  type.field("tutorialControllerInfo", &TutorialController::tutorialControllerInfo_).required();
}
static engine::Registered<TutorialController> registered;
static engine::Registered<TutorialControllerInfo> registeredInfo;
static engine::Registered<RunningTutorialsInfo> registeredRunning;

void TutorialController::onCreate() { tutorialControllerInfo_->Initialize(this); }

// The list holds bare pointers, so a controller destroyed in mid-practice must take itself out.
// After a finished practice there is nothing left to remove.
void TutorialController::onDestroy() { runningTutorialsInfo_->DeregisterTutorial(*this); }

void TutorialController::Initialize(PoolsCreator* poolsCreator, Action onInitialized, Action onTutorialComplete) {
  isTutorialRunning_ = isComplete_ = false;
  onTutorialCompleteCallback_ = std::move(onTutorialComplete);
  if (onInitialized) onInitialized();
}

void TutorialController::StartTutorial() {
  isTutorialRunning_ = true;
  runningTutorialsInfo_->RegisterTutorial(*this);
  start(practise());
}

engine::Routine TutorialController::practise() {
  constexpr auto HINT = UIMessageController::TutorialMessageType::Move;
  UIMessageController& messages = *uiMessageControllerAccess_->Instance();
  messages.ShowTutorialMessage(HINT);
  co_await engine::seconds(practice_);
  messages.HideTutorialMessage(HINT);
  isTutorialRunning_ = false;
  isComplete_ = true;
  runningTutorialsInfo_->DeregisterTutorial(*this);
  // The callback is moved out before it runs, so it is called once and may itself pass a new one
  // to Initialize. Flags and list are already up to date by then.
  if (const Action done = std::exchange(onTutorialCompleteCallback_, {})) done();
}

void RunningTutorialsInfo::RegisterTutorial(TutorialController& controller) {
  const auto& all = runningTutorialControllers_;
  // Registering twice keeps one entry, so the count stays right.
  if (std::find(all.begin(), all.end(), &controller) == all.end()) runningTutorialControllers_.push_back(&controller);
}

void RunningTutorialsInfo::DeregisterTutorial(TutorialController& controller) {
  std::erase(runningTutorialControllers_, &controller);
}

}  // namespace KTV
