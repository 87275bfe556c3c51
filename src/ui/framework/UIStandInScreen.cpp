#include "ui/framework/UIStandInScreen.h"

#include "game/framework/SceneTransitionController.h"
#include "ui/framework/UIErrorMessagePopupScreen.h"
#include "ui/framework/UIInstancePlayerStatus.h"
#include "ui/home/UIPlayerStatusScreen.h"
#include "ui/home/map/UILeaderboardPopupScreen.h"

namespace KTV {

void describe(engine::Type<UIStandInScreen>& type) {
  type.base<UIBaseMainScreen>();
  type.field("sceneTransitionController", &UIStandInScreen::sceneTransitionController_).onlyAsset();
}

// The screens that aren't written yet. Whoever writes one takes it out of this list.
template <class... Screens>
struct StandIns {
  std::tuple<engine::Registered<Screens>...> registered;
};
static StandIns<UILeaderboardPopupScreen> standIns;

// A message may lie below, but it goes by itself.
void UIStandInScreen::PerformBack() {
  if (!IsInteractable()) return;
  const bool hasMessage = Manager()->IsScreenOpen(uiInstance_->Screens().ErrorMessagePopupScreen());
  if (Manager()->OpenScreensCount() > (hasMessage ? 2 : 1)) {
    CloseSelf();
  } else {
    sceneTransitionController_->OnToggleHomeScreen(*this);
  }
}

// The screens of a level's result will count into the status bar what was won. Until then it is there when they close.
void UIStandInScreen::OnExit() {
  UIBaseMainScreen::OnExit();
  if (!playerStatusInstance_ || !playerStatusInstance_->Manager()) return;
  UIPlayerStatusScreen* status = playerStatusInstance_->Screens().PlayerStatusScreen();
  status->ReloadBars();
  status->UpdateGoldAmount(-1);
  status->UpdateCrystalsAmount(-1);
  status->UpdateTokensAmount(-1);
}

}  // namespace KTV
