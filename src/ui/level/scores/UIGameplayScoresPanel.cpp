/*
 * Shows the next friend whose time the player can still beat, with the seconds left until then.
 * OnFBCallback clears the panel and ShowNext looks up the first score above the level's time;
 * PopulateWithData fills the labels, starts Countdown and leaves it to Rise to bring the panel
 * into view. onFrame notices when the time has passed the score, fades the panel out and has
 * ShowNext called at the end of the fade. displayScore_ ties these together: while it is empty,
 * Countdown ends, and Rise and onFrame do nothing.
 */
#include "ui/level/scores/UIGameplayScoresPanel.h"

#include "base/Rounding.h"
#include "engine/core/Type.h"
#include "engine/ui/CanvasGroup.h"
#include "engine/ui/Label.h"
#include "engine/ui/UiRect.h"
#include "game/framework/EventsController.h"
#include "game/framework/GameController.h"
#include "game/framework/LevelController.h"
#include "game/framework/TimeController.h"
#include "game/levels/Level.h"
#include "ui/home/leaderboard/LeaderboardRow.h"
#include "ui/level/hud/UIGameplayOwnScorePanel.h"
#include "ui/level/hud/UIScorePortrait.h"
#include "ui/level/scores/UIGameplayScores.h"

namespace KTV {

constexpr float RISE = 50, FADE_DURATION = 0.3f;

void describe(engine::Type<UIGameplayScoresPanel>& type) {
  using T = UIGameplayScoresPanel;
  type.field("uiRect", &T::uiRect_).fromOwnObject().required();
  type.field("canvasGroup", &T::canvasGroup_).fromOwnObject().required();
  type.field("avatarImage", &T::avatarImage_).fromChildren().required();
  type.field("timeStr", &T::timeStr_);
  type.field("score", &T::score_).required();
  type.field("position", &T::position_).required();
}
static engine::Registered<UIGameplayScoresPanel> registered;

void UIGameplayScoresPanel::onCreate() {
  canvasGroup_->setAlpha(0);
  // Taken once, before anything moves the panel: PopulateWithData counts from here, so one friend
  // after another does not push it lower and lower.
  originalAnchorPos_ = uiRect_->anchoredPosition();
  EventsController::OnAnyGameStateChanged.add(base::method<&UIGameplayScoresPanel::OnAnyGameStateChanged>(this));
}

void UIGameplayScoresPanel::onDestroy() {
  EventsController::OnAnyGameStateChanged.remove(base::method<&UIGameplayScoresPanel::OnAnyGameStateChanged>(this));
}

// Between levels the last one's clock says nothing.
int UIGameplayScoresPanel::Duration() const {
  const LevelController* levels = LevelController::Instance();
  const Level* level = levels && gameController_->GameState() == GameState::Gameplay ? levels->CurrentLevel() : nullptr;
  return level ? base::roundEven(level->CurrentDuration()) : 0;
}

// Whoever was not beaten has no place in the next level.
void UIGameplayScoresPanel::OnAnyGameStateChanged(GameState state) {
  if (state != GameState::GameOverLost && state != GameState::GameOverWon) return;
  displayScore_.reset();
  // The fade must go first, or it would keep writing over the alpha set below.
  fade_.kill();
  canvasGroup_->setAlpha(0);
}

void UIGameplayScoresPanel::OnFBCallback() {
  displayScore_.reset();
  fade_.kill();
  canvasGroup_->setAlpha(0);
  ShowNext();
}

void UIGameplayScoresPanel::ShowNext() {
  if (const kvlib::FBScore* next = gameplayScores_->GetNextFBScore(Duration())) PopulateWithData(*next);
}

void UIGameplayScoresPanel::PopulateWithData(const kvlib::FBScore& fBScore) {
  // A copy, because fBScore may point into the list that OnFBScoresCB replaces as a whole.
  displayScore_ = fBScore;
  score_->setText(UIGameplayOwnScorePanel::TimeText(timeStr_, static_cast<float>(fBScore.score)));
  position_->format("{0:N0}", fBScore.rank);
  avatarImage_->Show(LeaderboardRow::HeroOf(fBScore), fBScore.getPic(), fBScore.getPicCacheKey());
  stop(countdown_);
  countdown_ = start(Countdown());
  rise_.kill();
  uiRect_->setAnchoredPosition(originalAnchorPos_ - engine::Vec2{0, RISE});
  TimeController::ExecuteDelayedAction(this, base::method<&UIGameplayScoresPanel::Rise>(this));
}

void UIGameplayScoresPanel::Rise() {
  // Runs later than PopulateWithData, and the level may have ended in between.
  if (!displayScore_) return;
  const bool isUnscaled = TimeController::DevIgnoreUITimeScale;
  fade_.kill();
  fade_ = engine::tweenAlpha(*canvasGroup_, 1, FADE_DURATION).unscaled(isUnscaled);
  rise_ = engine::tween(*uiRect_, &engine::UiRect::anchoredPosition, &engine::UiRect::setAnchoredPosition,
                        originalAnchorPos_, FADE_DURATION)
              .unscaled(isUnscaled);
}

engine::Routine UIGameplayScoresPanel::Countdown() {
  int duration = Duration();
  // With a score of 60 and 59 seconds played it shows 1, a second later 0, and then ends, as 60 is
  // no longer below 60.
  while (displayScore_ && duration < displayScore_->score) {
    duration = Duration();
    score_->setText(UIGameplayOwnScorePanel::TimeText(timeStr_, static_cast<float>(displayScore_->score - duration)));
    co_await engine::seconds(1);
  }
}

void UIGameplayScoresPanel::onFrame() {
  // An equal time does not beat the friend yet: a score of 60 stays up at 60 seconds and goes at
  // 61. Emptying displayScore_ right after keeps the fade from being started anew each frame.
  if (!displayScore_ || displayScore_->score >= Duration()) return;
  displayScore_.reset();
  fade_.kill();
  fade_ = engine::tweenAlpha(*canvasGroup_, 0, FADE_DURATION)
              .unscaled(TimeController::DevIgnoreUITimeScale)
              .onComplete([this] { ShowNext(); });
}

}  // namespace KTV
