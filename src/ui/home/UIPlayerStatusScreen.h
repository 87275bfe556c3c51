#pragma once

#include <memory>

#include "GCore/core/Types.h"
#include "engine/core/Only.h"
#include "engine/tween/Tween.h"
#include "ui/framework/StatsState.h"
#include "ui/framework/UIBasePlayerStatusScreen.h"

namespace KTV {

struct TimelineScreenData;
struct UIPlayerStatusScreenData;

// The strip above the screens of the hub: rank, timelines, balances, settings and back. Each screen says which of them
// it wants (StatsState).
class UIPlayerStatusScreen : public UIBasePlayerStatusScreen {
 public:
  // The balances, at once. -1: as they are.
  void UpdateGoldAmount(int gold);
  void UpdateCrystalsAmount(int crystals);
  void UpdateTokensAmount(int tokens);
  // Counting. 0: as they are. Gold and crystals that count already let this pass without its callback.
  void UpdateGoldAmountAnimated(int gold, float duration, Action completeCB);
  void UpdateCrystalsAmountAnimated(int crystals, float duration, Action completeCB);
  void UpdateTokensAmountAnimated(int tokens, float duration, Action completeCB);
  // Also while a mission's reward is shown.
  void UpdateGoldAmountWithValue(int value, bool animated, float duration);
  void UpdateCrystalsAmountWithValue(int value, bool animated, float duration);
  void UpdateTokensAmountWithValue(int value, bool animated, float duration);

  // While a mission's reward is shown, the bar counts from the balances of its beginning.
  void OnRewardScreenEnter() { readDataFromRequestHelper_ = true; }
  void OnRewardScreenExit() { readDataFromRequestHelper_ = false; }
  void UpdateMissionRewardsXP(int xpToGive);
  void UpdateMissionRewardsGold(int goldToGive, bool animated, float duration);
  void UpdateMIssionRewardsCrystals(int crystalsToGive, bool animated, float duration);

  void ReloadBars();
  void AnimateXpFillAmount();
  void AnimateMedalsFillAmount();
  void ReloadXP();
  void OnHomeScreenOpen();
  void OnHomeScreenExit();
  void ShowXPBar() {}
  void HideXPBar() {}

  // In the scene, where rewards fly to.
  engine::Vec3 GetXPBarPosition() const;
  engine::Vec3 GetMedalsBarPosition() const;
  engine::Vec3 GetGoldTextPosition() const;
  engine::Vec3 GetCrystalsTextPosition() const;
  engine::Vec3 GetTokensTextPosition() const;

  void TransitionToState(StatsState statsState, float duration);
  void OnPreOpenHomeScreen();
  void TransitionToBackAndStats();
  void TransitionToBack();

  TweenButton& BackButton() const { return *backButton_; }
  void DoBack();
  void OpenSettings();
  void OnXpTimelineClick();
  void OnMedalsTimelineClick();

  void ReloadData();
  void UpdatePlayerScreenData(const UIPlayerStatusScreenData& data);
  void PopulateWithData(int rank, int currentXp);

  void Initialize(UIInstanceBase* uiInstance) override;
  void OnEnter(const std::any& data) override;
  void PerformBack() override {}

 private:
  friend void describe(engine::Type<UIPlayerStatusScreen>& type);
  void OpenTimeline(const TimelineScreenData& data);
  engine::Only<OpenChestHelper> openChestHelper_;
  engine::Only<UIFacebookRequestHelper> fbRequestHelper_;
  engine::Only<UserInfo> userInfo_;
  engine::Only<UIPreGameStatusBarData> pregameStatusBarData_;
  engine::Only<UIInstanceMain> uiInstanceMain_;
  UIRankNumberContainer* rankNumberContainer_ = nullptr;
  PlayerStatsBarsHelper* progressBarHelper_ = nullptr;
  UIRewardNumericPanel *goldPanel_ = nullptr, *crystalsPanel_ = nullptr, *tokensPanel_ = nullptr;
  engine::Object *goldObjTransform_ = nullptr, *crystalsObjTransform_ = nullptr, *tokensObjTransform_ = nullptr;
  engine::CanvasGroup *barsCanvasGroup_ = nullptr, *currenciesCanvasGroup_ = nullptr,
                      *settingsBtnCanvasGroup_ = nullptr, *backButtonsCanvasGroup_ = nullptr;
  TweenButton* backButton_ = nullptr;
  std::shared_ptr<kvlib::EndLevelResult> screenData_;
  bool readDataFromRequestHelper_ = false;
  engine::Sequence transitionSequence_;
};

}  // namespace KTV
