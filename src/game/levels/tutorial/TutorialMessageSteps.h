#pragma once

#include "engine/core/Only.h"
#include "game/levels/tutorial/InstantTutorialStep.h"
#include "ui/level/FingerTutorialData.h"

namespace KTV {

class PreregOfferData;

// Makes the balloons ready before the tutorial begins.
class TutorialCreateMessagePoolsStep : public InstantTutorialStep {
 public:
  void CreatePools(PoolsCreator& poolsCreator, Action done) override;

 private:
  void act() override {}
};

// The hand that shows a control.
class TutorialFingerHelperStartStep : public InstantTutorialStep {
 private:
  friend void describe(engine::Type<TutorialFingerHelperStartStep>& type);
  void act() override { fingerTutorialData_->StartTutorialHelper(tutorialPart_); }
  engine::Only<FingerTutorialData> fingerTutorialData_;
  FingerTutorialData::TutorialHelperPart tutorialPart_ = FingerTutorialData::TutorialHelperPart::TH_PART_MOVE;
};

class TutorialFingerHelperEndStep : public InstantTutorialStep {
 private:
  friend void describe(engine::Type<TutorialFingerHelperEndStep>& type);
  void act() override { fingerTutorialData_->StopTutorialHelper(tutorialPart_); }
  engine::Only<FingerTutorialData> fingerTutorialData_;
  FingerTutorialData::TutorialHelperPart tutorialPart_ = FingerTutorialData::TutorialHelperPart::TH_PART_MOVE;
};

// The tutor comes and goes.
class TutorialShowHeadStep : public InstantTutorialStep {
 private:
  void act() override;
};

class TutorialHideHeadStep : public TutorialStepBase {
 public:
  void StartStep() override;
};

// A balloon that stays over several steps.
class TutorialMultipleStepMessageStart : public InstantTutorialStep {
 private:
  friend void describe(engine::Type<TutorialMultipleStepMessageStart>& type);
  void act() override;
  TutorialMessageType persistentMessageType_ = TutorialMessageType::None;
};

class TutorialMultipleStepMessageEnd : public InstantTutorialStep {
 private:
  friend void describe(engine::Type<TutorialMultipleStepMessageEnd>& type);
  void act() override;
  TutorialMessageType persistentMessageType_ = TutorialMessageType::None;
};

// Time to read.
class TutorialDurationStep : public TutorialStepBase {
 public:
  float Duration() const { return duration_; }
  void Initalize(Action startCB) { startCB_ = std::move(startCB); }
  void StartStep() override;
  void UpdateStep() override;

 private:
  friend void describe(engine::Type<TutorialDurationStep>& type);
  float duration_ = 2;  // seconds of game time, here and below
  double startStepTime_ = 0;
  Action startCB_;
};

// How to hold the phone.
class TutorialShowDeviceOrientationStep : public TutorialStepBase {
 public:
  float Duration() const { return duration_; }
  void StartStep() override;
  void UpdateStep() override;

 private:
  friend void describe(engine::Type<TutorialShowDeviceOrientationStep>& type);
  float duration_ = 4;
  double startStepTime_ = 0;
  bool stepCompleted_ = false;
};

// Thanks those who signed up before the game was out.
class TutorialCheckPreregStep : public TutorialStepBase {
 public:
  void StartStep() override;

 private:
  friend void describe(engine::Type<TutorialCheckPreregStep>& type);
  engine::Only<PreregOfferData> preregOfferData_;
};

}  // namespace KTV
