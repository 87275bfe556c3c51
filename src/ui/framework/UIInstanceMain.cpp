/*
 * Answers questions about the hub as a whole by asking the screen manager which screens are open,
 * and passes a few orders on to several screens at once. Apart from the number formatting, the
 * methods use the manager without a null test, so they may be called only after Initialize has
 * supplied a UIScreenManagerMain and its screens have been found.
 */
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

static engine::Registered<UIInstanceMain> registered;

// The first open screen in this order wins, so popups are asked before the screens they can lie
// on. With the base details popup open over the store, the result is "bs", not "store". If none of
// them is open, the purchase counts as made from home.
std::string UIInstanceMain::GetPurchaseLocation() const {
  const ScreenRegistry& screens = Screens();
  const auto isOpen = [this](const ScreenBase* screen) { return Manager()->IsScreenOpen(screen); };
  if (isOpen(screens.Get<UIBaseDetailsPopupScreen>())) return BASE_SCREEN_LOCATION;
  if (isOpen(screens.Get<UISkinksScreen>()) || isOpen(screens.Get<UISkinDetailsPopupScreen>()))
    return PURCHASE_TROOPERS_LOCATION;
  if (isOpen(screens.Get<UIStoreScreen>())) return PURCHASE_STORE_LOCATION;
  if (isOpen(screens.Get<UIGameOverLostScreen>())) return PURCHASE_GAME_OVER_LOCATION;
  if (isOpen(screens.Get<UIWorldMapDetailsScreen>())) return PURCHASE_MAP_LOCATION;
  if (isOpen(screens.Get<UICardDetailsPopupScreen>())) return INVENTORY_SCREEN_LOCATION;
  return PURCHASE_HOME_LOCATION;
}

// The reward needs the player's full view: home on top, no screen still moving and no tutorial
// running.
bool UIInstanceMain::CanShowMissionReward() const {
  return Manager()->IsScreenOnTop(Screens().Get<UIHomeScreen>()) && !Manager()->IsAnyScreenAnimating() &&
         runningTutorialsInfo_->RunningTutorialsCount() == 0;
}

void UIInstanceMain::UpdateChestsAlpha(float alpha, float duration) const {
  Screens().Get<UIHomeScreen>()->UpdateChestAlphaWithDuration(alpha, duration);
  Screens().Get<UITimelineScreen>()->UpdateChestAlphaWithDuration(alpha, duration);
}

void UIInstanceMain::UnloadMap() const {
  Screens().Get<UIWorldMapScreen>()->UnloadMap();
  Screens().Get<UIArcadeMapScreen>()->UnloadMap();
}

// Shortens from 10,000 on: 9999 gives "9,999", 10000 gives "10K". The integer division cuts and
// doesn't round, so 12999 gives "12K". Negative numbers are never above the limit and are written
// out in full.
std::string UIInstanceMain::ConvertNumberTOK(int num) {
  return num > 9999 ? engine::format("{0:N0}K", num / 1000) : engine::format("{0:N0}", num);
}

}  // namespace KTV
