/*
 * Declares the interface's classes by name, grouped by the folder they belong to, and the callback
 * type they share. A header that only points or refers to one of them can include this instead of
 * the class's own header, which keeps headers that refer to each other from including in a circle.
 */
#pragma once

#include <any>
#include <functional>

#include "game/framework/Types.h"

// The names of the interface's classes, so that headers need not include each other.

namespace engine {
// A name is enough for pointers and references. Calling a method, deriving or holding by value
// needs the full class, which is why ScreenTweenAnimationInfo.cpp includes the headers of
// CanvasGroup and UiRect.
class Button;
class Canvas;
class CanvasGroup;
class Image;
class Label;
class Material;
class UiRect;
}  // namespace engine

namespace KTV {

using Action = std::function<void()>;

// ui/framework
class NumberAnimator;
class OpenCardScreenBroker;
class OpenChestScreenBroker;
class OpenMapRewardScreenBroker;
class OpenOfferScreenBroker;
class ScreenAnimated;
class ScreenTweenAnimationInfo;
class TweenButton;
// TweenButton.h wraps it in an engine::Only by name alone; TweenButton.cpp includes the class
// because it calls its methods.
class TweenButtonHoverInfo;
class UIBaseMainScreen;
class UIConfirmScreen;
class UIErrorMessagePopupScreen;
class UIInstanceBase;
class UIOverallTimmer;
class UIScreenManagerMain;
class UIScreenManagerMainPermanent;
class UIScreenManagerPlayerStatus;
// ScreenManagerBase holds one by value, so its header includes ScreenRegistry.h and can't rely on
// this name.
class ScreenRegistry;

// ui/framework/widgets
class DotMaterialsFactory;
class LoadingPanel;
class PlayerStatsBarsHelper;
class PlayerStatsProgressBar;
class ScrollView;
class UIAsset;
class UIDotColorImage;
class UIDotColorImagesContainer;
class UIGraphParticleMover;
class UIGraphParticleMoverShowStopper;
class UIInventoryButtonTile;
class UILevelButtonShaker;
class UILevelSelectButtonStars;
class UIParticleGraphicMoveDesc;
class UIRankNumberContainer;
class UIRewardNumericPanel;
class UIScrollViewTabButton;

// ui/level
class UIArcadeGameOverWonScreen;
class UIGameOverLostScreen;
class UIGameOverWonScreen;
class UIGameplayScreen;
class UINewInAppPurchaseSuccessScreen;

// ui/home
class MapCurrencyRewardAnim;
class MapReward;
class UIBaseDetailsPopupScreen;
class UIBoosterCardDetailsPopupScreen;
class UIBoostersScreen;
class UICampaignCompleteScreen;
class UICampaignDetailsScreen;
class UIHomeScreen;
class UILeaderboardPopupScreen;
class UIModesScreen;
class UIOnlineTutorialScreen;
class UIPlayerStatusScreen;
class UISettingsScreen;
class UIWorldMapDetailsScreen;
class UIWorldMapScreen;

// ui/chests_cards
class BoosterDataTile;
class CardAccessTile;
class CardDataTile;
class CardTileInfo;
class OpenChestHelper;
class UICardDetailsPopupScreen;
class UIChestDetailsPopupScreen;
class UIChestObject;
class UIChestSpawner;
class UIInventoryScreen;
class UINotificationManager;
class UIOpenChestScreen;
class UIOpenChestSummarySoundPanel;
class UISkinDetailsPopupScreen;
class UISkinksScreen;

// ui/store
class UIClaimDailyCardPopupScreen;
class UIConvertScreen;
class UIDailyScreen;
class UIHomeOfferPanel;
class UIInAppManager;
class UIPreregMessageScreen;
class UISpecialOfferScreen;
// Looking a screen up with ScreenRegistry::Get casts dynamically to it, so the caller needs the
// screen's own header.
class UIStoreScreen;
class UITimelineClaimScreen;
class UITimelineScreen;

}  // namespace KTV
