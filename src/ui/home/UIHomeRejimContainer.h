#pragma once

#include "GCore/core/RejimManager.h"
#include "engine/core/Component.h"
#include "engine/core/Only.h"
#include "engine/core/Texts.h"
#include "ui/framework/Types.h"

namespace KTV {

// How long a mission still runs: in days, or to the second when it ends soon.
std::string MissionTimeText(double secondsLeft, const engine::LocalText& daysLeft, const engine::LocalText& expiresIn);

// The way to fight that the play button starts, with the time that its mission still runs.
class UIHomeRejimContainer : public engine::Component {
 public:
  void Initalize();
  void OnScreenExit();
  std::shared_ptr<kvlib::MissionState> CurrentMissionState() const { return missionState_; }  // none until it is loaded

 private:
  friend void describe(engine::Type<UIHomeRejimContainer>& type);
  void SetButtonsInteractable(bool interactable);
  void OnStateLoaded(const kvlib::RejimState& state);
  engine::Routine LeaveForModes();
  engine::Routine CountDown();

  engine::Only<UIInstanceMain> uIInstanceMain_;
  TweenButton *helperButton_ = nullptr, *mainButton_ = nullptr;  // its own, and the one to play; the second may be none
  LoadingPanel* loadingPanel_ = nullptr;
  engine::CanvasGroup* textCanvasGroup_ = nullptr;
  engine::Label *titleText_ = nullptr, *descText_ = nullptr;
  engine::LocalText titleStr_, levelStr_, daysLeft_, expiresInStr_;
  std::shared_ptr<kvlib::MissionState> missionState_;
  engine::RoutineHandle countdown_;
  int request_ = 0;
};

}  // namespace KTV
