#include "ui/store/timelines/UITimelineScreen.h"

#include <algorithm>

#include "GCore/core/GCore.h"
#include "GCore/core/ICard.h"
#include "GCore/core/Inventory.h"
#include "engine/core/Template.h"
#include "engine/render/Picture.h"
#include "engine/tween/Tween.h"
#include "engine/ui/CanvasGroup.h"
#include "engine/ui/Image.h"
#include "engine/ui/Label.h"
#include "engine/ui/Layout.h"
#include "engine/ui/ScrollRect.h"
#include "game/framework/TimeController.h"
#include "game/framework/scenes/SceneTransitionController.h"
#include "game/levels/tutorial/TutorialController.h"
#include "game/levels/tutorial/TutorialTypes.h"
#include "ui/framework/TweenButton.h"
#include "ui/framework/UIInstancePlayerStatus.h"
#include "ui/framework/widgets/LoadingPanel.h"
#include "ui/home/RankToIconData.h"
#include "ui/home/UIPlayerStatusScreen.h"
#include "ui/level/tutorial/UITutorialPressButtonObjective.h"
#include "ui/store/timelines/UITimelineGoldUpdater.h"
#include "ui/store/timelines/UITimelineGoodieItem.h"
#include "ui/store/timelines/UITimelineGoodieItemReward.h"
#include "ui/store/timelines/UITimelineGoodieProgressAnimator.h"

namespace KTV {

using kvlib::TimelineGoodie;
constexpr float FADE_DURATION = 0.3f, SCROLL_DURATION = 0.4f;
constexpr int ITEMS_PER_FRAME = 3;

void describe(engine::Type<TimelineRow>& type) {
  using T = TimelineRow;
  type.field("scrollRect", &T::scrollRect).required();
  type.field("containerPanel", &T::containerPanel).required();
  type.field("contentPanel", &T::contentPanel).required();
  type.field("ranksBallsContainer", &T::ranksBallsContainer).required();
  type.field("defaultSprite", &T::defaultSprite).required();
  type.field("title", &T::title);
  type.field("desc", &T::desc);
}

void describe(engine::Type<UITimelineScreen>& type) {
  using T = UITimelineScreen;
  type.base<UIBaseMainScreen>();
  type.field("goodieItem", &T::goodieItem_).required();
  type.field("timelineRankImage", &T::timelineRankImage_).required();
  type.field("timelineTitle", &T::timelineTitle_).required();
  type.field("timelineDesc", &T::timelineDesc_).required();
  type.field("holyPivot", &T::holyPivot_).required();
  type.field("xp", &T::xp_);
  type.field("medals", &T::medals_);
  type.field("completeString", &T::completeString_);
  type.field("equipTutorialObjective", &T::equipTutorialObjective_);
  type.field("performBackTutorialObjective", &T::performBackTutorialObjective_);
  type.field("timineProgressAnimator", &T::timineProgressAnimator_).fromOwnObject().required();
  type.field("timelineCanvasGroup", &T::timelineCanvasGroup_).required();
  type.field("initLoadingPanel", &T::initLoadingPanel_).fromChildren().required();
}
static engine::Registered<UITimelineScreen> registered;

kvlib::Timeline& UITimelineScreen::Timeline() const {
  kvlib::GCore& core = kvlib::GCore::get();
  return type_ == TimelineType::TL_XP ? core.getXPTimeline() : core.getMedalsTimeline();
}

bool UITimelineScreen::IsComplete() const {
  const auto& goodies = Timeline().getAllGoodies();
  return !goodies.empty() && !goodies.back().empty() &&
         Timeline().getProgress() >= goodies.back().front()->getTimelineProgress();
}

engine::Picture* UITimelineScreen::RankIcon() {
  const int rank = Timeline().getTimelineRank();
  engine::Picture* icon = type_ == TimelineType::TL_XP ? rankToIconData_->GetXPIconFromRank(rank)
                                                       : rankToIconData_->GetMedalsIconFromRank(rank);
  return icon ? icon : Row().defaultSprite;
}

// --- coming and going ---

void UITimelineScreen::OnEnter(const std::any& data) {
  UIBaseMainScreen::OnEnter(data);
  type_ = NeededData<TimelineScreenData>(data).timelineType;
  timelineRankImage_->setPicture(RankIcon());
  timelineTitle_->setText(Row().title);
  timelineDesc_->setText(IsComplete() ? completeString_ : Row().desc);
  if (!IsDone(TutorialPart::ControlsEnd)) return;
  timelineCanvasGroup_->setAlpha(0);
  timelineCanvasGroup_->setInteractable(false);
  initLoadingPanel_->StartLoadingWithColor(LoadingPanel::LoadingColor::LC_WHITE);
  build_ = start(InitTimeline());
}

void UITimelineScreen::OnExit() {
  UIBaseMainScreen::OnExit();
  timelineGoldUpdater_->Clear();
  stop(build_);
  initLoadingPanel_->StopLoading();
  timineProgressAnimator_->Cancel();
}

void UITimelineScreen::OnExitAnimationCompleted() {
  UIBaseMainScreen::OnExitAnimationCompleted();
  TimeController::ExecuteDelayedAction(this, base::method<&UITimelineScreen::DestroyItems>(this));
}

void UITimelineScreen::DestroyItems() {
  if (!IsOpen()) ClearItems();  // else he is back already, and they were made anew
}

void UITimelineScreen::ClearItems() {
  for (TimelineRow* row : {&xp_, &medals_}) {
    for (UITimelineGoodieItem* item : std::exchange(row->items, {})) {
      item->Marker().object().destroy();
      item->object().destroy();
    }
  }
}

void UITimelineScreen::PerformBack() {
  kvlib::ICard* rifle = kvlib::GCore::get().getInventory().getCardById(kvlib::Inventory::WEAPON_M16);
  const bool mayLeave = IsDone(TutorialPart::EquipM16) || runningTutorialsInfo_->RunningTutorialsCount() == 0 ||
                        rifle->isEquipped() || !rifle->isAvailable();
  if (!IsInteractable() || !mayLeave || timineProgressAnimator_->CurrentlyAnimating()) return;
  CloseSelf();
  sceneTransitionController_->OnOpenHomeScreen();
}

// --- the road ---

// A few milestones a frame, so that the screen opens without a jerk.
engine::Routine UITimelineScreen::InitTimeline() {
  ClearItems();
  int spawned = 0;
  for (size_t group = 0; group < Timeline().getAllGoodies().size(); ++group) {
    if (Spawn(Row(), group) && ++spawned % ITEMS_PER_FRAME == 0) co_await engine::nextFrame();
  }
  for (TimelineRow* row : {&xp_, &medals_}) row->scrollRect->object().setActive(row == &Row());
  LayOut(Row());
  co_await engine::nextFrame();

  playerStatusInstance_->Screens().Get<UIPlayerStatusScreen>()->ReloadBars();
  ScrollToLatest();
  const int gold = kvlib::GCore::get().getInventory().getGold();
  std::vector<kvlib::TimelineGoodieOpenResult> pending = Timeline().setProgressSeen();
  timelineGoldUpdater_->OnProgressSeen(pending, gold);
  const bool hasRewards = !pending.empty();
  timineProgressAnimator_->Initalize(std::move(pending), Row().items);
  UpdateGoodieFillProgress();
  co_await engine::nextFrame();

  initLoadingPanel_->StopLoading();
  engine::tweenAlpha(*timelineCanvasGroup_, 1, FADE_DURATION)
      .unscaled(TimeController::DevIgnoreUITimeScale)
      .onComplete([this, hasRewards] {
        timelineCanvasGroup_->setInteractable(true);
        playerStatusInstance_->Screens().Get<UIPlayerStatusScreen>()->ReloadBars();
        if (!IsOpen()) return;
        if (!hasRewards) return StartBackTutorialIfNeeded();
        UpdateInteractableState(false, false);
        timineProgressAnimator_->AnimateNextReward();
      });
}

bool UITimelineScreen::Spawn(TimelineRow& row, size_t group) {
  const kvlib::Timeline::Goodies& goodies = Timeline().getAllGoodies()[group];
  if (goodies.empty() || goodies.front()->getTimelineProgress() == 0) return false;
  TimelineGoodie *rank = nullptr, *shown = goodies.front().get();
  for (const auto& each : goodies) (each->getType() == TimelineGoodie::GoodieType::Rank ? rank : shown) = each.get();
  const int before = row.items.empty() ? 0 : row.items.back()->Goodie().getTimelineProgress();
  UITimelineGoodieItem& item = engine::instantiate(*goodieItem_, {}, {}, &row.contentPanel->object());
  item.InitalizeWithGoodieAndRange(*shown, rank, before, shown->getTimelineProgress());
  item.SetFillAmount(Timeline().getProgress(), false);
  row.items.push_back(&item);
  return true;
}

// The markers stand above all stretches of the road, in a panel that must have its length before they come.
void UITimelineScreen::LayOut(TimelineRow& row) {
  engine::Layout::rebuildNow(*row.contentPanel);
  row.containerPanel->setSize(
      {engine::Layout::preferredSize(*row.contentPanel, engine::Axis::Horizontal), row.containerPanel->size().y});
  row.containerPanel->setAnchoredX(0);
  engine::Layout::rebuildNow(*row.contentPanel);
  for (UITimelineGoodieItem* item : row.items) {
    engine::Object& marker = item->Marker().object();
    marker.setParent(&row.ranksBallsContainer->object());
    engine::Vec3 place = marker.worldPosition();
    place.x = item->PivotPoint().object().worldPosition().x;
    marker.setWorldPosition(place);
  }
  covered_ = row.contentPanel->covered();
}

// The phone was turned: its notch lies elsewhere, and the road with it.
void UITimelineScreen::onFrame() {
  if (Row().items.empty() || Row().contentPanel->covered() == covered_) return;
  LayOut(Row());
  ScrollToLatest();
}

void UITimelineScreen::UpdateGoodieFillProgress() {
  for (UITimelineGoodieItem* item : Row().items) item->SetFillAmount(Timeline().getProgress(), false);
}

void UITimelineScreen::ScrollToLatest() {
  UITimelineGoodieItem* latest = nullptr;
  for (UITimelineGoodieItem* item : Row().items) {
    if (item->Goodie().getTimelineProgress() <= Timeline().getProgress()) latest = item;
  }
  if (latest) ScrollToTarget(*latest, false, {});
}

void UITimelineScreen::ScrollToTarget(UITimelineGoodieItem& target, bool animated, Action completeCB) {
  engine::UiRect& container = *Row().containerPanel;
  const float viewport = Row().scrollRect->viewport().size().x;
  const float there = target.PivotPoint().object().worldPosition().x, pivot = holyPivot_->object().worldPosition().x;
  const float scale = container.object().toLocal({1, 0, 0}).x - container.object().toLocal({0, 0, 0}).x;
  const float end = container.anchoredPosition().x + (pivot - there) * scale;
  const float clamped = std::clamp(end, std::min(viewport - container.size().x, 0.0f), 0.0f);
  Row().scrollRect->stopMoving();
  if (!animated) return container.setAnchoredX(clamped);
  engine::tween<float>(
      container, [&container] { return container.anchoredPosition().x; },
      [&container](float x) { container.setAnchoredX(x); }, clamped, SCROLL_DURATION)
      .ease(engine::Ease::OutSine)
      .unscaled(TimeController::DevIgnoreUITimeScale)
      .onComplete([completeCB = std::move(completeCB)] {
        if (completeCB) completeCB();
      });
}

void UITimelineScreen::AnimateRankImage() {
  const auto fade = [this](float alpha) { return engine::tweenAlpha(*timelineRankImage_, alpha, FADE_DURATION); };
  engine::sequence()
      .append(fade(0))
      .call([this] { timelineRankImage_->setPicture(RankIcon()); })
      .append(fade(1))
      .owner(*this)
      .unscaled(TimeController::DevIgnoreUITimeScale);
}

void UITimelineScreen::UpdateChestAlphaWithDuration(float alpha, float duration) {
  for (const TimelineRow* row : {&xp_, &medals_}) {
    for (const UITimelineGoodieItem* item : row->items) {
      if (item->RewardItem()) item->RewardItem()->UpdateChestsAlpha(alpha, duration);
    }
  }
}

// --- what was reached ---

void UITimelineScreen::OnRewardClosed() {
  if (timineProgressAnimator_->HasMoreRewards()) {
    timineProgressAnimator_->AnimateNextReward();
  } else {
    OnRewardsShown();
  }
}

void UITimelineScreen::OnRewardsShown() {
  UpdateInteractableState(true, true);
  StartBackTutorialIfNeeded();
}

// The first rifle goes along at once. Who was led here is led home again, whatever he got.
void UITimelineScreen::StartBackTutorialIfNeeded() {
  kvlib::ICard* rifle = kvlib::GCore::get().getInventory().getCardById(kvlib::Inventory::WEAPON_M16);
  if (IsDone(TutorialPart::EquipM16)) return;
  if (rifle->isAvailable() && rifle->canEquip() && !rifle->isEquipped()) rifle->equip();
  if (equipTutorialObjective_) equipTutorialObjective_->CompleteStep();
  if (!performBackTutorialObjective_) return;
  TweenButton& back = playerStatusInstance_->Screens().Get<UIPlayerStatusScreen>()->BackButton();
  performBackTutorialObjective_->InitializeHighlight({.screen = this,
                                                      .tapArrowParentTransform = &back.object(),
                                                      .tapArrowTargetUiRect = back.object().get<engine::UiRect>(),
                                                      .highlightButtons = {&back}});
}

}  // namespace KTV
