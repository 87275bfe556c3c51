#pragma once

#include "engine/core/Asset.h"
#include "engine/core/Only.h"
#include "engine/tween/Tween.h"
#include "game/framework/Types.h"
#include "game/levels/tutorial/TutorialTypes.h"

namespace KTV {

// One step of a tutorial: it begins, watches the game in each frame, and completes or fails by itself. It serves one
// tutorial at a time. What a step says stands in its balloon as long as it runs.
class TutorialStepBase : public engine::Asset {
 public:
  using Action = std::function<void()>;

  virtual void CreatePools(PoolsCreator& poolsCreator, Action done) { done(); }  // calls back when all is ready
  virtual void Initialize(TutorialController& controller);
  virtual void StartStep();
  virtual void UpdateStep() {}
  virtual void LateUpdateStep() {}
  virtual void CompleteStep();  // on to the next one
  virtual void FailStep();      // back to where the player can try again
  // The script goes on elsewhere, or ends with its scene: takes back what the step has shown, and nothing that it
  // waits for reaches the tutorial any more.
  virtual void AbandonStep();

 protected:
  friend void describe(engine::Type<TutorialStepBase>& type);
  UIMessageController* messages() const;
  bool isRunning() const { return isRunning_; }
  // A callback for something that ends later; silent unless the step still runs as it did.
  Action whileRunning(Action action);
  void callLater(float seconds, Action action);  // real time

  engine::Only<UIMessageControllerAccess> uiMessageControllerAccess_;
  TutorialMessageType message_ = TutorialMessageType::None;
  TutorialStepBase* replayStepOnFail_ = nullptr;  // none: the first one
  base::Ref<TutorialController> tutorialController_;

 private:
  void hideMessage();
  bool isRunning_ = false;
  int run_ = 0;
};
void describe(engine::Type<TutorialStepBase>& type);

// Steps that belong together.
class TutorialStepGroup : public engine::Asset {
 public:
  const std::vector<TutorialStepBase*>& Steps() const { return steps_; }

 private:
  friend void describe(engine::Type<TutorialStepGroup>& type);
  std::vector<TutorialStepBase*> steps_;
};

}  // namespace KTV
