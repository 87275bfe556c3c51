/*
 * Fills the typed fields for the hub's screens, and the list of all of them, from the objects
 * under one manager. The search result is built once and serves every Pick; the fields give direct
 * access to single screens, while all_ is for going through them together. A new screen with a
 * field of its own needs a Pick here, before the closing PickOthers.
 */
#include "ui/framework/UIScreensMain.h"

#include "ui/chests_cards/cards/UICardDetailsPopupScreen.h"
#include "ui/chests_cards/cards/UIInventoryScreen.h"
#include "ui/chests_cards/cards/UISkinDetailsPopupScreen.h"
#include "ui/chests_cards/cards/UISkinksScreen.h"
#include "ui/chests_cards/chests/UIChestDetailsPopupScreen.h"
#include "ui/chests_cards/chests/UIOpenChestScreen.h"
#include "ui/framework/FoundScreens.h"
#include "ui/framework/UIConfirmScreen.h"
#include "ui/framework/UIErrorMessagePopupScreen.h"
#include "ui/home/UIBaseDetailsPopupScreen.h"
#include "ui/home/UIHomeScreen.h"
#include "ui/home/UIModesScreen.h"
#include "ui/home/UIOnlineTutorialScreen.h"
#include "ui/home/UISettingsScreen.h"
#include "ui/home/arcade/UIArcadeMapDetailsScreen.h"
#include "ui/home/arcade/UIArcadeMapScreen.h"
#include "ui/home/entry/UIBoosterCardDetailsPopupScreen.h"
#include "ui/home/entry/UIBoostersScreen.h"
#include "ui/home/entry/UICampaignCompleteScreen.h"
#include "ui/home/entry/UICampaignDetailsScreen.h"
#include "ui/home/friends/UIFacebookLoginScreen.h"
#include "ui/home/leaderboard/UILeaderboardPopupScreen.h"
#include "ui/home/map/UIWorldMapDetailsScreen.h"
#include "ui/home/map/UIWorldMapScreen.h"
#include "ui/level/results/UIArcadeGameOverWonScreen.h"
#include "ui/level/results/UIGameOverLostScreen.h"
#include "ui/level/results/UIGameOverWonScreen.h"
#include "ui/level/results/UINewInAppPurchaseSuccessScreen.h"
#include "ui/store/daily/UIClaimDailyCardPopupScreen.h"
#include "ui/store/daily/UIDailyScreen.h"
#include "ui/store/offers/UIConvertScreen.h"
#include "ui/store/offers/UISpecialOfferScreen.h"
#include "ui/store/shop/UIStoreScreen.h"
#include "ui/store/timelines/UITimelineClaimScreen.h"
#include "ui/store/timelines/UITimelineScreen.h"

namespace KTV {

void UIScreensMain::Find(engine::Object& manager) {
  const FoundScreens screens(manager);
  // Find may be called again; without this the list would still hold the entries of the earlier
  // search.
  all_.clear();
  // Each Pick gets just a field and the list. No name or key is passed, so it is the field's type
  // that tells which screen is wanted, and a field declared with the wrong type would ask for the
  // wrong screen.
  screens.Pick(homeScreen_, all_);
  screens.Pick(timelineScreen_, all_);
  screens.Pick(campaignDetailsScreen_, all_);
  screens.Pick(worldMapScreen_, all_);
  screens.Pick(worldMapDetailsScreen_, all_);
  screens.Pick(arcadeMapScreen_, all_);
  screens.Pick(arcadeMapDetailsScreen_, all_);
  screens.Pick(boosterCardDetailsPopupScreen_, all_);
  screens.Pick(inventoryScreen_, all_);
  screens.Pick(storeScreen_, all_);
  screens.Pick(newInAppPurchaseSuccessScreen_, all_);
  screens.Pick(dailyScreen_, all_);
  screens.Pick(cardDetailsPopupScreen_, all_);
  screens.Pick(gameOverLostScreen_, all_);
  screens.Pick(gameOverWonScreen_, all_);
  screens.Pick(arcadeGameOverWonScreen_, all_);
  screens.Pick(specialOfferScreen_, all_);
  screens.Pick(openChestScreen_, all_);
  screens.Pick(chestDetailsPopupScreen_, all_);
  screens.Pick(errorMessagePopupScreen_, all_);
  screens.Pick(confirmPopUpScreen_, all_);
  screens.Pick(settingsScreen_, all_);
  screens.Pick(claimDailyCardPopupScreen_, all_);
  screens.Pick(convertScreen_, all_);
  screens.Pick(leaderboardPopupScreen_, all_);
  screens.Pick(baseDetailsPopupScreen_, all_);
  screens.Pick(skinsScreen_, all_);
  screens.Pick(skinDetailsPopupScreen_, all_);
  screens.Pick(boostersSCreen_, all_);
  screens.Pick(modesScreen_, all_);
  screens.Pick(timelineClaimScreen_, all_);
  screens.Pick(campaignCompleteScreen_, all_);
  screens.Pick(onlineTutorialScreen_, all_);
  screens.Pick(facebookLoginScreen_, all_);
  // Comes last because the list is all it is given: what the calls above have put there is how it
  // can tell the screens that have a field from the others. Moved further up, it would work with
  // an incomplete list.
  screens.PickOthers(all_);
}

}  // namespace KTV
