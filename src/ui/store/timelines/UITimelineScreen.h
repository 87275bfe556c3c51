#pragma once

#include "GCore/economy/Timeline.h"
#include "engine/core/Only.h"
#include "engine/core/Texts.h"
#include "engine/ui/Edges.h"
#include "ui/framework/UIBaseMainScreen.h"

namespace engine {
class Picture;
class ScrollRect;
}  // namespace engine

namespace KTV {

class RankToIconData;
class UITimelineGoldUpdater;
class UITimelineGoodieItem;
class UITimelineGoodieProgressAnimator;
class UITutorialPressButtonObjective;

enum class TimelineType { TL_XP = 0, TL_MODELS = 1 };  // experience, medals

struct TimelineScreenData {
  explicit TimelineScreenData(TimelineType timelineType) : timelineType(timelineType) {}
  TimelineType timelineType;
};

// What is shown of one timeline: a road that scrolls, with its milestones.
struct TimelineRow {
  engine::ScrollRect* scrollRect = nullptr;
  engine::UiRect* containerPanel = nullptr;       // scrolls
  engine::UiRect* contentPanel = nullptr;         // the milestones beside each other
  engine::UiRect* ranksBallsContainer = nullptr;  // their markers, above all stretches of the road
  engine::Picture* defaultSprite = nullptr;       // of a rank without a badge
  engine::LocalText title, desc;
  std::vector<UITimelineGoodieItem*> items;
};

// The rewards along experience or medals. What was reached since the last visit is handed over. Opened with a
// TimelineScreenData.
class UITimelineScreen : public UIBaseMainScreen {
 public:
  void ScrollToTarget(UITimelineGoodieItem& target, bool animated, Action completeCB);
  void AnimateRankImage();
  void OnRewardClosed();  // the screen that has shown one: on to the next
  void OnRewardsShown();  // all of them
  void StartBackTutorialIfNeeded();
  void UpdateChestAlphaWithDuration(float alpha, float duration);

  void OnEnter(const std::any& data) override;
  void OnExit() override;
  void PerformBack() override;
  void onFrame() override;

 protected:
  void OnExitAnimationCompleted() override;

 private:
  friend void describe(engine::Type<UITimelineScreen>& type);
  engine::Routine InitTimeline();
  bool Spawn(TimelineRow& row, size_t group);  // whether there was something to show
  void LayOut(TimelineRow& row);
  void UpdateGoodieFillProgress();
  void ScrollToLatest();
  void DestroyItems();
  void ClearItems();
  TimelineRow& Row() { return type_ == TimelineType::TL_XP ? xp_ : medals_; }
  kvlib::Timeline& Timeline() const;
  engine::Picture* RankIcon();
  bool IsComplete() const;  // the player stands at the end of this road

  engine::Only<SceneTransitionController> sceneTransitionController_;
  engine::Only<RankToIconData> rankToIconData_;
  engine::Only<RunningTutorialsInfo> runningTutorialsInfo_;
  engine::Only<UITimelineGoldUpdater> timelineGoldUpdater_;
  UITimelineGoodieItem* goodieItem_ = nullptr;  // the template
  engine::Image* timelineRankImage_ = nullptr;
  engine::Label *timelineTitle_ = nullptr, *timelineDesc_ = nullptr;
  engine::UiRect* holyPivot_ = nullptr;  // where a milestone stands that was scrolled to
  UITutorialPressButtonObjective *equipTutorialObjective_ = nullptr,
                                 *performBackTutorialObjective_ = nullptr;  // or none
  TimelineRow xp_, medals_;
  engine::LocalText completeString_;
  UITimelineGoodieProgressAnimator* timineProgressAnimator_ = nullptr;
  engine::CanvasGroup* timelineCanvasGroup_ = nullptr;
  LoadingPanel* initLoadingPanel_ = nullptr;

  TimelineType type_ = TimelineType::TL_XP;
  engine::RoutineHandle build_;
  engine::Edges covered_;  // of the road, when it was laid out
};

}  // namespace KTV
