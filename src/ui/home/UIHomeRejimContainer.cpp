#include "ui/home/UIHomeRejimContainer.h"

#include "GCore/core/GCore.h"
#include "GCore/core/LevelBinder.h"
#include "GCore/core/MissionState.h"
#include "engine/core/Type.h"
#include "engine/tween/Tween.h"
#include "engine/ui/CanvasGroup.h"
#include "engine/ui/Label.h"
#include "game/framework/TimeController.h"
#include "ui/framework/TweenButton.h"
#include "ui/framework/UIInstanceMain.h"
#include "ui/framework/widgets/LoadingPanel.h"
#include "ui/home/LevelName.h"
#include "ui/home/UIHomeScreen.h"
#include "ui/home/UIModesScreen.h"

namespace KTV {

using Mode = kvlib::RejimManager::RejimiType;
constexpr float FADE_DELAY = 0.1f, FADE_DURATION = 0.3f;
constexpr float RELOAD_DELAY = 5;  // a server whose next mission isn't ready yet is not asked in every frame
constexpr int DAY = 24 * 3600;

void describe(engine::Type<UIHomeRejimContainer>& type) {
  using T = UIHomeRejimContainer;
  type.field("helperButton", &T::helperButton_).fromOwnObject().required();
  type.field("mainButton", &T::mainButton_);
  type.field("loadingPanel", &T::loadingPanel_).fromChildren().required();
  type.field("textCanvasGroup", &T::textCanvasGroup_).required();
  type.field("titleText", &T::titleText_).required();
  type.field("descText", &T::descText_).required();
  type.field("titleStr", &T::titleStr_);
  type.field("levelStr", &T::levelStr_);
  type.field("daysLeft", &T::daysLeft_);
  type.field("expiresInStr", &T::expiresInStr_);
}
static engine::Registered<UIHomeRejimContainer> registered;

std::string MissionTimeText(double secondsLeft, const engine::LocalText& daysLeft, const engine::LocalText& expiresIn) {
  const int left = static_cast<int>(secondsLeft);
  if (left / DAY > 1) return daysLeft.format(left / DAY);
  return expiresIn.get() + " " + engine::format("{0:00}:{1:00}:{2:00}", left / 3600, left / 60 % 60, left % 60);
}

void UIHomeRejimContainer::SetButtonsInteractable(bool interactable) {
  helperButton_->setInteractable(interactable);
  if (mainButton_) mainButton_->setInteractable(interactable);
}

void UIHomeRejimContainer::Initalize() {
  SetButtonsInteractable(false);
  textCanvasGroup_->setAlpha(0);
  loadingPanel_->StartLoadingWithColor(LoadingPanel::LoadingColor::LC_WHITE);
  kvlib::GCore::get().getRejimManager().loadState(
      [self = base::Ref(this), request = ++request_](const kvlib::RejimState& state) {
        if (self && request == self->request_ && UIInstanceMain::isActive) self->OnStateLoaded(state);
      });
}

void UIHomeRejimContainer::OnStateLoaded(const kvlib::RejimState& state) {
  loadingPanel_->StopLoading();
  UIHomeScreen* home = uIInstanceMain_->Screens().Get<UIHomeScreen>();
  if (!uIInstanceMain_->Manager()->IsScreenOpen(home)) return;
  if (!state.status) {
    start(LeaveForModes());
    return;
  }
  SetButtonsInteractable(true);
  engine::tweenAlpha(*textCanvasGroup_, 1, FADE_DURATION)
      .delay(FADE_DELAY)
      .unscaled(TimeController::DevIgnoreUITimeScale);
  if (state.rejim == Mode::Campaign) {
    kvlib::LevelBinder* newest = kvlib::GCore::get().getNewestLevelForType(kvlib::LevelType::Normal);
    titleText_->setText(titleStr_);
    descText_->setText(LevelName(levelStr_, (newest ? newest->getTotalIndex() : 0) + 1));
    return;
  }
  missionState_ = state.getMissionState();
  titleText_->setText(titleStr_.format(missionState_->cycle));
  stop(countdown_);
  countdown_ = start(CountDown());
}

// Not over the rewards that he looks at: they would stay below, out of his reach. Nor before these have left: they lead
// home, which would open once more, above the choice.
engine::Routine UIHomeRejimContainer::LeaveForModes() {
  ScreenManagerBase& manager = *uIInstanceMain_->Manager();
  UIHomeScreen* home = uIInstanceMain_->Screens().Get<UIHomeScreen>();
  const int request = request_;
  co_await engine::waitWhile(
      [&] { return manager.IsScreenOpen(home) && (!manager.IsScreenOnTop(home) || manager.IsAnyScreenAnimating()); });
  if (request != request_ || !manager.IsScreenOpen(home)) co_return;
  manager.ToggleScreen(home, uIInstanceMain_->Screens().Get<UIModesScreen>(), {}, true);
}

engine::Routine UIHomeRejimContainer::CountDown() {
  while (missionState_) {
    if (missionState_->getTimeLeft() <= 0) break;
    descText_->setText(MissionTimeText(missionState_->getTimeLeft(), daysLeft_, expiresInStr_));
    co_await engine::seconds(1);
  }
  co_await engine::seconds(RELOAD_DELAY);
  countdown_ = {};
  Initalize();
}

void UIHomeRejimContainer::OnScreenExit() {
  stop(countdown_);
  ++request_;
}

}  // namespace KTV
