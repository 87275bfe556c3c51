#pragma once

#include "game/levels/tutorial/TutorialStepBase.h"

namespace KTV {

// A step that does one thing and is over.
class InstantTutorialStep : public TutorialStepBase {
 public:
  void StartStep() override {
    TutorialStepBase::StartStep();
    act();
    CompleteStep();
  }

 protected:
  virtual void act() = 0;
};

}  // namespace KTV
