#include "ui/chests_cards/chests/UIChestsScreen.h"

#include "GCore/core/GCore.h"
#include "engine/ui/UiRect.h"
#include "game/framework/scenes/SceneTransitionController.h"
#include "game/levels/tutorial/TutorialController.h"
#include "game/levels/tutorial/TutorialTypes.h"
#include "ui/chests_cards/chests/UIChestObject.h"
#include "ui/chests_cards/chests/UIChestSpawner.h"
#include "ui/chests_cards/chests/row/UIChestAssignSlotTemp.h"
#include "ui/chests_cards/chests/row/UIChestDataContainer.h"
#include "ui/chests_cards/chests/row/UIChestSlotsContainer.h"
#include "ui/framework/OpenChestScreenBroker.h"
#include "ui/framework/ScreenData.h"

namespace KTV {

void describe(engine::Type<UIChestsScreen>& type) {
  using T = UIChestsScreen;
  type.base<UIBaseMainScreen>();
  type.field("chestPlaceholder", &T::chestPlaceholder_).required();
  type.field("slotsContainer", &T::slotsContainer_).fromChildren().required();
  type.field("openChestTutorialController", &T::openChestTutorialController_);
  type.field("closeChestsScreenTutorialController", &T::closeChestsScreenTutorialController_);
}
static engine::Registered<UIChestsScreen> registered;

void UIChestsScreen::Initialize(UIInstanceBase* uiInstance) {
  UIBaseMainScreen::Initialize(uiInstance);
  uiChestSpawner_->Initialize();
}

void UIChestsScreen::OnEnter(const std::any& data) {
  UIBaseMainScreen::OnEnter(data);
  UIChestObject* chest = nullptr;
  if (const auto* broker = DataAs<OpenChestScreenBroker*>(data); broker && *broker) {
    (*broker)->RemoveEventOnAnimationComplete();
    chest = (*broker)->Obj();
  }
  slotsContainer_->PopulateWithSlotData(chest, nullptr);
  StartTutorialIfDue();
}

void UIChestsScreen::StartTutorialIfDue() {
  TutorialController* due = nullptr;
  if (!IsDone(TutorialPart::OpenChest)) {
    due = openChestTutorialController_;
  } else if (!IsDone(TutorialPart::PlaySecondLevel)) {
    due = closeChestsScreenTutorialController_;
  }
  if (!due) return;
  due->Initialize(nullptr, {}, {});
  due->StartTutorial();
}

void UIChestsScreen::ReloadSlotsData() { slotsContainer_->ReloadData(); }

void UIChestsScreen::PerformBack() { sceneTransitionController_->OnToggleHomeScreen(*this); }

void UIChestsScreen::OnExitAnimationCompleted() {
  UIBaseMainScreen::OnExitAnimationCompleted();
  slotsContainer_->TempSlot()->ChestContainer()->DespawnChestIfNeeded();
}

}  // namespace KTV
