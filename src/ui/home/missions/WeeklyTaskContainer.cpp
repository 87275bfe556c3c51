/*
 * Adds to the shared mission container a button that opens the popup with the details of the base;
 * countdown, title and rewards are left to MissionTaskContainer.
 */
#include "ui/home/missions/WeeklyTaskContainer.h"

#include "engine/core/Type.h"
#include "ui/framework/ScreenData.h"
#include "ui/framework/UIInstanceMain.h"
#include "ui/home/UIBaseDetailsPopupScreen.h"

namespace KTV {

void describe(engine::Type<WeeklyTaskContainer>& type) {
  type.base<MissionTaskContainer>();
  type.method("OnBaseButtonClick", &WeeklyTaskContainer::OnBaseButtonClick);
}
static engine::Registered<WeeklyTaskContainer> registered;

void WeeklyTaskContainer::OnBaseButtonClick() {
  uiInstance_->Manager()->OpenScreen(uiInstance_->Screens().Get<UIBaseDetailsPopupScreen>(),
                                     UIHomeBaseScreenData(false), true);
}

}  // namespace KTV
