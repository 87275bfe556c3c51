#include "ui/framework/UIStandInScreen.h"

#include "game/framework/SceneTransitionController.h"
#include "ui/chests_cards/cards/UICardDetailsPopupScreen.h"
#include "ui/chests_cards/cards/UIInventoryScreen.h"
#include "ui/chests_cards/cards/UISkinDetailsPopupScreen.h"
#include "ui/chests_cards/cards/UISkinksScreen.h"
#include "ui/chests_cards/chests/UIChestDetailsPopupScreen.h"
#include "ui/chests_cards/chests/UIOpenChestScreen.h"
#include "ui/framework/UIErrorMessagePopupScreen.h"
#include "ui/framework/UIInstancePlayerStatus.h"
#include "ui/home/UIBaseDetailsPopupScreen.h"
#include "ui/home/UIModesScreen.h"
#include "ui/home/UIOnlineTutorialScreen.h"
#include "ui/home/UIPlayerStatusScreen.h"
#include "ui/home/entry/UIBoosterCardDetailsPopupScreen.h"
#include "ui/home/entry/UIBoostersScreen.h"
#include "ui/home/entry/UICampaignCompleteScreen.h"
#include "ui/home/entry/UICampaignDetailsScreen.h"
#include "ui/home/map/UILeaderboardPopupScreen.h"
#include "ui/home/map/UIWorldMapDetailsScreen.h"
#include "ui/home/map/UIWorldMapScreen.h"
#include "ui/level/results/UIArcadeGameOverWonScreen.h"
#include "ui/level/results/UIGameOverLostScreen.h"
#include "ui/level/results/UINewInAppPurchaseSuccessScreen.h"
#include "ui/store/daily/UIClaimDailyCardPopupScreen.h"
#include "ui/store/daily/UIDailyScreen.h"
#include "ui/store/offers/UIConvertScreen.h"
#include "ui/store/offers/UISpecialOfferScreen.h"
#include "ui/store/shop/UIStoreScreen.h"
#include "ui/store/timelines/UITimelineClaimScreen.h"
#include "ui/store/timelines/UITimelineScreen.h"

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
static StandIns<UIArcadeGameOverWonScreen, UIBaseDetailsPopupScreen, UIBoosterCardDetailsPopupScreen, UIBoostersScreen,
                UICampaignCompleteScreen, UICampaignDetailsScreen, UICardDetailsPopupScreen, UIChestDetailsPopupScreen,
                UIClaimDailyCardPopupScreen, UIConvertScreen, UIDailyScreen, UIGameOverLostScreen, UIInventoryScreen,
                UILeaderboardPopupScreen, UIModesScreen, UINewInAppPurchaseSuccessScreen, UIOnlineTutorialScreen,
                UIOpenChestScreen, UISkinDetailsPopupScreen, UISkinksScreen, UISpecialOfferScreen, UIStoreScreen,
                UITimelineClaimScreen, UITimelineScreen, UIWorldMapDetailsScreen, UIWorldMapScreen>
    standIns;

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
