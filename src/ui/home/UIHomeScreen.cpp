#include "ui/home/UIHomeScreen.h"

#include "GCore/core/GCore.h"
#include "GCore/core/ICard.h"
#include "GCore/core/Inventory.h"
#include "GCore/core/LevelBinder.h"
#include "GCore/core/MissionState.h"
#include "GCore/core/RejimManager.h"
#include "GCore/economy/HomeBase.h"
#include "GCore/economy/SlotsMaster.h"
#include "GCore/economy/StoreManager.h"
#include "GCore/economy/Timeline.h"
#include "GCore/economy/Troopers.h"
#include "engine/core/App.h"
#include "engine/ui/CanvasGroup.h"
#include "game/framework/AudioControllerBase.h"
#include "game/framework/BoosterController.h"
#include "game/framework/EventsController.h"
#include "game/framework/LevelController.h"
#include "game/framework/TimeController.h"
#include "game/framework/scenes/SceneTransitionController.h"
#include "game/levels/Level.h"
#include "game/levels/tutorial/TutorialController.h"
#include "game/levels/tutorial/TutorialTypes.h"
#include "ui/chests_cards/cards/UIInventoryScreen.h"
#include "ui/chests_cards/cards/UISkinksScreen.h"
#include "ui/chests_cards/chests/OpenChestHelper.h"
#include "ui/chests_cards/chests/UIChestObject.h"
#include "ui/chests_cards/chests/UIChestSpawner.h"
#include "ui/chests_cards/chests/row/UIChestAssignSlotEvents.h"
#include "ui/chests_cards/chests/row/UIChestAssignSlotTemp.h"
#include "ui/chests_cards/chests/row/UIChestDataContainer.h"
#include "ui/chests_cards/chests/row/UIChestSlotsContainer.h"
#include "ui/chests_cards/chests/row/UIStarChestAssignSlot.h"
#include "ui/framework/OpenChestScreenBroker.h"
#include "ui/framework/ScreenData.h"
#include "ui/framework/ScreenTweenAnimationInfo.h"
#include "ui/framework/UIConfirmScreen.h"
#include "ui/framework/UIErrorMessagePopupScreen.h"
#include "ui/framework/UIInstancePlayerStatus.h"
#include "ui/framework/widgets/ChosenHero.h"
#include "ui/framework/widgets/UIHomeInventoryContainer.h"
#include "ui/framework/widgets/UIHomeOfferPresentQueue.h"
#include "ui/framework/widgets/UIHomeSelectedItemTile.h"
#include "ui/home/UIBaseDetailsPopupScreen.h"
#include "ui/home/UIHomeRejimContainer.h"
#include "ui/home/UIModesScreen.h"
#include "ui/home/UIOnlineTutorialScreen.h"
#include "ui/home/UIPlayerStatusScreen.h"
#include "ui/home/UISettingsScreen.h"
#include "ui/home/UIStarsManager.h"
#include "ui/home/base/UIBaseContainer.h"
#include "ui/home/entry/UIBoostersScreen.h"
#include "ui/home/entry/UICampaignCompleteScreen.h"
#include "ui/home/entry/UICampaignDetailsScreen.h"
#include "ui/home/leaderboard/UILeaderboardPopupScreen.h"
#include "ui/home/map/UIWorldMapScreen.h"
#include "ui/store/UIInAppManager.h"
#include "ui/store/daily/UIDailyScreen.h"
#include "ui/store/offers/PreregOfferData.h"
#include "ui/store/offers/UIHomeOfferContainer.h"
#include "ui/store/offers/UISpecialOfferScreen.h"
#include "ui/store/offers/UITryTrooperGunData.h"
#include "ui/store/shop/UIStoreScreen.h"

namespace KTV {

constexpr float TILES_DELAY_IN_TUTORIAL = 1.3f;
constexpr float OLD_CHEST_DELAY = 0.3f, NEW_CHEST_DELAY = 0.3f;  // one goes, the other comes

void describe(engine::Type<UIHomeScreen>& type) {
  using T = UIHomeScreen;
  type.base<UIBaseMainScreen>();
  type.field("hero", &T::hero_).fromChildren().required();
  type.field("base", &T::base_).fromChildren().required();
  type.field("homeOfferContainerPos", &T::homeOfferContainerPos_).fromOwnObject();
  type.field("chestPlaceholder", &T::chestPlaceholder_).required();
  type.field("chestTopPlaceholder", &T::chestTopPlaceholder_).required();
  type.field("chestEventsPlaceholder", &T::chestEventsPlaceholder_).required();
  type.field("slotsContainer", &T::slotsContainer_).fromChildren().required();
  type.field("starSlot", &T::starSlot_).fromChildren().required();
  type.field("homeInventoryContainer", &T::homeInventoryContainer_).fromChildren().required();
  type.field("homeOfferContainer", &T::homeOfferContainer_).fromChildren().required();
  type.field("homeOfferPresentQueue", &T::homeOfferPresentQueue_).fromOwnObject().required();
  type.field("trooperTile", &T::trooperTile_);
  type.field("weaponTile", &T::weaponTile_);
  type.field("gearTile", &T::gearTile_);
  type.field("campaignRejimContainer", &T::campaignRejimContainer_).required();
  type.field("endlessRejimContainer", &T::endlessRejimContainer_).required();
  type.field("defenceRejimContainer", &T::defenceRejimContainer_).required();
  type.field("skinsButton", &T::skinsButton_).required();
  type.field("weaponsButton", &T::weaponsButton_).required();
  type.field("gearButton", &T::gearButton_).required();
  type.field("baseButton", &T::baseButton_).required();
  type.field("playButtonCanvasGroup", &T::playButtonCanvasGroup_).required();
  type.field("leaderboardButton", &T::leaderboardButton_).required();
  type.field("lessons", &T::lessons_);
  type.field("screenTransSound", &T::screenTransSound_);
  type.method("OnWeaponsButtonPressed", &T::OnWeaponsButtonPressed);
  type.method("OnGearButtonPressed", &T::OnGearButtonPressed);
  type.method("OnSkinsButtonPressed", &T::OnSkinsButtonPressed);
  type.method("OnStoreButtonPressed", &T::OnStoreButtonPressed);
  type.method("OnDailyButtonPressed", &T::OnDailyButtonPressed);
  type.method("OnPlayButtonPressed", &T::OnPlayButtonPressed);
  type.method("OnShortPlayButtonClick", &T::OnShortPlayButtonClick);
  type.method("OnBaseButtonClick", &T::OnBaseButtonClick);
  type.method("OnModesButtonClick", &T::OnModesButtonClick);
  type.method("OnMapButtonClick", &T::OnMapButtonClick);
  type.method("OnLeaderboardButtonClick", &T::OnLeaderboardButtonClick);
  type.method("OpenSettings", &T::OpenSettings);
}
static engine::Registered<UIHomeScreen> registered;

// --- coming and going ---

void UIHomeScreen::Initialize(UIInstanceBase* uiInstance) {
  UIBaseMainScreen::Initialize(uiInstance);
  uiChestSpawner_->Initialize();
  ShowMode(false);
  ReloadTiles(false);
  kvlib::ICard* rifle = kvlib::GCore::get().getInventory().getCardById(kvlib::Inventory::WEAPON_M16);
  if (rifle && rifle->isEquipped()) Complete(TutorialPart::EquipM16);
}

void UIHomeScreen::onCreate() {
  UIBaseMainScreen::onCreate();
  EventsController::OnAsyncSceneLoadStarted.add(base::method<&UIHomeScreen::OnSceneLoadStarted>(this));
}

void UIHomeScreen::onDestroy() {
  UIBaseMainScreen::onDestroy();
  uiChestSpawner_->OnUIDestroy();
  EventsController::OnAsyncSceneLoadStarted.remove(base::method<&UIHomeScreen::OnSceneLoadStarted>(this));
  IsFirstDefenceCycle = AfterOnlineModes = false;
}

void UIHomeScreen::OnEnter(const std::any& data) {
  UIBaseMainScreen::OnEnter(data);
  chestDespawnAnimationComplete_ = false;
  waitingForChestEndAnimation_ = false;  // he may have left while a chest was still on its way
  homeOfferContainer_->Initalize();
  ShowMode(true);
  if (UIHomeRejimContainer* panel = ModePanel()) panel->Initalize();
  engine::callAfter(runningTutorialsInfo_->RunningTutorialsCount() > 0 ? TILES_DELAY_IN_TUTORIAL : 0, [this] {
    ReloadTiles(true);
  }).owner(*this);

  OpenChestScreenBroker* const* broker = std::any_cast<OpenChestScreenBroker*>(&data);
  storedBroker_ = broker ? *broker : nullptr;
  UIChestObject* chest = nullptr;
  if (storedBroker_) {
    storedBroker_->RemoveEventOnAnimationComplete();
    chest = storedBroker_->Obj();
  }
  const bool isEventsChest = storedBroker_ && storedBroker_->IsEventsChest();
  waitingForChestEndAnimation_ = false;  // for one that was on its way when the screen closed
  slotsContainer_->PopulateWithSlotData(isEventsChest ? nullptr : chest, isEventsChest ? chest : nullptr);
  slotsContainer_->OnScreenEnter();
  starSlot_->PopulateWithSlot(kvlib::ChestSlot::Star, slotsContainer_, {}, {}, {}, {});
  waitingForChestEndAnimation_ = chest != nullptr;
  homeInventoryContainer_->ReloadData();
  news_ = start(ShowNews());
  UpdateChestAlphaWithDuration(0, 0);
  UpdateChestAlphaWithDuration(1, ScreenTweenAnimationInfo()->ShowDurationPerItem());
  if (storedBroker_ && storedBroker_->HadChestAtTempSlot()) {
    slotsContainer_->TempSlot()->SpawnChestWithTierAndRarity(storedBroker_->OldTempSlotRarity(),
                                                             storedBroker_->OldTempSlotTier());
  } else {
    chestDespawnAnimationComplete_ = true;
  }
  if (!waitingForChestEndAnimation_) OnEnterAnimationCompleteSteps();
  screenOnEnterCalled_ = true;
}

void UIHomeScreen::OnEnterAnimationCompleted() {
  UIBaseMainScreen::OnEnterAnimationCompleted();
  ShowBalances();
  const bool isDue = waitingForChestEndAnimation_ && !IsTutorialRunning() && (DueTutorial() || DueTutorialAfterOffer());
  if (isDue) UpdateInteractableState(false, false);  // until the chest has landed and it starts
}

// A screen that was to count up what the player got may have been closed before it could.
void UIHomeScreen::ShowBalances() {
  if (uiInstance_->UIInAppManager()->HasPendingProductsToShow()) return;  // these are counted up soon
  UIPlayerStatusScreen& bar = *playerStatusInstance_->Screens().Get<UIPlayerStatusScreen>();
  bar.UpdateGoldAmount(-1);
  bar.UpdateCrystalsAmount(-1);
  bar.UpdateTokensAmount(-1);
}

// What the store and the day give for nothing comes with time, also while he stands here.
engine::Routine UIHomeScreen::ShowNews() {
  for (;;) {
    co_await engine::realSeconds(1);
    homeInventoryContainer_->UpdateRedNotifications();
  }
}

void UIHomeScreen::OnExit() {
  UIBaseMainScreen::OnExit();
  screenOnEnterCalled_ = false;
  stop(landing_);
  stop(news_);
  playerStatusInstance_->Screens().Get<UIPlayerStatusScreen>()->OnHomeScreenExit();
  storedBroker_ = nullptr;
  slotsContainer_->OnScreenExit();
  starSlot_->OnScreenExit();
  uiInstance_->UpdateChestsAlpha(0, ScreenTweenAnimationInfo()->HideDurationPerItem());
  CancelActiveOffer();
  homeOfferContainer_->OnScreenExit();
  for (UIHomeRejimContainer* panel : {campaignRejimContainer_, endlessRejimContainer_, defenceRejimContainer_}) {
    panel->OnScreenExit();
  }
}

void UIHomeScreen::OnExitAnimationCompleted() {
  UIBaseMainScreen::OnExitAnimationCompleted();
  if (IsOpen()) return;  // opened again before it had quite gone
  playerStatusInstance_->Screens().Get<UIPlayerStatusScreen>()->OnHomeScreenExit();
  slotsContainer_->TempSlot()->ChestContainer()->DespawnChestIfNeeded();
  uiInstance_->UpdateChestsAlpha(1, 0);
  playButtonCanvasGroup_->setInteractable(true);
  playButtonCanvasGroup_->setAlpha(1);
}

void UIHomeScreen::OnFocusGained() {
  UIBaseMainScreen::OnFocusGained();
  base_->InitalizeWithLevel(kvlib::GCore::get().getHomeBase().getLevel(), false, {});
  playerStatusInstance_->Screens().Get<UIPlayerStatusScreen>()->OnHomeScreenOpen();
}

void UIHomeScreen::OnFocusLost() {
  UIBaseMainScreen::OnFocusLost();
  playerStatusInstance_->Screens().Get<UIPlayerStatusScreen>()->OnHomeScreenExit();
  CancelActiveOffer();
}

void UIHomeScreen::UpdateInteractableState(bool isInteractable, bool updateSelection) {
  UIBaseMainScreen::UpdateInteractableState(isInteractable && chestDespawnAnimationComplete_, updateSelection);
}

void UIHomeScreen::onPause(bool paused) {
  if (!paused && IsOpen()) homeOfferContainer_->Initalize();
  homeInventoryContainer_->UpdateRedNotifications();
}

UIHomeRejimContainer* UIHomeScreen::ModePanel() const {
  switch (CurrentMode()) {
    case Mode::Campaign:
      return campaignRejimContainer_;
    case Mode::EnemyTerritories:
      return endlessRejimContainer_;
    case Mode::DefendYourHome:
      return defenceRejimContainer_;
    default:
      return nullptr;
  }
}

// Only who defends the base can go there, and only missions have a list of the best.
void UIHomeScreen::ShowMode(bool animated) {
  UIHomeRejimContainer* shown = ModePanel();
  if (!shown) return;
  const bool hasBase = shown == defenceRejimContainer_;
  const int buttons = hasBase ? 4 : 3;
  const bool isInstant = !hasBase || !animated;
  for (UIInventoryButtonTile* button : {skinsButton_, weaponsButton_, gearButton_}) {
    button->TransitionToItemState(buttons, isInstant).unscaled(TimeController::DevIgnoreUITimeScale);
  }
  baseButton_->TransitionBaseItemToState(buttons, isInstant).unscaled(TimeController::DevIgnoreUITimeScale);
  leaderboardButton_->setActive(shown != campaignRejimContainer_);
  for (UIHomeRejimContainer* panel : {campaignRejimContainer_, endlessRejimContainer_, defenceRejimContainer_}) {
    panel->object().setActive(panel == shown);
  }
}

void UIHomeScreen::ReloadTiles(bool animated) {
  hero_->Dress();
  if (trooperTile_) trooperTile_->InitalizeWithTrooper(animated);
  if (weaponTile_) weaponTile_->InitalizeWithWeapon(animated);
  if (gearTile_) gearTile_->InitalizeWithGear(animated);
}

std::shared_ptr<kvlib::MissionState> UIHomeScreen::EndlessMissionState() const {
  return endlessRejimContainer_->CurrentMissionState();
}
std::shared_ptr<kvlib::MissionState> UIHomeScreen::DefenceMissionState() const {
  return defenceRejimContainer_->CurrentMissionState();
}

// --- chests ---

void UIHomeScreen::OnCustomBrokerAnimationComplete() {
  homeInventoryContainer_->ReloadData();
  if (!IsTutorialRunning() && uiInstance_->UIInAppManager()->HasPendingProductsToShow()) {
    uiInstance_->UIInAppManager()->OnHomeScreenReached();
  }
  stop(landing_);
  landing_ = start(LandChest());
}

engine::Routine UIHomeScreen::LandChest() {
  while (!screenOnEnterCalled_ || !Manager()->IsScreenOnTop(this)) co_await engine::nextFrame();  // purchases first
  if (chestDespawnAnimationComplete_) {                                                           // its place was free
    UpdateInteractableState(true, false);
    ReparentChests();
    storedBroker_ = nullptr;
    waitingForChestEndAnimation_ = false;
    OnEnterAnimationCompleteSteps();
    co_return;
  }
  UpdateInteractableState(false, false);
  co_await engine::seconds(OLD_CHEST_DELAY);
  auto isGone = std::make_shared<bool>(false);
  slotsContainer_->TempSlot()->OnDestryOldTempChest([isGone] { *isGone = true; });
  while (!*isGone) co_await engine::nextFrame();
  co_await engine::seconds(NEW_CHEST_DELAY);
  UIChestObject* chest = storedBroker_ ? storedBroker_->Obj() : nullptr;
  if (chest) {
    chest->PlayChestDropAnimation([self = base::Ref(this)] {
      if (self) self->PlayChestDropComplete();
    });
  } else {
    PlayChestDropComplete();
  }
}

void UIHomeScreen::PlayChestDropComplete() {
  if (!IsOpen()) return;  // he was called away meanwhile
  chestDespawnAnimationComplete_ = true;
  slotsContainer_->TempSlot()->ChestContainer()->ReparentChestPlaceholderIfNeeded();
  UpdateInteractableState(true, false);
  storedBroker_ = nullptr;
  waitingForChestEndAnimation_ = false;
  slotsContainer_->ReloadData();
  OnEnterAnimationCompleteSteps();
}

void UIHomeScreen::ReparentChests() {
  slotsContainer_->TempSlot()->ChestContainer()->ReparentChestPlaceholderIfNeeded();
  slotsContainer_->EventsSlot()->ChestContainer()->ReparentChestPlaceholderIfNeeded();
}

void UIHomeScreen::ReloadSlotsData() { slotsContainer_->ReloadData(); }

void UIHomeScreen::ReloadAll() {
  if (!IsOpen()) return;
  for (UIHomeRejimContainer* panel : {campaignRejimContainer_, endlessRejimContainer_, defenceRejimContainer_}) {
    panel->OnScreenExit();  // he may have chosen another mode there
  }
  ShowMode(false);
  if (UIHomeRejimContainer* panel = ModePanel()) panel->Initalize();
  ReloadTiles(false);
  ReloadSlotsData();
  starSlot_->ReloadData();
  homeInventoryContainer_->ReloadData();
  homeOfferContainer_->Initalize();
  base_->InitalizeWithLevel(kvlib::GCore::get().getHomeBase().getLevel(), false, {});
}

void UIHomeScreen::UpdateChestAlphaWithDuration(float alpha, float duration, bool) {
  if (IsTeaching(TutorialPart::OpenChest)) return;
  slotsContainer_->UpdateChestsAlpha(alpha, duration);
  starSlot_->UpdateChestAlphaWithDuration(alpha, duration);
  if (!chestDespawnAnimationComplete_) {
    slotsContainer_->TempSlot()->UpdateDespawnChestAlphaWithDuration(alpha, duration);
  }
}

// --- buttons ---

bool UIHomeScreen::IsWaitingForChest() const {
  UIErrorMessagePopupScreen& message = *UIErrorMessagePopupScreen::Instance();
  if (openChestHelper_->IsOpeningChest()) return message.OpenWithChestOpenMessage(), true;
  if (openChestHelper_->IsStartingChest()) return message.OpenWithChestTimerMessage(), true;
  return false;
}

void UIHomeScreen::Toggle(ScreenBase* screen, std::any data) {
  if (!MayLeave()) return;
  audioController_->PlayUISound(screenTransSound_);
  Manager()->ToggleScreen(this, screen, std::move(data), true);
}

void UIHomeScreen::OnWeaponsButtonPressed() {
  Toggle(uiInstance_->Screens().Get<UIInventoryScreen>(), UIInventoryScreenData(UIInventoryScreenTab::Weapons));
}
void UIHomeScreen::OnGearButtonPressed() {
  Toggle(uiInstance_->Screens().Get<UIInventoryScreen>(), UIInventoryScreenData(UIInventoryScreenTab::Gear));
}
void UIHomeScreen::OnSkinsButtonPressed() { Toggle(uiInstance_->Screens().Get<UISkinksScreen>()); }
void UIHomeScreen::OnStoreButtonPressed() {
  Toggle(uiInstance_->Screens().Get<UIStoreScreen>(), UIStoreScreenData(UIStoreScreenData::SECTION_SPECIAL));
}
void UIHomeScreen::OnDailyButtonPressed() { Toggle(uiInstance_->Screens().Get<UIDailyScreen>()); }
void UIHomeScreen::OnMapButtonClick() { Toggle(uiInstance_->Screens().Get<UICampaignDetailsScreen>()); }

void UIHomeScreen::OnModesButtonClick() {
  if (MayLeave()) Manager()->ToggleScreen(this, uiInstance_->Screens().Get<UIModesScreen>(), {}, true);
}

void UIHomeScreen::OnLeaderboardButtonClick() {
  if (!MayLeave() || CurrentMode() == Mode::Campaign || !ModePanel() || !ModePanel()->CurrentMissionState()) return;
  Manager()->ToggleScreen(this, uiInstance_->Screens().Get<UILeaderboardPopupScreen>(),
                          ModePanel()->CurrentMissionState(), true);
}

void UIHomeScreen::OnBaseButtonClick() {
  if (!MayLeave()) return;
  Manager()->OpenScreen(uiInstance_->Screens().Get<UIBaseDetailsPopupScreen>(), UIHomeBaseScreenData(false), true);
}

void UIHomeScreen::OpenSettings() {
  if (openChestHelper_->IsOpeningChest()) return UIErrorMessagePopupScreen::Instance()->OpenWithChestOpenMessage();
  if (IsInteractable()) Manager()->OpenScreen(uiInstance_->Screens().Get<UISettingsScreen>(), {}, true);
}

void UIHomeScreen::PerformBack() {
  if (openChestHelper_->IsOpeningChest()) return UIErrorMessagePopupScreen::Instance()->OpenWithChestOpenMessage();
  const auto answer = [](bool quits) {
    if (quits) engine::App::get().quit();
  };
  Manager()->OpenScreen(uiInstance_->Screens().Get<UIConfirmScreen>(),
                        UIConfirmScreenData(ConfirmType::CT_APP_QUIT, answer, false, 0), true);
}

// --- into the next level ---

void UIHomeScreen::OnPlayButtonPressed() {
  if (CurrentMode() != Mode::Campaign) return OnShortPlayButtonClick();
  World* world = GetReachedWorld();
  Toggle(uiInstance_->Screens().Get<UIWorldMapScreen>(),
         MapScreenData{world, GetReachedLevelInWorld(*world)->LevelIndex(), true});
}

void UIHomeScreen::OnShortPlayButtonClick() {
  if (!MayLeave() || !ModePanel()) return;
  if (CurrentMode() == Mode::Campaign || ModePanel()->CurrentMissionState()) StartMission();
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

void UIHomeScreen::EnterLevel(World* world, Level* level, std::shared_ptr<kvlib::MissionState> missionState) {
  LevelController::Instance()->UpdateCurrentLevel(world, level);
  starsManager_->SetPreplayStars(level->Stars());
  sceneTransitionController_->OnLevelSelected(*level, std::move(missionState));
}

void UIHomeScreen::StartMission() {
  LevelController& levels = *LevelController::Instance();
  World* world = nullptr;
  Level* level = nullptr;
  std::vector<std::string> disabledBoosters;
  bool hasVehicles = false;
  switch (CurrentMode()) {
    case Mode::DefendYourHome:
      world = levels.DefenseWorld();
      level = world->Levels().at(0);
      hasVehicles = true;
      break;
    case Mode::EnemyTerritories:
      world = levels.EndlessWorld();
      level = world->Levels().at(0);
      disabledBoosters = {BoosterController::DRONE, BoosterController::TURRET};
      break;
    default:
      world = GetReachedWorld();
      level = GetReachedLevelInWorld(*world);
      if (level->isBoosterlessLevel() || !kvlib::GCore::get().getInventory().boostersAvailable()) {
        ScreenManagerBase& status = *playerStatusInstance_->Manager();
        UIPlayerStatusScreen* statusBar = status.Screens().Get<UIPlayerStatusScreen>();
        if (status.IsScreenOpen(statusBar)) status.CloseScreen(statusBar, true);
        if (Manager()->IsScreenOpen(this)) CloseSelf();
        return EnterLevel(world, level, nullptr);
      }
  }
  UIBoosterScreenData data(this, ARCADE_DL_TYPE::ADL_HOME,
                           [this, world, level](std::shared_ptr<kvlib::MissionState> missionState) {
                             EnterLevel(world, level, std::move(missionState));
                           });
  data.SetDisabledBoosters(std::move(disabledBoosters));
  data.SetVehiclesEnabled(hasVehicles);
  UIBoostersScreen* boosters = uiInstance_->Screens().Get<UIBoostersScreen>();
  if (Manager()->IsScreenOpen(this)) {
    Manager()->ToggleScreen(this, boosters, std::move(data), true);
  } else {
    Manager()->OpenScreen(boosters, std::move(data), true);
  }
}

}  // namespace KTV
