#include "ui/home/UIOnlineTutorialScreen.h"

#include "ui/home/UIHomeScreen.h"

namespace KTV {

void describe(engine::Type<UIOnlineTutorialScreen>& type) {
  type.base<UIBaseMainScreen>();
  type.method("PerformBack", &UIOnlineTutorialScreen::PerformBack);
}
static engine::Registered<UIOnlineTutorialScreen> registered;

void UIOnlineTutorialScreen::PerformBack() {
  CloseSelf();
  uiInstance_->Screens().Get<UIHomeScreen>()->StartOnlineCompleteTutorial();
}

}  // namespace KTV
