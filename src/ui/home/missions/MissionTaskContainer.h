#pragma once

#include "GCore/core/Types.h"
#include "engine/core/Component.h"
#include "engine/core/Only.h"
#include "engine/core/Texts.h"
#include "ui/framework/Types.h"

namespace KTV {

class FBLoginContainer;
class UIEventsRewardsPanel;

// The mission of the day or of the week: how long it runs, what it brings, and the way in.
class MissionTaskContainer : public engine::Component {
 public:
  void OnScreenEnter(bool isDeeplink);  // a notification brought the player
  virtual void InitWithMissionState(std::shared_ptr<kvlib::MissionState> missionState, bool hasPlayPrice,
                                    kvlib::PurchaseCurrency currency, int price);
  virtual void OnScreenExit() { stop(countdown_); }
  void OnScreenExitAnimCompleted();

 protected:
  friend void describe(engine::Type<MissionTaskContainer>& type);
  engine::CanvasGroup* canvasGroup_ = nullptr;
  engine::Only<UIInstanceMain> uiInstance_;
  std::shared_ptr<kvlib::MissionState> missionState_;

 private:
  engine::Routine CountDown();

  FBLoginContainer* fbLoginContainer_ = nullptr;
  UIEventsRewardsPanel* eventsRewardPanel_ = nullptr;
  engine::Label *timer_ = nullptr, *titleText_ = nullptr;
  engine::LocalText expiresInStr_, daysLeft_, titleStr_;
  engine::RoutineHandle countdown_;
};
void describe(engine::Type<MissionTaskContainer>& type);

}  // namespace KTV
