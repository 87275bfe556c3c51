#include "ui/home/UIModesScreen.h"

#include "GCore/core/GCore.h"
#include "GCore/core/ICard.h"
#include "GCore/core/Inventory.h"
#include "engine/core/Texts.h"
#include "game/framework/BoosterController.h"
#include "game/framework/EventsController.h"
#include "game/framework/scenes/SceneTransitionController.h"
#include "game/levels/tutorial/TutorialController.h"
#include "game/levels/tutorial/TutorialTypes.h"
#include "ui/framework/UIErrorMessagePopupScreen.h"
#include "ui/framework/widgets/UIAssetLoaderBase.h"
#include "ui/home/arcade/UIArcadeMapScreen.h"
#include "ui/home/modes/UIModePanels.h"

namespace KTV {

void describe(engine::Type<UIModesScreen>& type) {
  using T = UIModesScreen;
  type.base<UIBaseMainScreen>();
  type.field("campaignModePanel", &T::campaignModePanel_).fromChildren().required();
  type.field("arcadeModePanel", &T::arcadeModePanel_).fromChildren().required();
  type.field("endlessModePanel", &T::endlessModePanel_).required();
  type.field("defenceModePanel", &T::defenceModePanel_).required();
  type.field("modesAssetLoader", &T::modesAssetLoader_).fromOwnObject().required();
  type.field("chooseOnlineTutorialController", &T::chooseOnlineTutorialController_);
  type.field("chooseSimpleCampaignTutorialController", &T::chooseSimpleCampaignTutorialController_);
  type.field("campaignCheck", &T::campaignCheck_).required();
  type.field("endlessCheck", &T::endlessCheck_).required();
  type.field("defenceCheck", &T::defenceCheck_).required();
  type.method("OnPickCampaign", &T::OnPickCampaign);
  type.method("OnPickEndless", &T::OnPickEndless);
  type.method("OnPickDefence", &T::OnPickDefence);
  type.method("OnPickArcade", &T::OnPickArcade);
}
static engine::Registered<UIModesScreen> registered;

void UIModesScreen::OnEnter(const std::any& data) {
  UIBaseMainScreen::OnEnter(data);
  Complete(TutorialPart::OpenModes);
  const Mode mode = CurrentMode();
  campaignCheck_->setActive(mode == Mode::Campaign);
  endlessCheck_->setActive(mode == Mode::EnemyTerritories);
  defenceCheck_->setActive(mode == Mode::DefendYourHome);
  campaignModePanel_->Initalize([this](bool) { OnCampaignLoaded(); });
  defenceModePanel_->Initalize([this](bool canBePlayed) { OnDefenceLoaded(canBePlayed); });
  endlessModePanel_->Initalize([this](bool canBePlayed) {
    if (!canBePlayed) HandleErrorCase();
  });
  arcadeModePanel_->Initalize([](bool) {});
  modesAssetLoader_->OnScreenEnter(this);
}

void UIModesScreen::OnExit() {
  UIBaseMainScreen::OnExit();
  endlessModePanel_->OnScreenExit();
  defenceModePanel_->OnScreenExit();
}

void UIModesScreen::OnExitAnimationCompleted() {
  UIBaseMainScreen::OnExitAnimationCompleted();
  modesAssetLoader_->OnScreenExit();
}

void UIModesScreen::PerformBack() {
  if (IsInteractable()) sceneTransitionController_->OnToggleHomeScreen(*this);
}

void UIModesScreen::Pick(Mode mode) {
  if (!IsInteractable()) return;
  kvlib::GCore::get().getRejimManager().setCurrentRejim(mode);
  EventsController::TriggerOnRejimChangeEvent(mode);
  PerformBack();
}

void UIModesScreen::OnPickArcade() {
  if (!IsInteractable()) return;
  Manager()->ToggleScreen(this, uiInstance_->Screens().Get<UIArcadeMapScreen>(), UIArcadeMapScreen::News(), true);
}

// --- the first visit ---

bool UIModesScreen::IsTutorialPending() const { return !IsDone(TutorialPart::ModesChooseCampaign); }

void UIModesScreen::HandleErrorCase() const {
  if (runningTutorialsInfo_->RunningTutorialsCount() > 0 || !IsOpen()) return;
  UIErrorMessagePopupScreen::Instance()->OpenWithNoAnswerMessage();
}

void UIModesScreen::OnCampaignLoaded() {
  const bool isBack = IsDone(TutorialPart::ModesChooseOnlineMode) && IsDone(TutorialPart::ModesFailStart);
  if (IsTutorialPending() && isBack) Lead(false);
}

void UIModesScreen::OnDefenceLoaded(bool canBePlayed) {
  if (canBePlayed) {
    if (!IsDone(TutorialPart::ModesChooseOnlineMode)) Lead(true);
    return;
  }
  HandleErrorCase();
  if (!IsTutorialPending()) return;
  Complete(TutorialPart::ModesChooseOnlineMode);
  Complete(TutorialPart::ModesFailStart);
  Lead(false);
}

// Input is off only while this waits: a visit without a tutorial never locks the player in.
void UIModesScreen::Lead(bool toOnlineMode) {
  TutorialController* controller =
      toOnlineMode ? chooseOnlineTutorialController_ : chooseSimpleCampaignTutorialController_;
  if (!controller) return;
  OnceUncovered([=, this] {
    if (toOnlineMode) {
      if (!IsDone(TutorialPart::ModesChooseOnlineMode)) StartChooseOnlineModeTutorial();
    } else if (IsTutorialPending() && !controller->IsTutorialRunning()) {  // two panels may have sent him back
      StartBackToCampaignTutorial(*controller);
    }
  });
}

void UIModesScreen::StartChooseOnlineModeTutorial() {
  chooseOnlineTutorialController_->Initialize(nullptr, {}, {});
  chooseOnlineTutorialController_->StartTutorial();
}

void UIModesScreen::StartBackToCampaignTutorial(TutorialController& controller) {
  using B = BoosterController;
  for (const char* id : {B::SPEED, B::VEST, B::DRONE, B::TURRET}) {
    kvlib::GCore::get().getInventory().getCardById(id)->boosterAddActivationsComradesLetsGiveToGive();
  }
  controller.Initialize(nullptr, {}, {});
  controller.StartTutorial();
}

}  // namespace KTV
