/*
 * Copies the experience and medals timelines into a number and a bar each. A reload sets both at
 * once and also picks the picture of the next goodie. An animated update leaves the picture alone,
 * so after a goodie is reached its successor shows up only with the next reload. Reloading or
 * animating experience does nothing until the controls tutorial is done.
 */
#include "ui/framework/widgets/PlayerStatsBarsHelper.h"

#include "GCore/core/GCore.h"
#include "GCore/economy/Timeline.h"
#include "engine/core/Type.h"
#include "game/levels/tutorial/TutorialTypes.h"
#include "ui/framework/NumberAnimator.h"
#include "ui/framework/widgets/PlayerStatsProgressBar.h"

namespace KTV {

namespace {

// One look at a timeline, taken whole before any widget is touched. At maximum progress the
// constructor returns early and the defaults stand: 100 percent and no next goodie, which gives a
// full bar without a picture.
struct Reading {
  explicit Reading(kvlib::Timeline& timeline) : counter(timeline.getUnseenProgress()) {
    if (timeline.hasMaxProgress()) return;
    std::vector<kvlib::TimelineGoodie*> goodies;
    percent = timeline.getProgressToNextGoodiePercent(goodies);
    // The list can come back empty. Then next stays null, while percent keeps what the timeline
    // answered.
    if (!goodies.empty()) next = goodies.front();
  }
  int counter;
  int percent = 100;
  const kvlib::TimelineGoodie* next = nullptr;
};

void reload(kvlib::Timeline& timeline, NumberAnimator& number, PlayerStatsProgressBar& bar) {
  const Reading now(timeline);
  number.SetNumberInstant(now.counter);
  bar.Initalize(now.percent);
  bar.UpdateTargetImage(now.next);
}

void update(kvlib::Timeline& timeline, NumberAnimator& number, PlayerStatsProgressBar& bar) {
  const Reading now(timeline);
  number.SetNumberAnimated(now.counter);
  bar.UpdateBarAnimated(now.percent);
}

bool isControlsTutorialDone() { return IsDone(TutorialPart::ControlsEnd); }

}  // namespace

void describe(engine::Type<PlayerStatsBarsHelper>& type) {
  using T = PlayerStatsBarsHelper;
  type.field("xpNumberAnimator", &T::xpNumberAnimator_).required();
  type.field("medalsNumberAnimator", &T::medalsNumberAnimator_).required();
  type.field("xpProgressBar", &T::xpProgressBar_).required();
  type.field("medalsProgressBar", &T::medalsProgressBar_).required();
}
static engine::Registered<PlayerStatsBarsHelper> registered;

void PlayerStatsBarsHelper::Initalize() {
  ReloadXPTimeline();
  ReloadMedalsTimeline();
}

void PlayerStatsBarsHelper::ReloadXPTimeline() {
  if (isControlsTutorialDone()) reload(kvlib::GCore::get().getXPTimeline(), *xpNumberAnimator_, *xpProgressBar_);
}

void PlayerStatsBarsHelper::ReloadMedalsTimeline() {
  reload(kvlib::GCore::get().getMedalsTimeline(), *medalsNumberAnimator_, *medalsProgressBar_);
}

void PlayerStatsBarsHelper::UpdateXPBarAnimated() {
  if (isControlsTutorialDone()) update(kvlib::GCore::get().getXPTimeline(), *xpNumberAnimator_, *xpProgressBar_);
}

void PlayerStatsBarsHelper::UpdateMedalsBarAnimated() {
  if (!isControlsTutorialDone()) return;
  update(kvlib::GCore::get().getMedalsTimeline(), *medalsNumberAnimator_, *medalsProgressBar_);
}

// Takes the fill and the number from the caller, not from the timeline, and sets them without
// animation. The two are not checked against each other, and the next reload or update puts the
// timeline's own values back.
void PlayerStatsBarsHelper::UpdateXpProgressWithValue(float value, int progress) {
  xpProgressBar_->UpdateBar(value);
  xpNumberAnimator_->SetNumberInstant(progress);
}

void PlayerStatsBarsHelper::UpdateMedalsprogressWithValue(float value, int progress) {
  medalsProgressBar_->UpdateBar(value);
  medalsNumberAnimator_->SetNumberInstant(progress);
}

void PlayerStatsBarsHelper::OnHomeScreenEnter() {
  xpProgressBar_->OnHomeScreenEnter();
  medalsProgressBar_->OnHomeScreenEnter();
}

void PlayerStatsBarsHelper::OnHomeScreenExit() {
  xpProgressBar_->OnHomeScreenExit();
  medalsProgressBar_->OnHomeScreenExit();
}

engine::Object& PlayerStatsBarsHelper::XpBarTransform() const { return xpProgressBar_->object(); }
engine::Object& PlayerStatsBarsHelper::MedalsBarTransform() const { return medalsProgressBar_->object(); }

}  // namespace KTV
