#pragma once

#include "engine/core/Asset.h"
#include "engine/core/Component.h"
#include "engine/core/Only.h"
#include "game/framework/Types.h"

namespace KTV {

class TutorialStepBase;
class TutorialStepGroup;

// Runs one tutorial: its steps one after the other, and again from an earlier one when the player fails. A tutorial
// that ends with its scene leaves the controls as everybody needs them.
class TutorialController : public engine::Component {
 public:
  using Action = std::function<void()>;
  // All may be none. With a creator of pools, the steps prepare what they need first.
  void Initialize(PoolsCreator* poolsCreator, Action onInitialized, Action onTutorialComplete);
  void StartTutorial();
  void Abandon();  // its end without the rest of its steps
  bool IsTutorialRunning() const { return isTutorialRunning_; }
  bool IsComplete() const { return isComplete_; }

  // For the steps.
  void StartNextStep();
  void CompleteStep();
  void FailStep(TutorialStepBase* replayStep);  // none: from the first one
  void SkipToStep(TutorialStepBase& step);      // not to the first one
  // By the number over all groups; -1: not among them.
  TutorialStepBase& GetTutorialStep(int flatIndex) const;
  int GetIndexOfTutorialStep(const TutorialStepBase* step) const;
  int StepsCount() const;
  int CurrentStepIndex() const { return currentStepIndex_; }

  void onCreate() override;
  void onFrame() override;
  void onLateFrame() override;
  void onQuit() override { isTutorialRunning_ = false; }  // nobody needs his controls any more
  void onDestroy() override;

 private:
  friend void describe(engine::Type<TutorialController>& type);
  engine::Routine createPools(PoolsCreator* poolsCreator, Action onInitialized);
  engine::Only<KTV::RunningTutorialsInfo> runningTutorialsInfo_;
  engine::Only<UIMessageControllerAccess> uiMessageControllerAccess_;
  engine::Only<TutorialTouchInputBlocker> blocker_;
  engine::Only<FingerTutorialData> fingerTutorialData_;
  std::vector<TutorialStepGroup*> stepGroups_;
  KTV::TutorialControllerInfo* tutorialControllerInfo_ = nullptr;  // none: nobody asks for it

  int currentStepIndex_ = 0;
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
  void AbandonOthers(const TutorialController& controller);  // two would hide from each other what they show
  void FailRunningSteps();                                   // the player has fallen

 private:
  std::vector<TutorialController*> runningTutorialControllers_;
};

}  // namespace KTV
