#include "game/levels/TutorialController.h"

#include <algorithm>

#include "engine/core/Type.h"

namespace KTV {

void describe(engine::Type<TutorialController>& type) {
  type.field("runningTutorialsInfo", &TutorialController::runningTutorialsInfo_).onlyAsset();
  type.field("tutorialControllerInfo", &TutorialController::tutorialControllerInfo_).required();
}
static engine::Registered<TutorialController> registered;
static engine::Registered<TutorialControllerInfo> registeredInfo;
static engine::Registered<RunningTutorialsInfo> registeredRunning;

void TutorialController::onCreate() { tutorialControllerInfo_->Initialize(this); }

void TutorialController::onDestroy() { runningTutorialsInfo_->DeregisterTutorial(*this); }

void TutorialController::Initialize(PoolsCreator* poolsCreator, Action onInitialized, Action onTutorialComplete) {
  isTutorialRunning_ = isComplete_ = false;
  onTutorialCompleteCallback_ = std::move(onTutorialComplete);
  if (onInitialized) onInitialized();
}

// Without steps yet: the player is through at once.
void TutorialController::StartTutorial() {
  isComplete_ = true;
  if (const Action done = std::exchange(onTutorialCompleteCallback_, {})) done();
}

void RunningTutorialsInfo::RegisterTutorial(TutorialController& controller) {
  const auto& all = runningTutorialControllers_;
  if (std::find(all.begin(), all.end(), &controller) == all.end()) runningTutorialControllers_.push_back(&controller);
}

void RunningTutorialsInfo::DeregisterTutorial(TutorialController& controller) {
  std::erase(runningTutorialControllers_, &controller);
}

}  // namespace KTV
