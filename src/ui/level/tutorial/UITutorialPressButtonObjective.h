#pragma once

#include "engine/core/Only.h"
#include "game/levels/tutorial/TutorialStepBase.h"
#include "ui/level/tutorial/TutorialHighlight.h"

namespace KTV {

class TutorialCanvasGroupHighlighterInfo;

// Waits until the player taps one control of a screen, which is shown to him. The screen says which one it is; as long
// as it hasn't, nothing happens. There is no way back meanwhile. Nobody is held by a control that isn't there.
class UITutorialPressButtonObjective : public TutorialStepBase {
 public:
  void InitializeHighlight(TutorialHighlight highlight);
  void StartStep() override;
  void UpdateStep() override;
  void CompleteStep() override;
  void AbandonStep() override;

 protected:
  friend void describe(engine::Type<UITutorialPressButtonObjective>& type);
  virtual void StartHighlight();
  // Whether what the control is for is still to be done. A tap may come to nothing, and then the control is shown
  // again.
  virtual bool isPending() const { return false; }
  void onPressed();
  const ScreenBase* shownOn() const;
  bool isCovered() const;
  bool canPress() const;
  void letThrough();
  void blockBack();
  void unblockBack();
  engine::Only<TutorialCanvasGroupHighlighterInfo> tutorialCanvasGroupHighlighterInfo_;
  engine::Only<UIInstanceMain> uiInstanceMain_;
  float delay_ = 0;        // before the highlight
  bool animated_ = false;  // what is lifted besides the buttons fades in
  float callDelay_ = 0;
  TutorialHighlight highlight_;
  base::Ref<engine::Object> arrowPlace_;  // gone with its screen's scene
  bool hasStartedHighlight_ = false, isHighlightInitlized_ = false, blocksBack_ = false;
  float unreachable_ = 0;  // seconds without anything to press
};
void describe(engine::Type<UITutorialPressButtonObjective>& type);

// Starts the time of the chest in the first slot, or waits with the player when there is nothing to press: goes on
// elsewhere once that chest can be opened.
class UITutorialPressDetailsButtonObjective : public UITutorialPressButtonObjective {
 public:
  void UpdateStep() override;

 private:
  bool isPending() const override;
  friend void describe(engine::Type<UITutorialPressDetailsButtonObjective>& type);
  TutorialStepBase* skipToStep_ = nullptr;
};

// Takes a chest away from where it is; over without one.
class UITutorialPressOpenButtonObjective : public UITutorialPressButtonObjective {
 public:
  void StartStep() override;
  void UpdateStep() override;

 private:
  bool isPending() const override;
  friend void describe(engine::Type<UITutorialPressOpenButtonObjective>& type);
  bool isNewChest_ = false;  // the one that still has no slot, as long as there is a free one
};

// Upgrades the rifle or the grenade; over at once when the player can't.
class UITutorialPressSecondUpgradeButtonObjective : public UITutorialPressButtonObjective {
 public:
  void StartStep() override;

 private:
  friend void describe(engine::Type<UITutorialPressSecondUpgradeButtonObjective>& type);
  bool CanUpgrade() const;
  engine::Only<UserInfo> userInfo_;
  bool isM16_ = false, isGranade_ = false;
};

// Shows something for a while.
class TutorialCompleteTutorialPartWithDelayStep : public UITutorialPressButtonObjective {
 public:
  void StartStep() override;
  void CompleteStep() override;

 private:
  void StartHighlight() override;
};

// Stands in a screen and tells a step which of its controls is meant, as long as the player hasn't learned it.
class TutorialPressButtonObjectiveInitializer : public engine::Component {
 public:
  void onStart() override;

 private:
  friend void describe(engine::Type<TutorialPressButtonObjectiveInitializer>& type);
  UITutorialPressButtonObjective* uiTutorialPressButtonObjective_ = nullptr;
  TutorialPart tutorialPart_ = TutorialPart::None;
  TutorialHighlight highlight_;
};

}  // namespace KTV
