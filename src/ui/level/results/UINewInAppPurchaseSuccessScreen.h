#pragma once

#include "engine/core/Only.h"
#include "engine/core/Texts.h"
#include "ui/framework/UIBaseMainScreen.h"
#include "ui/level/RewardData.h"

namespace KTV {

class AudioController;
class UIGameResultContainer;
class UINewPurchaseCardSuccessContainer;
class UINewPurchaseChestSuccessContainer;
class UINewPurchaseSuccessContainer;
class UINewPurchaseTrooperContainer;
class UITimelineGoldUpdater;
class UIUpgradeWeaponSuccessContainer;
class UIXpCacheData;
enum class RewardType;

// Presents what was bought, claimed or won, one thing after the other: each tap takes the one on show and brings the
// next. Opened with a RewardData.
class UINewInAppPurchaseSuccessScreen : public UIBaseMainScreen {
 public:
  void OnTap();
  void OnChestAnimationComplete();  // by the screen that opened a chest, when it closes
  void PlayHappySoundWithDelay();

  void Initialize(UIInstanceBase* uiInstance) override;
  void OnEnter(const std::any& data) override;
  void OnExit() override;
  void PerformBack() override {}  // what was won is taken along

 protected:
  void OnExitAnimationCompleted() override;

 private:
  friend void describe(engine::Type<UINewInAppPurchaseSuccessScreen>& type);
  Action Step(Action end);  // no taps until it is called, by what shows or takes a reward
  void ShowNextReward();
  void ShowOther(const Action& shown);
  void AnimateCurrentReward();
  void FlyCurrency(RewardType type, int amount, bool RewardData::*shown);
  Action Taken(Action mark);  // it is seen: on to the next

  engine::Only<UIXpCacheData> xpCacheData_;
  engine::Label* titleText_ = nullptr;
  engine::LocalText purchaseSuccessString_, claimedString_, timelineClaimedString_;
  UINewPurchaseSuccessContainer* purchaseSuccessContainer_ = nullptr;
  UINewPurchaseChestSuccessContainer* purchaseChestSuccessContainer_ = nullptr;
  UINewPurchaseCardSuccessContainer* purchaseCardSuccessContainer_ = nullptr;
  UINewPurchaseTrooperContainer* purchaseTrooperContainer_ = nullptr;
  UIUpgradeWeaponSuccessContainer* upgradeWeaponSuccessContainer_ = nullptr;
  UIGameResultContainer* gameResultContainer_ = nullptr;
  engine::Only<UITimelineGoldUpdater> timelineGoldUpdater_;
  engine::Only<AudioController> sounds_;
  std::string receiveGoldSound_, receiveCrystalsSound_, receiveTokensSound_, happySoundGeneric_;

  RewardData screenData_;
  bool rewardShown_ = false;  // one waits for its tap
  int step_ = 0;
};

}  // namespace KTV
