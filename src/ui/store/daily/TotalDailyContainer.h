/*
 * Declares the progress and claim part of the daily screen, which sits on a chest that comes and
 * goes. UIDailyScreen calls Initalize before it fades or touches the chest, and ClearOnExit after
 * its exit animation.
 */
#pragma once

#include "GCore/economy/Daily.h"
#include "engine/core/Component.h"
#include "engine/core/Only.h"
#include "ui/framework/Types.h"

namespace KTV {

class NumberAnimator;
class UIOpenChestSummarySoundPanel;

// The great chest of the daily rewards: each of them brings it nearer.
class TotalDailyContainer : public engine::Component {
 public:
  void Initalize(bool isFromChestScreen);
  void ReloadNumberData(bool animated);
  void OnClaimChest();
  void SetTouchable(bool touchable);
  // Stops only the shaking. The chest stays for the next entrance.
  void ClearOnExit() { stop(shake_); }
  // Null before the first Initalize and after a successful claim. The type is written with KTV::
  // because this method's name hides it inside the class.
  KTV::UIChestObject* UIChestObject() const { return rewardChest_.get(); }

 private:
  friend void describe(engine::Type<TotalDailyContainer>& type);
  void OpenDetails();
  void SendClaim();
  void OnClaimed(const kvlib::DailyRewardClaimResult& result);
  engine::Routine ShakeWhileReady();

  engine::Only<UIInstanceMain> uiInstanceMain_;
  // Makes a chest when rewardChest_ is empty.
  engine::Only<UIChestSpawner> uiChestSpawner_;
  engine::Only<OpenChestScreenBroker> openChestScreenBroker_;
  engine::UiRect* chestSpawnPoint_ = nullptr;
  engine::Image* fillBarImage_ = nullptr;
  TweenButton* claimButton_ = nullptr;
  UIOpenChestSummarySoundPanel* soundPanel_ = nullptr;
  NumberAnimator* dailyProgressBarNumAnimator_ = nullptr;
  engine::LifeRef<KTV::UIChestObject> rewardChest_;
  engine::RoutineHandle shake_;
};

}  // namespace KTV
