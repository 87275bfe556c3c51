#include "ui/home/UIPlayerStatusScreen.h"

#include "GCore/core/EndLevelResult.h"
#include "base/Log.h"
#include "engine/core/Format.h"
#include "engine/ui/CanvasGroup.h"
#include "game/framework/TimeController.h"
#include "ui/chests_cards/chests/OpenChestHelper.h"
#include "ui/framework/ScreenData.h"
#include "ui/framework/TweenButton.h"
#include "ui/framework/UIInstanceMain.h"
#include "ui/framework/widgets/PlayerStatsBarsHelper.h"
#include "ui/framework/widgets/UIRankNumberContainer.h"
#include "ui/framework/widgets/UIRewardNumericPanel.h"
#include "ui/home/UIFacebookRequestHelper.h"
#include "ui/home/UIHomeScreen.h"
#include "ui/home/UIPreGameStatusBarData.h"
#include "ui/home/UISettingsScreen.h"
#include "ui/home/UserInfo.h"
#include "ui/store/timelines/UITimelineScreen.h"

namespace KTV {

constexpr float FADE_DURATION = 0.3f;

void describe(engine::Type<UIPlayerStatusScreen>& type) {
  using T = UIPlayerStatusScreen;
  type.base<ScreenAnimated>();
  type.field("rankNumberContainer", &T::rankNumberContainer_).fromChildren().required();
  type.field("progressBarHelper", &T::progressBarHelper_).fromChildren().required();
  type.field("goldPanel", &T::goldPanel_).required();
  type.field("crystalsPanel", &T::crystalsPanel_).required();
  type.field("tokensPanel", &T::tokensPanel_).required();
  type.field("goldObjTransform", &T::goldObjTransform_).required();
  type.field("crystalsObjTransform", &T::crystalsObjTransform_).required();
  type.field("tokensObjTransform", &T::tokensObjTransform_).required();
  type.field("barsCanvasGroup", &T::barsCanvasGroup_).required();
  type.field("currenciesCanvasGroup", &T::currenciesCanvasGroup_).required();
  type.field("settingsBtnCanvasGroup", &T::settingsBtnCanvasGroup_).required();
  type.field("backButtonsCanvasGroup", &T::backButtonsCanvasGroup_).required();
  type.field("backButton", &T::backButton_).required();
  type.method("DoBack", &T::DoBack);
  type.method("OpenSettings", &T::OpenSettings);
  type.method("OnXpTimelineClick", &T::OnXpTimelineClick);
  type.method("OnMedalsTimelineClick", &T::OnMedalsTimelineClick);
}
static engine::Registered<UIPlayerStatusScreen> registered;

void UIPlayerStatusScreen::Initialize(UIInstanceBase* uiInstance) {
  UIBasePlayerStatusScreen::Initialize(uiInstance);
  UpdateGoldAmount(-1);
  UpdateCrystalsAmount(-1);
  UpdateTokensAmount(-1);
  TransitionToState(StatsState::BARS_STATS_SETTINGS, 0);
  progressBarHelper_->Initalize();
}

void UIPlayerStatusScreen::OnEnter(const std::any& data) {
  UIBasePlayerStatusScreen::OnEnter(data);
  const auto* record = DataAs<UIPlayerStatusScreenData>(data);
  screenData_ = record ? record->EndLevelResult : nullptr;
  if (!record) userInfo_->ResetPendingAnimation();
  ReloadData();
}

void UIPlayerStatusScreen::ReloadData() {
  ReloadXP();
  if (readDataFromRequestHelper_) {
    UpdateGoldAmountWithValue(fbRequestHelper_->cacheGold, false, 0);
    UpdateCrystalsAmountWithValue(fbRequestHelper_->cacheCrystals, false, 0);
    return;
  }
  screenData_ = nullptr;
  if (!pregameStatusBarData_->HasValidData()) return;
  pregameStatusBarData_->Reset();
  const UIPreGameStatusBarData& before = *pregameStatusBarData_;
  progressBarHelper_->UpdateXpProgressWithValue(before.XP(), before.XPProgress());
  progressBarHelper_->UpdateMedalsprogressWithValue(before.Medals(), before.MedalsProgress());
  UpdateCrystalsAmount(before.Crystals());
  UpdateTokensAmount(before.Tokens());
  UpdateGoldAmount(before.Gold());
}

void UIPlayerStatusScreen::UpdatePlayerScreenData(const UIPlayerStatusScreenData&) { ReloadData(); }

void UIPlayerStatusScreen::PopulateWithData(int rank, int) { rankNumberContainer_->PopulateWithRank(rank, false, {}); }

// --- balances ---

void UIPlayerStatusScreen::UpdateGoldAmount(int gold) {
  if (!readDataFromRequestHelper_) goldPanel_->UpdateNumericValueInstant(gold == -1 ? userInfo_->Gold() : gold);
}

void UIPlayerStatusScreen::UpdateCrystalsAmount(int crystals) {
  if (readDataFromRequestHelper_) return;
  crystalsPanel_->UpdateNumericValueInstant(crystals == -1 ? userInfo_->Crystals() : crystals);
}

void UIPlayerStatusScreen::UpdateTokensAmount(int tokens) {
  if (!readDataFromRequestHelper_) tokensPanel_->UpdateNumericValueInstant(tokens == -1 ? userInfo_->Tokens() : tokens);
}

void UIPlayerStatusScreen::UpdateGoldAmountAnimated(int gold, float duration, Action completeCB) {
  if (readDataFromRequestHelper_ || goldPanel_->IsInAnimationState) return;
  goldPanel_->UpdateNumericValueAnimated(gold == 0 ? userInfo_->Gold() : gold, duration, std::move(completeCB));
}

void UIPlayerStatusScreen::UpdateCrystalsAmountAnimated(int crystals, float duration, Action completeCB) {
  if (readDataFromRequestHelper_ || crystalsPanel_->IsInAnimationState) return;
  crystalsPanel_->UpdateNumericValueAnimated(crystals == 0 ? userInfo_->Crystals() : crystals, duration,
                                             std::move(completeCB));
}

void UIPlayerStatusScreen::UpdateTokensAmountAnimated(int tokens, float duration, Action completeCB) {
  if (readDataFromRequestHelper_) return;
  tokensPanel_->UpdateNumericValueAnimated(tokens == 0 ? userInfo_->Tokens() : tokens, duration, std::move(completeCB));
}

static void show(UIRewardNumericPanel& panel, int value, bool animated, float duration) {
  if (animated) {
    panel.UpdateNumericValueAnimated(value, duration, {});
  } else {
    panel.UpdateNumericValueInstant(value);
  }
}

void UIPlayerStatusScreen::UpdateGoldAmountWithValue(int value, bool animated, float duration) {
  base::Log::info(engine::format("UpdateGoldAmountWithValue{0} A: {1}", value, animated ? "True" : "False"));
  show(*goldPanel_, value == -1 ? userInfo_->Gold() : value, animated, duration);
}

void UIPlayerStatusScreen::UpdateCrystalsAmountWithValue(int value, bool animated, float duration) {
  show(*crystalsPanel_, value == -1 ? userInfo_->Crystals() : value, animated, duration);
}

void UIPlayerStatusScreen::UpdateTokensAmountWithValue(int value, bool animated, float duration) {
  show(*tokensPanel_, value, animated, duration);
}

void UIPlayerStatusScreen::UpdateMissionRewardsXP(int xpToGive) { fbRequestHelper_->cacheXP += xpToGive; }

void UIPlayerStatusScreen::UpdateMissionRewardsGold(int goldToGive, bool animated, float duration) {
  fbRequestHelper_->cacheGold += goldToGive;
  UpdateGoldAmountWithValue(fbRequestHelper_->cacheGold, animated, duration);
}

void UIPlayerStatusScreen::UpdateMIssionRewardsCrystals(int crystalsToGive, bool animated, float duration) {
  fbRequestHelper_->cacheCrystals += crystalsToGive;
  UpdateCrystalsAmountWithValue(fbRequestHelper_->cacheCrystals, animated, duration);
}

// --- rank and timelines ---

void UIPlayerStatusScreen::ReloadBars() {
  ReloadXP();  // the road gives ranks, too
  progressBarHelper_->ReloadXPTimeline();
  progressBarHelper_->ReloadMedalsTimeline();
}

void UIPlayerStatusScreen::AnimateXpFillAmount() { progressBarHelper_->UpdateXPBarAnimated(); }
void UIPlayerStatusScreen::AnimateMedalsFillAmount() { progressBarHelper_->UpdateMedalsBarAnimated(); }
void UIPlayerStatusScreen::ReloadXP() { rankNumberContainer_->PopulateWithRank(userInfo_->Level(), false, {}); }
void UIPlayerStatusScreen::OnHomeScreenOpen() { progressBarHelper_->OnHomeScreenEnter(); }
void UIPlayerStatusScreen::OnHomeScreenExit() { progressBarHelper_->OnHomeScreenExit(); }

engine::Vec3 UIPlayerStatusScreen::GetXPBarPosition() const {
  return progressBarHelper_->XpBarTransform().worldPosition();
}
engine::Vec3 UIPlayerStatusScreen::GetMedalsBarPosition() const {
  return progressBarHelper_->MedalsBarTransform().worldPosition();
}
engine::Vec3 UIPlayerStatusScreen::GetGoldTextPosition() const { return goldObjTransform_->worldPosition(); }
engine::Vec3 UIPlayerStatusScreen::GetCrystalsTextPosition() const { return crystalsObjTransform_->worldPosition(); }
engine::Vec3 UIPlayerStatusScreen::GetTokensTextPosition() const { return tokensObjTransform_->worldPosition(); }

// --- what is shown ---

void UIPlayerStatusScreen::TransitionToState(StatsState statsState, float duration) {
  if (statsState == StatsState::SAME) return;
  transitionSequence_.kill();
  transitionSequence_ = engine::sequence();
  transitionSequence_.unscaled(TimeController::DevIgnoreUITimeScale).owner(*this);
  const auto shows = [&](std::initializer_list<StatsState> states) {
    return std::find(states.begin(), states.end(), statsState) != states.end();
  };
  using enum StatsState;
  const std::pair<engine::CanvasGroup*, bool> groups[] = {
      {barsCanvasGroup_, shows({BARS_STATS_SETTINGS, BARS_STATS})},
      {currenciesCanvasGroup_, shows({BARS_STATS_SETTINGS, BACK_STATS_SETTINGS, STATS, BARS_STATS})},
      {settingsBtnCanvasGroup_, shows({BARS_STATS_SETTINGS, BACK_STATS_SETTINGS})},
      {backButtonsCanvasGroup_, shows({BACK, BACK_STATS_SETTINGS})},
  };
  for (const auto& [group, isShown] : groups) {
    group->setInteractable(isShown);
    group->setBlocksTouches(isShown);
    transitionSequence_.insert(0, engine::tweenAlpha(*group, isShown ? 1 : 0, isShown ? duration : 0));
  }
  if (statsState == BARS_STATS) barsCanvasGroup_->setInteractable(false);  // only home's lead on: keys pass over them
}

static void fade(engine::CanvasGroup& group, float alpha) {
  engine::tweenAlpha(group, alpha, FADE_DURATION).unscaled(TimeController::DevIgnoreUITimeScale);
}

void UIPlayerStatusScreen::OnPreOpenHomeScreen() { fade(*backButtonsCanvasGroup_, 0); }

void UIPlayerStatusScreen::TransitionToBackAndStats() {
  fade(*currenciesCanvasGroup_, 1);
  fade(*backButtonsCanvasGroup_, 1);
  fade(*barsCanvasGroup_, 1);
}

void UIPlayerStatusScreen::TransitionToBack() {
  fade(*backButtonsCanvasGroup_, 1);
  fade(*barsCanvasGroup_, 1);
  fade(*currenciesCanvasGroup_, 0);
}

// --- buttons ---

void UIPlayerStatusScreen::DoBack() {
  ScreenBase* top = uiInstanceMain_->Manager()->GetScreenOnTop();
  if (top && top->IsInteractable()) top->PerformBack();
}

// Not while others come and go: the screens would come to lie in another order than they were asked for.
void UIPlayerStatusScreen::OpenSettings() {
  ScreenManagerBase& manager = *uiInstanceMain_->Manager();
  UISettingsScreen* settings = uiInstanceMain_->Screens().Get<UISettingsScreen>();
  const bool isOnTheWay = manager.OpenScreensCount() == 0 || manager.EnqueuedScreensCount() > 0;
  if (isOnTheWay || manager.IsAnyScreenAnimating() || manager.IsScreenOpen(settings)) return;
  manager.OpenScreen(settings, {}, true);
}

void UIPlayerStatusScreen::OnXpTimelineClick() { OpenTimeline(TimelineScreenData(TimelineType::TL_XP)); }
void UIPlayerStatusScreen::OnMedalsTimelineClick() { OpenTimeline(TimelineScreenData(TimelineType::TL_MODELS)); }

void UIPlayerStatusScreen::OpenTimeline(const TimelineScreenData& data) {
  if (openChestHelper_->IsOpeningChest() || openChestHelper_->IsStartingChest()) return;
  ScreenManagerBase& manager = *uiInstanceMain_->Manager();
  ScreenRegistry& screens = uiInstanceMain_->Screens();
  // What waits would come above the road, and the road would stay below it.
  if (!manager.IsScreenOnTop(screens.Get<UIHomeScreen>()) || manager.EnqueuedScreensCount() > 0) return;
  manager.ToggleScreen(screens.Get<UIHomeScreen>(), screens.Get<UITimelineScreen>(), data, true);
}

}  // namespace KTV
