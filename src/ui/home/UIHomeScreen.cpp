#include "ui/home/UIHomeScreen.h"

#include "GCore/core/GCore.h"
#include "GCore/core/LevelBinder.h"
#include "engine/core/App.h"
#include "engine/skeleton/Skeleton.h"
#include "engine/ui/UiRect.h"
#include "game/framework/AudioControllerBase.h"
#include "game/framework/LevelController.h"
#include "game/framework/SceneTransitionController.h"
#include "game/levels/Level.h"
#include "game/levels/tutorial/TutorialController.h"
#include "game/levels/tutorial/TutorialTypes.h"
#include "ui/chests_cards/cards/UIInventoryScreen.h"
#include "ui/chests_cards/cards/UISkinksScreen.h"
#include "ui/chests_cards/chests/OpenChestHelper.h"
#include "ui/framework/ScreenData.h"
#include "ui/framework/UIConfirmScreen.h"
#include "ui/framework/UIErrorMessagePopupScreen.h"
#include "ui/framework/UIInstancePlayerStatus.h"
#include "ui/home/UIBaseDetailsPopupScreen.h"
#include "ui/home/UIModesScreen.h"
#include "ui/home/UIPlayerStatusScreen.h"
#include "ui/home/UISettingsScreen.h"
#include "ui/home/entry/UICampaignDetailsScreen.h"
#include "ui/store/daily/UIDailyScreen.h"
#include "ui/store/shop/UIStoreScreen.h"

namespace KTV {

constexpr int TOTAL_LEVEL_IX = 10;  // the newest level with which the other modes are shown

void describe(engine::Type<UIHomeScreen>& type) {
  using T = UIHomeScreen;
  type.base<UIBaseMainScreen>();
  type.field("openChestHelper", &T::openChestHelper_).onlyAsset();
  type.field("sceneTransitionController", &T::sceneTransitionController_).onlyAsset();
  type.field("hero", &T::hero_).fromChildren().required();
  type.field("homeOfferContainerPos", &T::homeOfferContainerPos_).fromOwnObject();
  type.field("runningTutorialsInfo", &T::runningTutorialsInfo_).onlyAsset();
  type.field("playSecondLeveltutorialController", &T::playSecondLeveltutorialController_).required();
  type.field("openModesTutorialController", &T::openModesTutorialController_).required();
  type.field("buttonSound", &T::buttonSound_);
  type.field("saveLostText", &T::saveLostText_);
  type.method("OnWeaponsButtonPressed", &T::OnWeaponsButtonPressed);
  type.method("OnGearButtonPressed", &T::OnGearButtonPressed);
  type.method("OnSkinsButtonPressed", &T::OnSkinsButtonPressed);
  type.method("OnStoreButtonPressed", &T::OnStoreButtonPressed);
  type.method("OnDailyButtonPressed", &T::OnDailyButtonPressed);
  type.method("OnShortPlayButtonClick", &T::OnShortPlayButtonClick);
  type.method("OnBaseButtonClick", &T::OnBaseButtonClick);
  type.method("OnModesButtonClick", &T::OnModesButtonClick);
  type.method("OnMapButtonClick", &T::OnMapButtonClick);
  type.method("OpenSettings", &T::OpenSettings);
}
static engine::Registered<UIHomeScreen> registered;

void UIHomeScreen::onStart() {
  hero_->tracks().set(0, "idle");
  hero_->tracks().set(1, "rifle_aim");
}

void UIHomeScreen::OnFocusGained() {
  UIBaseMainScreen::OnFocusGained();
  hasFocus_ = true;
  playerStatusInstance_->Screens().PlayerStatusScreen()->OnHomeScreenOpen();
}

void UIHomeScreen::OnFocusLost() {
  UIBaseMainScreen::OnFocusLost();
  hasFocus_ = false;
  playerStatusInstance_->Screens().PlayerStatusScreen()->OnHomeScreenExit();
}

// The log alone would let him play on and lose it all.
void UIHomeScreen::onFrame() {
  if (hasFocus_ && IsInteractable()) StartDueTutorial();
  if (isWarned_ || !IsInteractable() || !kvlib::GCore::get().isSaveLost()) return;
  isWarned_ = true;
  UIErrorMessagePopupScreen::Instance()->OpenScreenWithMessage(saveLostText_.get(), true);
}

// --- tutorials ---

bool UIHomeScreen::IsTutorialRunning() const {
  return playSecondLeveltutorialController_->IsTutorialRunning() || openModesTutorialController_->IsTutorialRunning();
}

void UIHomeScreen::StartDueTutorial() {
  if (runningTutorialsInfo_->RunningTutorialsCount() > 0) return;
  kvlib::GCore& core = kvlib::GCore::get();
  const auto isMissing = [&](TutorialPart part) { return !core.hasCompletedTutorial(static_cast<int>(part)); };
  TutorialController* due = nullptr;
  if (isMissing(TutorialPart::PlaySecondLevel)) {
    due = playSecondLeveltutorialController_;
  } else if (isMissing(TutorialPart::OpenModes) &&
             core.getNewestLevelForType(LevelType::Normal)->getTotalIndex() >= TOTAL_LEVEL_IX) {
    due = openModesTutorialController_;
  }
  if (!due || due->IsComplete()) return;  // shown once a start
  due->Initialize(nullptr, {}, {});
  due->StartTutorial();
}

// --- buttons ---

bool UIHomeScreen::IsWaitingForChest() const {
  UIErrorMessagePopupScreen& message = *UIErrorMessagePopupScreen::Instance();
  if (openChestHelper_->IsOpeningChest()) return message.OpenWithChestOpenMessage(), true;
  if (openChestHelper_->IsStartingChest()) return message.OpenWithChestTimerMessage(), true;
  return false;
}

void UIHomeScreen::Toggle(ScreenBase* screen, std::any data) {
  if (!IsInteractable() || IsWaitingForChest()) return;
  audioController_->PlayUISound(buttonSound_);
  Manager()->ToggleScreen(this, screen, std::move(data), true);
}

void UIHomeScreen::OnWeaponsButtonPressed() {
  Toggle(uiInstance_->Screens().InventoryScreen(), UIInventoryScreenData(UIInventoryScreenTab::Weapons));
}
void UIHomeScreen::OnGearButtonPressed() {
  Toggle(uiInstance_->Screens().InventoryScreen(), UIInventoryScreenData(UIInventoryScreenTab::Gear));
}
void UIHomeScreen::OnSkinsButtonPressed() { Toggle(uiInstance_->Screens().SkinksScreen()); }
void UIHomeScreen::OnStoreButtonPressed() {
  Toggle(uiInstance_->Screens().StoreScreen(), UIStoreScreenData(UIStoreScreenData::SECTION_SPECIAL));
}
void UIHomeScreen::OnDailyButtonPressed() { Toggle(uiInstance_->Screens().DailyScreen()); }
void UIHomeScreen::OnModesButtonClick() { Toggle(uiInstance_->Screens().ModesScreen()); }
void UIHomeScreen::OnMapButtonClick() { Toggle(uiInstance_->Screens().CampaignDetailsScreen()); }

void UIHomeScreen::OnBaseButtonClick() {
  if (!IsInteractable() || IsWaitingForChest()) return;
  Manager()->OpenScreen(uiInstance_->Screens().BaseDetailsPopupScreen(), UIHomeBaseScreenData(false), true);
}

void UIHomeScreen::OpenSettings() {
  if (!IsInteractable() || IsWaitingForChest()) return;
  Manager()->OpenScreen(uiInstance_->Screens().SettingsScreen(), {}, true);
}

void UIHomeScreen::PerformBack() {
  if (IsWaitingForChest()) return;
  const auto answer = [](bool quits) {
    if (quits) engine::App::get().quit();
  };
  Manager()->OpenScreen(uiInstance_->Screens().ConfirmPopupScreen(),
                        UIConfirmScreenData(ConfirmType::CT_APP_QUIT, answer, false, 0), true);
}

// --- into the next level ---

void UIHomeScreen::OnShortPlayButtonClick() {
  if (IsInteractable() && !IsWaitingForChest()) StartMission();
}

World* UIHomeScreen::GetReachedWorld() {
  const std::vector<World*>& worlds = LevelController::Instance()->Worlds();
  const auto reached = std::find_if(worlds.begin(), worlds.end(), [](World* world) { return !world->IsComplete(); });
  return reached == worlds.end() ? worlds.back() : *reached;
}

Level* UIHomeScreen::GetReachedLevelInWorld(const World& world) {
  Level* reached = world.Levels().at(0);
  for (Level* level : world.Levels()) {
    if (level->IsLocked()) break;
    reached = level;
  }
  return reached;
}

void UIHomeScreen::StartMission() {
  World* world = GetReachedWorld();
  Level* level = GetReachedLevelInWorld(*world);
  UIScreenManagerPlayerStatus& status = *playerStatusInstance_->Manager();
  UIPlayerStatusScreen* statusBar = status.Screens().PlayerStatusScreen();
  if (status.IsScreenOpen(statusBar)) status.CloseScreen(statusBar, true);
  if (Manager()->IsScreenOpen(this)) CloseSelf();
  LevelController::Instance()->UpdateCurrentLevel(world, level);
  sceneTransitionController_->OnLevelSelected(*level);
}

}  // namespace KTV
