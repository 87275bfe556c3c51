#include "ui/framework/UIInstanceMain.h"

#include "engine/core/Format.h"
#include "engine/core/Type.h"
#include "game/levels/tutorial/TutorialController.h"
#include "ui/chests_cards/cards/UICardDetailsPopupScreen.h"
#include "ui/chests_cards/cards/UISkinDetailsPopupScreen.h"
#include "ui/chests_cards/cards/UISkinksScreen.h"
#include "ui/chests_cards/chests/UINotificationManager.h"
#include "ui/home/UIBaseDetailsPopupScreen.h"
#include "ui/home/UIHomeScreen.h"
#include "ui/home/arcade/UIArcadeMapScreen.h"
#include "ui/home/map/UIWorldMapDetailsScreen.h"
#include "ui/home/map/UIWorldMapScreen.h"
#include "ui/level/results/UIGameOverLostScreen.h"
#include "ui/store/UIInAppManager.h"
#include "ui/store/shop/UIStoreScreen.h"
#include "ui/store/timelines/UITimelineScreen.h"

namespace KTV {

void describe(engine::Type<UIInstanceMain>& type) {
  using T = UIInstanceMain;
  type.field("uiNotificationManager", &T::uiNotificationManager_).onlyAsset();
  type.field("uIInAppManager", &T::uIInAppManager_).onlyAsset();
  type.field("runningTutorialsInfo", &T::runningTutorialsInfo_).onlyAsset();
}
static engine::Registered<UIInstanceMain> registered;

void UIInstanceMain::Initialize(ScreenManagerBase* manager) {
  UIInstanceBase::Initialize(manager);
  manager_ = dynamic_cast<UIScreenManagerMain*>(manager);
}

std::string UIInstanceMain::GetPurchaseLocation() const {
  const UIScreensMain& screens = Screens();
  const auto isOpen = [this](const ScreenBase* screen) { return Manager()->IsScreenOpen(screen); };
  if (isOpen(screens.BaseDetailsPopupScreen())) return BASE_SCREEN_LOCATION;
  if (isOpen(screens.SkinksScreen()) || isOpen(screens.SkinDetailsPopupScreen())) return PURCHASE_TROOPERS_LOCATION;
  if (isOpen(screens.StoreScreen())) return PURCHASE_STORE_LOCATION;
  if (isOpen(screens.GameOverLostScreen())) return PURCHASE_GAME_OVER_LOCATION;
  if (isOpen(screens.WorldMapDetailsScreen())) return PURCHASE_MAP_LOCATION;
  if (isOpen(screens.CardDetailsPopupScreen())) return INVENTORY_SCREEN_LOCATION;
  return PURCHASE_HOME_LOCATION;
}

bool UIInstanceMain::CanShowMissionReward() const {
  return Manager()->IsScreenOnTop(Screens().HomeScreen()) && !Manager()->IsAnyScreenAnimating() &&
         runningTutorialsInfo_->RunningTutorialsCount() == 0;
}

void UIInstanceMain::UpdateChestsAlpha(float alpha, float duration) const {
  Screens().HomeScreen()->UpdateChestAlphaWithDuration(alpha, duration);
  Screens().TimelineScreen()->UpdateChestAlphaWithDuration(alpha, duration);
}

void UIInstanceMain::UnloadMap() const {
  Screens().WorldMapScreen()->UnloadMap();
  Screens().ArcadeMapScreen()->UnloadMap();
}

std::string UIInstanceMain::ConvertNumberTOK(int num) {
  return num > 9999 ? engine::format("{0:N0}K", num / 1000) : engine::format("{0:N0}", num);
}

}  // namespace KTV
