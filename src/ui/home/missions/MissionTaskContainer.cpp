/*
 * Fills the parts that the daily and the weekly mission share: login container, rewards, title and
 * remaining time. InitWithMissionState stores the mission in missionState_ and starts a countdown
 * that reads it every second until time runs out or OnScreenExit stops it.
 */
#include "ui/home/missions/MissionTaskContainer.h"

#include "GCore/core/GCore.h"
#include "GCore/core/MissionState.h"
#include "engine/core/Type.h"
#include "engine/ui/CanvasGroup.h"
#include "engine/ui/Label.h"
#include "ui/framework/UIInstanceMain.h"
#include "ui/home/UIHomeRejimContainer.h"
#include "ui/home/friends/FBLoginContainer.h"
#include "ui/home/missions/UIEventsRewardsPanel.h"

namespace KTV {

// Described but not registered: the derived containers register themselves and take these fields
// over as their base.
void describe(engine::Type<MissionTaskContainer>& type) {
  using T = MissionTaskContainer;
  type.field("canvasGroup", &T::canvasGroup_).fromOwnObject().required();
  type.field("fbLoginContainer", &T::fbLoginContainer_).fromChildren().required();
  type.field("eventsRewardPanel", &T::eventsRewardPanel_).fromChildren().required();
  type.field("timer", &T::timer_).required();
  type.field("titleText", &T::titleText_).required();
  type.field("expiresInStr", &T::expiresInStr_);
  type.field("daysLeft", &T::daysLeft_);
  type.field("titleStr", &T::titleStr_);
}

void MissionTaskContainer::OnScreenEnter(bool isDeeplink) {
  if (isDeeplink) kvlib::GCore::get().askNotificationPermission();
  fbLoginContainer_->Initalize();
}

void MissionTaskContainer::InitWithMissionState(std::shared_ptr<kvlib::MissionState> missionState, bool hasPlayPrice,
                                                kvlib::PurchaseCurrency currency, int price) {
  // Must come first, as everything below, the countdown included, reads the member.
  missionState_ = std::move(missionState);
  fbLoginContainer_->SetMissionState(missionState_, hasPlayPrice, currency, price);
  // Without this, a second call would leave two countdowns writing to the same label.
  stop(countdown_);
  countdown_ = start(CountDown());
  eventsRewardPanel_->Initialize(*missionState_);
  titleText_->setText(titleStr_.format(missionState_->cycle));
}

engine::Routine MissionTaskContainer::CountDown() {
  // Asks the mission for its time each round and doesn't count by itself, so a late frame adds no
  // error. At zero the loop ends and the last text stays; a mission already over writes none.
  while (missionState_->getTimeLeft() > 0) {
    timer_->setText(MissionTimeText(missionState_->getTimeLeft(), daysLeft_, expiresInStr_));
    co_await engine::seconds(1);
  }
}

void MissionTaskContainer::OnScreenExitAnimCompleted() { fbLoginContainer_->ResetOnExitAnimationCompleted(); }

}  // namespace KTV
