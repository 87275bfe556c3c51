#include "ui/home/entry/UILevelInfoPopupScreen.h"

#include "engine/ui/Label.h"
#include "game/framework/LevelController.h"
#include "game/framework/scenes/SceneTransitionController.h"
#include "game/levels/Level.h"
#include "ui/framework/ScreenManagerBase.h"
#include "ui/framework/UIInstancePlayerStatus.h"
#include "ui/framework/widgets/UILevelSelectButton.h"
#include "ui/home/LevelHelperMessages.h"
#include "ui/home/UIPlayerStatusScreen.h"
#include "ui/home/map/UIWorldMapScreen.h"

namespace KTV {

void describe(engine::Type<UILevelInfoPopupScreen>& type) {
  using T = UILevelInfoPopupScreen;
  type.base<UIBaseMainScreen>();
  type.field("worldNameText", &T::worldNameText_).required();
  type.field("levelNumberText", &T::levelNumberText_).required();
  type.field("objectiveText", &T::objectiveText_).required();
  type.field("starsContainer", &T::starsContainer_).fromChildren().required();
  type.method("OnReplayButtonPressed", &T::OnReplayButtonPressed);
}
static engine::Registered<UILevelInfoPopupScreen> registered;

void UILevelInfoPopupScreen::OnEnter(const std::any& data) {
  UIBaseMainScreen::OnEnter(data);
  screenData_ = NeededData<UILevelInfoPopupScreenData>(data);
  const Level& level = *screenData_.Level;
  worldNameText_->setText(screenData_.World->DisplayName());
  levelNumberText_->format("{0}", level.LevelTotalIndex() + 1);
  starsContainer_->PopulateWithStars(level.Stars());
  objectiveText_->setText(levelHelperMessages_->GetRandomStringWithStars(level.Stars()));
}

void UILevelInfoPopupScreen::OnReplayButtonPressed() {
  if (!IsInteractable()) return;
  ScreenManagerBase::OnCloseScreenAnimationEnded.add(base::method<&UILevelInfoPopupScreen::OnStarSelectedLevel>(this));
  CloseSelf();
  UIWorldMapScreen* map = uiInstance_->Screens().Get<UIWorldMapScreen>();
  if (map->IsOpen()) Manager()->CloseScreen(map, true);
  UIPlayerStatusScreen* statusBar = playerStatusInstance_->Screens().Get<UIPlayerStatusScreen>();
  if (statusBar->IsOpen()) playerStatusInstance_->Manager()->CloseScreen(statusBar, true);
}

void UILevelInfoPopupScreen::OnStarSelectedLevel(ScreenBase* screen) {
  if (screen != this) return;
  ScreenManagerBase::OnCloseScreenAnimationEnded.remove(
      base::method<&UILevelInfoPopupScreen::OnStarSelectedLevel>(this));
  LevelController::Instance()->UpdateCurrentLevel(screenData_.World, screenData_.Level);
  sceneTransitionController_->OnLevelSelected(*screenData_.Level, nullptr);
}

}  // namespace KTV
