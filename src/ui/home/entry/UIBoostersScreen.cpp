#include "ui/home/entry/UIBoostersScreen.h"

#include "GCore/core/GCore.h"
#include "GCore/core/ICard.h"
#include "GCore/core/Inventory.h"
#include "GCore/core/LevelBinder.h"
#include "GCore/core/MissionState.h"
#include "base/Log.h"
#include "engine/ui/CanvasGroup.h"
#include "engine/ui/Label.h"
#include "game/framework/BoosterController.h"
#include "game/framework/LevelController.h"
#include "game/framework/TimeController.h"
#include "game/framework/scenes/SceneTransitionController.h"
#include "game/levels/CoreEnums.h"
#include "game/levels/Level.h"
#include "game/levels/World.h"
#include "game/levels/modes/EndlessLevelController.h"
#include "game/levels/tutorial/TutorialController.h"
#include "game/levels/tutorial/TutorialTypes.h"
#include "ui/chests_cards/cards/BoosterAccessTile.h"
#include "ui/chests_cards/cards/BoostersComponent.h"
#include "ui/framework/TweenButton.h"
#include "ui/framework/UIErrorMessagePopupScreen.h"
#include "ui/framework/UIInstancePlayerStatus.h"
#include "ui/framework/widgets/LoadingPanel.h"
#include "ui/home/LevelName.h"
#include "ui/home/UIHomeScreen.h"
#include "ui/home/UIPlayerStatusScreen.h"
#include "ui/home/arcade/UIArcadeMapScreen.h"
#include "ui/home/entry/EquipmentPanel.h"
#include "ui/home/entry/UIBoosterCardDetailsPopupScreen.h"
#include "ui/home/entry/VehiclesComponent.h"
#include "ui/home/friends/MissionFriends.h"
#include "ui/home/map/UIWorldMapScreen.h"
#include "ui/level/scores/UIGameplayScores.h"

namespace KTV {

constexpr float PLAY_BACK_DELAY = 0.3f, PLAY_BACK_DURATION = 0.3f;

void describe(engine::Type<RejimToText>& type) {
  type.field("type", &RejimToText::type);
  type.field("title", &RejimToText::title);
  type.field("desc", &RejimToText::desc);
}

void describe(engine::Type<UIBoostersScreen>& type) {
  using T = UIBoostersScreen;
  type.base<UIBaseMainScreen>();
  type.field("homeButton", &T::homeButton_).required();
  type.field("backButton", &T::backButton_).required();
  type.field("boostersComponent", &T::boostersComponent_).fromChildren().required();
  type.field("vehiclesComponent", &T::vehiclesComponent_).fromChildren().required();
  type.field("titleText", &T::titleText_).required();
  type.field("descText", &T::descText_).required();
  type.field("rejimToTexts", &T::rejimToTexts_);
  type.field("arenaTitle", &T::arenaTitle_);
  type.field("arenaDesc", &T::arenaDesc_);
  type.field("equipmentPanel", &T::equipmentPanel_).fromChildren().required();
  type.field("playButtonCanvasGroup", &T::playButtonCanvasGroup_).required();
  type.field("playButtonLoadingPanel", &T::playButtonLoadingPanel_).fromChildren().required();
  type.field("chooseOnlineTutorialController", &T::chooseOnlineTutorialController_);
  type.field("failOnlineTutorialController", &T::failOnlineTutorialController_);
  type.method("OnPlayButtonPressed", &T::OnPlayButtonPressed);
  type.method("PerformBack", &T::PerformBack);
}
static engine::Registered<UIBoostersScreen> registered;

// Enough of them to try, and all of them at home.
static void TopUpBoosters() {
  using B = BoosterController;
  for (const char* id : {B::SPEED, B::VEST, B::DRONE, B::TURRET}) {
    kvlib::ICard* card = kvlib::GCore::get().getInventory().getCardById(id);
    card->boosterTutorialAddActivations();
    if (card->boosterIsActive()) card->boosterDeactivate();
  }
}

// --- coming and going ---

void UIBoostersScreen::OnEnter(const std::any& data) {
  UIBaseMainScreen::OnEnter(data);
  screenData_ = NeededData<UIBoosterScreenData>(data);
  // Of this level, though another device may choose another mode meanwhile.
  mode_ = screenData_.arcadeDeepLinkType == ARCADE_DL_TYPE::ADL_NONE ? Mode::Campaign : CurrentMode();
  ShowTask();
  ReloadData();
  const bool leadsHome = !screenData_.selectedWorld && screenData_.arcadeDeepLinkType == ARCADE_DL_TYPE::ADL_NONE;
  homeButton_->object().setActive(leadsHome);
  backButton_->object().setActive(!leadsHome);

  if (chooseOnlineTutorialController_ && chooseOnlineTutorialController_->IsTutorialRunning()) {
    TopUpBoosters();
    ReloadData();
  }

  for (BoosterAccessTile* tile : {boostersComponent_->BoosterSpeedTile(), boostersComponent_->BoosterVestTile(),
                                  boostersComponent_->BoosterDroneTile(), boostersComponent_->BoosterTurretTile()}) {
    const std::vector<std::string>& disabled = screenData_.disabledBoosters;
    tile->object().setActive(std::find(disabled.begin(), disabled.end(), tile->CardInfo->getId()) == disabled.end());
  }
  vehiclesComponent_->object().setActive(screenData_.vehiclesEnabled);
  ListenToTiles(true);
}

// Of the campaign, on the map or to play once more; none: the newest.
const Level* UIBoostersScreen::ChosenLevel() const {
  if (mode_ != Mode::Campaign || screenData_.arcadeDeepLinkType != ARCADE_DL_TYPE::ADL_NONE) return nullptr;
  if (!screenData_.selectedWorld) return LevelController::Instance()->CurrentLevel();
  return screenData_.selectedLevel < 0 ? nullptr : screenData_.selectedWorld->Levels().at(screenData_.selectedLevel);
}

// What the level is called.
void UIBoostersScreen::ShowTask() {
  itemDesc_ = nullptr;
  if (IsArena()) {
    titleText_->setText(arenaTitle_);
    descText_->setText(arenaDesc_.format(screenData_.selectedLevel + 1));
    return;
  }
  for (const RejimToText& text : rejimToTexts_) {
    if (text.type != mode_) continue;
    titleText_->setText(text.title);
    itemDesc_ = &text.desc;
  }
  if (mode_ != Mode::Campaign) {
    lastMissionState_ = CurrentMissionState();
    descText_->setText(std::string());  // nothing of another mode, should the mission not be known yet
    missionStateTextUpdate_ = start(MissionStateUpdate());
    return;
  }
  kvlib::LevelBinder* newest = kvlib::GCore::get().getNewestLevelForType(kvlib::LevelType::Normal);
  int place = newest ? newest->getTotalIndex() : 0;
  if (const Level* chosen = ChosenLevel()) place = chosen->LevelTotalIndex();
  if (itemDesc_) descText_->setText(LevelName(*itemDesc_, place + 1));
}

void UIBoostersScreen::ReloadData() {
  boostersComponent_->InitializeBoostersInfo();
  vehiclesComponent_->InitializeVehiclesInfo();
  equipmentPanel_->SetLevel(NextLevelType(), ChosenLevel());
  equipmentPanel_->Initalize();
}

kvlib::LevelType UIBoostersScreen::NextLevelType() const {
  if (IsArena()) return kvlib::LevelType::Arena;
  if (mode_ == Mode::EnemyTerritories) return kvlib::LevelType::Endless;
  return mode_ == Mode::DefendYourHome ? kvlib::LevelType::Defense : kvlib::LevelType::Normal;
}

void UIBoostersScreen::OnExit() {
  UIBaseMainScreen::OnExit();
  ++visit_;
  stop(missionStateTextUpdate_);
  ListenToTiles(false);
}

void UIBoostersScreen::OnExitAnimationCompleted() {
  UIBaseMainScreen::OnExitAnimationCompleted();
  playButtonLoadingPanel_->StopLoading();
  playButtonCanvasGroup_->setInteractable(true);
  playButtonCanvasGroup_->setAlpha(1);
}

void UIBoostersScreen::PerformBack() {
  if (!IsInteractable()) return;
  if (screenData_.arcadeDeepLinkType == ARCADE_DL_TYPE::ADL_HOME) {
    return sceneTransitionController_->OnToggleHomeScreen(*this);
  }
  if (screenData_.arcadeDeepLinkType != ARCADE_DL_TYPE::ADL_NONE) {
    return Manager()->ToggleScreen(this, uiInstance_->Screens().Get<UIArcadeMapScreen>(),
                                   UIArcadeMapScreenData(screenData_.arcadeDeepLinkType), true);
  }
  if (screenData_.selectedWorld) {
    return Manager()->ToggleScreen(this, uiInstance_->Screens().Get<UIWorldMapScreen>(),
                                   MapScreenData{screenData_.selectedWorld, screenData_.selectedLevel, false}, true);
  }
  CloseSelf();
  sceneTransitionController_->OnOpenHubFromGameOverLost();
}

// --- the time that a mission still runs ---

std::shared_ptr<kvlib::MissionState> UIBoostersScreen::CurrentMissionState() const {
  if (screenData_.missionState) return screenData_.missionState;
  const UIHomeScreen& home = *uiInstance_->Screens().Get<UIHomeScreen>();
  return mode_ == Mode::DefendYourHome ? home.DefenceMissionState() : home.EndlessMissionState();
}

std::string UIBoostersScreen::MissionText() const {
  const int left = static_cast<int>(lastMissionState_->getTimeLeft());
  return itemDesc_->format(lastMissionState_->cycle) + " " +
         engine::format("{0:00}:{1:00}:{2:00}", left / 3600, left / 60 % 60, left % 60);
}

engine::Routine UIBoostersScreen::MissionStateUpdate() {
  while (lastMissionState_ && itemDesc_) {
    descText_->setText(MissionText());
    if (lastMissionState_->getTimeLeft() <= 0) break;
    co_await engine::seconds(1);
    lastMissionState_ = CurrentMissionState();
  }
}

// --- what comes along ---

void UIBoostersScreen::ListenToTiles(bool listens) {
  const auto set = [&](BoosterAccessTile* tile, void (UIBoostersScreen::*pressed)(BoosterAccessTile&)) {
    base::Event<>& clicked = tile->TweenButton()->clicked();
    clicked.clear();
    if (listens) clicked.add([this, tile, pressed] { (this->*pressed)(*tile); });
  };
  set(boostersComponent_->BoosterDroneTile(), &UIBoostersScreen::OnBoosterTilePressed);
  set(boostersComponent_->BoosterTurretTile(), &UIBoostersScreen::OnBoosterTilePressed);
  set(boostersComponent_->BoosterSpeedTile(), &UIBoostersScreen::OnBoosterTilePressed);
  set(boostersComponent_->BoosterVestTile(), &UIBoostersScreen::OnBoosterTilePressed);
  set(vehiclesComponent_->VehicleTankTile(), &UIBoostersScreen::OnVehicleTilePressed);
  set(vehiclesComponent_->VehicleMechTile(), &UIBoostersScreen::OnVehicleTilePressed);
}

// Whether it went in or out; one that is used up is offered instead.
bool UIBoostersScreen::SwitchCard(BoosterAccessTile& tile, const char* errorWhenLocked) {
  kvlib::ICard& card = *tile.CardInfo;
  if (!card.isAvailable()) {
    base::Log::error(errorWhenLocked);
    return false;
  }
  UIBoosterCardDetailsPopupScreen* details = uiInstance_->Screens().Get<UIBoosterCardDetailsPopupScreen>();
  if (!card.boosterIsActive() && !card.boosterCanActivate()) {
    Manager()->OpenScreen(details, &card, true);
    return false;
  }
  if (card.boosterIsActive()) {
    card.boosterDeactivate();
    details->PlayUnequipBoosterSound();
  } else {
    card.boosterActivate();
    details->PlayEquipBoosterSound();
  }
  tile.UpdateBoosterLayoutAnimated();
  return true;
}

void UIBoostersScreen::OnBoosterTilePressed(BoosterAccessTile& tile) {
  if (SwitchCard(tile, "TODO: IS AVAILABLE FROM PROGRESSS")) equipmentPanel_->Initalize();
}

void UIBoostersScreen::OnVehicleTilePressed(BoosterAccessTile& tile) {
  if (!SwitchCard(tile, "TODO: Implement From Progresss")) return;
  BoosterAccessTile& tank = *vehiclesComponent_->VehicleTankTile();
  BoosterAccessTile& other = &tile == &tank ? *vehiclesComponent_->VehicleMechTile() : tank;
  if (other.CardInfo->boosterIsActive()) {
    other.CardInfo->boosterDeactivate();
    other.Initialize(*other.CardInfo, false, 0);
  }
  equipmentPanel_->Initalize();
}

// --- off ---

void UIBoostersScreen::Leave() {
  ScreenManagerBase& status = *playerStatusInstance_->Manager();
  UIPlayerStatusScreen* statusBar = status.Screens().Get<UIPlayerStatusScreen>();
  if (status.IsScreenOpen(statusBar)) status.CloseScreen(statusBar, true);
  CloseSelf();
}

void UIBoostersScreen::OnPlayButtonPressed() {
  if (!IsInteractable()) return;
  switch (NextLevelType()) {
    case kvlib::LevelType::Defense:
      return StartMission(kvlib::MissionType::Weekly);
    case kvlib::LevelType::Endless:
      return StartMission(kvlib::MissionType::Daily);
    default:
      Leave();
      screenData_.onPlayButtonClickCB(nullptr);
  }
}

void UIBoostersScreen::StartMission(kvlib::MissionType missionType) {
  UpdateInteractableState(false, false);
  playButtonCanvasGroup_->setAlpha(0);
  playButtonCanvasGroup_->setInteractable(false);
  playButtonLoadingPanel_->StartLoadingWithColor(LoadingPanel::LoadingColor::LC_WHITE);
  kvlib::GCore::get().getFBManager().startMission(
      missionType,
      [self = base::Ref(this), visit = visit_](std::shared_ptr<kvlib::MissionState> state,
                                               std::shared_ptr<kvlib::QuickPurchase>) {
        if (self && visit == self->visit_) self->OnMissionStarted(std::move(state));
      },
      [self = base::Ref(this), missionType](std::vector<kvlib::FBScore> scores) {
        if (self)
          OnFriendsScores(*self->gameplayScores_, *self->endlessLevelController_, missionType, std::move(scores));
      });
}

void UIBoostersScreen::OnMissionStarted(std::shared_ptr<kvlib::MissionState> missionState) {
  UpdateInteractableState(true, false);
  playButtonLoadingPanel_->StopLoading();
  if (missionState) {
    Leave();
    Complete(TutorialPart::ModesFailStart);
    return screenData_.onPlayButtonClickCB(std::move(missionState));
  }
  UIErrorMessagePopupScreen::Instance()->OpenWithNoAnswerMessage();
  if (!IsDone(TutorialPart::ModesFailStart) && failOnlineTutorialController_) {
    return OnceUncovered([this] { LeadBackToCampaign(); });
  }
  engine::callAfter(PLAY_BACK_DELAY, [this] {
    playButtonCanvasGroup_->setInteractable(true);
    engine::tweenAlpha(*playButtonCanvasGroup_, 1, PLAY_BACK_DURATION).unscaled(TimeController::DevIgnoreUITimeScale);
  }).owner(*this);
}

void UIBoostersScreen::LeadBackToCampaign() {
  if (IsDone(TutorialPart::ModesFailStart)) return;
  failOnlineTutorialController_->Initialize(nullptr, {}, {});
  failOnlineTutorialController_->StartTutorial();
}

}  // namespace KTV
