#pragma once

#include "engine/core/Asset.h"
#include "engine/core/Component.h"
#include "game/framework/Types.h"

namespace KTV {

// Runs one tutorial. For now it has no steps: the player tries his controls for a while and is through.
class TutorialController : public engine::Component {
 public:
  using Action = std::function<void()>;
  void Initialize(PoolsCreator* poolsCreator, Action onInitialized, Action onTutorialComplete);  // all may be none
  void StartTutorial();
  bool IsTutorialRunning() const { return isTutorialRunning_; }
  bool IsComplete() const { return isComplete_; }

  void onCreate() override;
  void onDestroy() override;

 private:
  friend void describe(engine::Type<TutorialController>& type);
  engine::Routine practise();
  float practice_ = 0;  // seconds
  UIMessageControllerAccess* uiMessageControllerAccess_ = nullptr;
  KTV::RunningTutorialsInfo* runningTutorialsInfo_ = nullptr;
  KTV::TutorialControllerInfo* tutorialControllerInfo_ = nullptr;
  Action onTutorialCompleteCallback_;
  bool isTutorialRunning_ = false;
  bool isComplete_ = false;
};

// The way to one tutorial's controller.
class TutorialControllerInfo : public engine::Asset {
 public:
  KTV::TutorialController* TutorialController() const { return tutorialController_.get(); }
  void Initialize(KTV::TutorialController* controller) { tutorialController_ = controller; }

 private:
  base::Ref<KTV::TutorialController> tutorialController_;
};

// The tutorials that run now: others hold back meanwhile.
class RunningTutorialsInfo : public engine::Asset {
 public:
  int RunningTutorialsCount() const { return static_cast<int>(runningTutorialControllers_.size()); }
  void RegisterTutorial(TutorialController& controller);
  void DeregisterTutorial(TutorialController& controller);

 private:
  std::vector<TutorialController*> runningTutorialControllers_;
};

}  // namespace KTV
