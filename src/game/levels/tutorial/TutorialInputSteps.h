#pragma once

#include "game/levels/tutorial/InstantTutorialStep.h"

namespace KTV {

class InputInformation;

// Which controls the player has.
class TutorialDisableInputStep : public InstantTutorialStep {
 private:
  friend void describe(engine::Type<TutorialDisableInputStep>& type);
  void act() override;
  bool disableAimInput_ = true, disableGearInput_ = true, disableUltimateInput_ = true, disableMoveInput_ = true,
       disableJumpInput_ = true, disableDodgeInput_ = true;
};

class TutorialEnableInputStep : public InstantTutorialStep {
 private:
  friend void describe(engine::Type<TutorialEnableInputStep>& type);
  void act() override;
  bool enableAimInput_ = true, enableGearInput_ = true, enableUltimateInput_ = true, enableMoveInput_ = true,
       enableJumpInput_ = true, enableDodgeInput_ = true;
};

// The player walks for some time, to and fro. What he walked before a failure counts.
class TutorialMoveObjective : public TutorialStepBase {
 public:
  void StartStep() override;
  void UpdateStep() override;

 private:
  friend void describe(engine::Type<TutorialMoveObjective>& type);
  float targetMoveDuration_ = 2;  // seconds
  float currentMoveDuration_ = 0;
};

// The player walks to a place; an arrow shows the way.
class TutorialMoveToPositionObjective : public TutorialStepBase {
 public:
  void StartStep() override;
  void UpdateStep() override;
  void AbandonStep() override;

 private:
  friend void describe(engine::Type<TutorialMoveToPositionObjective>& type);
  void reload(bool pending) const;
  float positionX_ = 0;
};

// These three wait for one use of a control.
class TutorialShootObjective : public TutorialStepBase {
 public:
  void StartStep() override;
  void UpdateStep() override;
};

class TutorialJumpObjective : public TutorialStepBase {
 public:
  void StartStep() override;
  void UpdateStep() override;
};

class TutorialUseGearObjective : public TutorialStepBase {
 public:
  void StartStep() override;
  void UpdateStep() override;
};

}  // namespace KTV
