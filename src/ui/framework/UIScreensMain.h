/*
 * Holds one typed pointer for each screen of the hub, so that other code reaches a screen by a
 * getter instead of searching for it. The pointers are private and start as null, the getters are
 * const, and Find is the one member that can fill them, so Find has to run before a getter is of
 * use. The class owns none of the screens: the pointers are plain and nothing here deletes them.
 */
#pragma once

#include "ui/framework/ScreenRegistry.h"

namespace KTV {

// Declaring these is enough here because the class only stores and returns pointers to them. The
// screen types not named here have to come in through ScreenRegistry.h.
class UIArcadeMapDetailsScreen;
class UIArcadeMapScreen;
class UIFacebookLoginScreen;

// The screens of the hub. Who opens one includes its header.
class UIScreensMain : public ScreenRegistry {
 public:
  UIHomeScreen* HomeScreen() const { return homeScreen_; }
  UITimelineScreen* TimelineScreen() const { return timelineScreen_; }
  UIModesScreen* ModesScreen() const { return modesScreen_; }
  UICampaignDetailsScreen* CampaignDetailsScreen() const { return campaignDetailsScreen_; }
  UICampaignCompleteScreen* CampaignCompleteScreen() const { return campaignCompleteScreen_; }
  UIWorldMapScreen* WorldMapScreen() const { return worldMapScreen_; }
  UIWorldMapDetailsScreen* WorldMapDetailsScreen() const { return worldMapDetailsScreen_; }
  UIArcadeMapScreen* ArcadeMapScreen() const { return arcadeMapScreen_; }
  UIArcadeMapDetailsScreen* ArcadeMapDetailsScreen() const { return arcadeMapDetailsScreen_; }
  UIBoosterCardDetailsPopupScreen* BoosterCardDetailsPopupScreen() const { return boosterCardDetailsPopupScreen_; }
  UIInventoryScreen* InventoryScreen() const { return inventoryScreen_; }
  // The getter and its type are spelled differently from the field behind it, so a search for one
  // spelling misses the other.
  UISkinksScreen* SkinksScreen() const { return skinsScreen_; }
  UIStoreScreen* StoreScreen() const { return storeScreen_; }
  UINewInAppPurchaseSuccessScreen* NewInAppPurchaseSuccessScreen() const { return newInAppPurchaseSuccessScreen_; }
  UIDailyScreen* DailyScreen() const { return dailyScreen_; }
  UICardDetailsPopupScreen* CardDetailsPopupScreen() const { return cardDetailsPopupScreen_; }
  UIGameOverLostScreen* GameOverLostScreen() const { return gameOverLostScreen_; }
  UIGameOverWonScreen* GameOverWonScreen() const { return gameOverWonScreen_; }
  // This getter has the same name as its return type. Inside the class the plain name means the
  // method, so the type needs KTV:: in front, here and at the field.
  KTV::UIArcadeGameOverWonScreen* UIArcadeGameOverWonScreen() const { return arcadeGameOverWonScreen_; }
  UISpecialOfferScreen* SpecialOfferScreen() const { return specialOfferScreen_; }
  UIOpenChestScreen* OpenChestScreen() const { return openChestScreen_; }
  UIChestDetailsPopupScreen* ChestDetailsPopupScreen() const { return chestDetailsPopupScreen_; }
  // UIStandInScreen::PerformBack looks up this screen to leave an open message out of its count.
  // With the message and one other screen open the count is 2, which is not more than 2, so the
  // player goes home; with 3 open the screen just closes itself.
  UIErrorMessagePopupScreen* ErrorMessagePopupScreen() const { return errorMessagePopupScreen_; }
  UIConfirmScreen* ConfirmPopupScreen() const { return confirmPopUpScreen_; }
  UISettingsScreen* SettingsScreen() const { return settingsScreen_; }
  UIClaimDailyCardPopupScreen* ClaimDailyCardPopupScreen() const { return claimDailyCardPopupScreen_; }
  UIConvertScreen* ConvertScreen() const { return convertScreen_; }
  UILeaderboardPopupScreen* LeaderboardPopupScreen() const { return leaderboardPopupScreen_; }
  UIBaseDetailsPopupScreen* BaseDetailsPopupScreen() const { return baseDetailsPopupScreen_; }
  UISkinDetailsPopupScreen* SkinDetailsPopupScreen() const { return skinDetailsPopupScreen_; }
  UIBoostersScreen* BoostersScreen() const { return boostersSCreen_; }
  UITimelineClaimScreen* TimelineClaimScreen() const { return timelineClaimScreen_; }
  UIOnlineTutorialScreen* OnlineTutorialScreen() const { return onlineTutorialScreen_; }
  UIFacebookLoginScreen* FacebookLoginScreen() const { return facebookLoginScreen_; }

  // Takes the object under which the screens are looked up. A screen added to this class needs a
  // getter, a field and a line in Find; without the last its getter keeps returning null.
  void Find(engine::Object& manager) override;

 private:
  // These are null until Find has run, and they say nothing about whether a screen is open. They
  // do not keep a screen alive either.
  UIHomeScreen* homeScreen_ = nullptr;
  UITimelineScreen* timelineScreen_ = nullptr;
  UIModesScreen* modesScreen_ = nullptr;
  UICampaignDetailsScreen* campaignDetailsScreen_ = nullptr;
  UICampaignCompleteScreen* campaignCompleteScreen_ = nullptr;
  UIWorldMapScreen* worldMapScreen_ = nullptr;
  UIWorldMapDetailsScreen* worldMapDetailsScreen_ = nullptr;
  UIArcadeMapScreen* arcadeMapScreen_ = nullptr;
  UIArcadeMapDetailsScreen* arcadeMapDetailsScreen_ = nullptr;
  UIBoosterCardDetailsPopupScreen* boosterCardDetailsPopupScreen_ = nullptr;
  UIInventoryScreen* inventoryScreen_ = nullptr;
  UISkinksScreen* skinsScreen_ = nullptr;
  UIStoreScreen* storeScreen_ = nullptr;
  UINewInAppPurchaseSuccessScreen* newInAppPurchaseSuccessScreen_ = nullptr;
  UIDailyScreen* dailyScreen_ = nullptr;
  UICardDetailsPopupScreen* cardDetailsPopupScreen_ = nullptr;
  UIGameOverLostScreen* gameOverLostScreen_ = nullptr;
  UIGameOverWonScreen* gameOverWonScreen_ = nullptr;
  KTV::UIArcadeGameOverWonScreen* arcadeGameOverWonScreen_ = nullptr;
  UISpecialOfferScreen* specialOfferScreen_ = nullptr;
  UIOpenChestScreen* openChestScreen_ = nullptr;
  UIChestDetailsPopupScreen* chestDetailsPopupScreen_ = nullptr;
  UIErrorMessagePopupScreen* errorMessagePopupScreen_ = nullptr;
  UIConfirmScreen* confirmPopUpScreen_ = nullptr;
  UISettingsScreen* settingsScreen_ = nullptr;
  UIClaimDailyCardPopupScreen* claimDailyCardPopupScreen_ = nullptr;
  UIConvertScreen* convertScreen_ = nullptr;
  UILeaderboardPopupScreen* leaderboardPopupScreen_ = nullptr;
  UIBaseDetailsPopupScreen* baseDetailsPopupScreen_ = nullptr;
  UISkinDetailsPopupScreen* skinDetailsPopupScreen_ = nullptr;
  UIBoostersScreen* boostersSCreen_ = nullptr;
  UITimelineClaimScreen* timelineClaimScreen_ = nullptr;
  UIOnlineTutorialScreen* onlineTutorialScreen_ = nullptr;
  UIFacebookLoginScreen* facebookLoginScreen_ = nullptr;
};

}  // namespace KTV
