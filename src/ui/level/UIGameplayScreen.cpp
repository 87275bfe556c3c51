#include "ui/level/UIGameplayScreen.h"

#include "GCore/core/GCore.h"
#include "engine/core/Object.h"
#include "engine/ui/TouchPads.h"
#include "engine/ui/UiRect.h"
#include "game/framework/EventsController.h"
#include "game/framework/InputController.h"
#include "game/framework/LevelController.h"
#include "game/framework/PlayerSkinController.h"
#include "game/framework/PoolManager.h"
#include "game/levels/Level.h"
#include "game/player/PlayerStats.h"
#include "ui/level/EnemyHealthBar.h"
#include "ui/level/FingerTutorial.h"

namespace KTV {

void describe(engine::Type<UIGameplayScreen>& type) {
  using T = UIGameplayScreen;
  type.base<UIBasePermenantScreen>();
  type.field("playerSkinControllerInfo", &T::playerSkinControllerInfo_).onlyAsset();
  type.field("touchController", &T::touchController_).required();
  type.field("aimTouchJoystick", &T::aimTouchJoystick_).required();
  type.field("moveTouchJoystick", &T::moveTouchJoystick_).required();
  type.field("reloadButton", &T::reloadButton_).required();
  type.field("gearButton", &T::gearButton_).required();
  type.field("ultimateButton", &T::ultimateButton_).required();
  type.field("dodgeButton", &T::dodgeButton_).required();
  type.field("jumpButton", &T::jumpButton_).required();
  type.field("fingerTutorialData", &T::fingerTutorialData_).onlyAsset();
  type.field("uiGameplayTutorial", &T::uiGameplayTutorial_).fromChildren();
  type.field("moveFingerPlaceholder", &T::moveFingerPlaceholder_).required();
  type.field("aimFingerPlaceholder", &T::aimFingerPlaceholder_).required();
  type.field("gearFingerPlaceholder", &T::gearFingerPlaceholder_).required();
  type.field("jumpFingerPlaceholder", &T::jumpFingerPlaceholder_).required();
  type.method("OnControlMoveTouchStarted", &T::OnControlMoveTouchStarted);
  type.method("OnControlFireTouchStarted", &T::OnControlFireTouchStarted);
  type.method("OnControlTouchEnded", &T::OnControlTouchEnded);
  type.method("OnGearControlButtonDown", &T::OnGearControlButtonDown);
  type.field("pfbEnemyHealthBar", &T::pfbEnemyHealthBar_).required();
  type.field("pfbBossHealthBar", &T::pfbBossHealthBar_).required();
  type.field("pfbArcadeBossHealthBar", &T::pfbArcadeBossHealthBar_).required();
  type.field("enemiesHealthBarContainer", &T::enemiesHealthBarContainer_).required();
  type.field("enemiesArcadeBossHealthBarContainer", &T::enemiesArcadeBossHealthBarContainer_).required();
}
static engine::Registered<UIGameplayScreen> registered;

namespace {

bool isLearningControls() { return !kvlib::GCore::get().hasCompletedTutorial(0); }

}  // namespace

void UIGameplayScreen::onCreate() {
  UIBasePermenantScreen::onCreate();
  EventsController::OnPlayerInputToggled.add(base::method<&UIGameplayScreen::RebuildUI>(this));
}

void UIGameplayScreen::onDestroy() {
  EventsController::OnPlayerInputToggled.remove(base::method<&UIGameplayScreen::RebuildUI>(this));
  UIBasePermenantScreen::onDestroy();
}

void UIGameplayScreen::onStart() {
  UIBasePermenantScreen::onStart();
  fingerTutorialData_->Initalize(uiGameplayTutorial_);
  start(rebuildOnceReady());
}

engine::Routine UIGameplayScreen::rebuildOnceReady() {
  const PlayerSkinControllerInfo* info = playerSkinControllerInfo_;
  co_await engine::waitUntil(
      [info] { return info->PlayerSkinController() && info->PlayerSkinController()->IsInitalized(); });
  RebuildUI();
}

void UIGameplayScreen::OnInputTypeChanged(InputType previous, InputType current) {
  UIBasePermenantScreen::OnInputTypeChanged(previous, current);
  RebuildUI();
}

void UIGameplayScreen::RebuildUI() {
  const InputController* device = InputController::Instance();
  const bool isTouch = !device || device->InputType() == InputType::Touch;
  if (uiGameplayTutorial_) {
    if (!isTouch) {
      uiGameplayTutorial_->StopFireHelperAnimation();
      uiGameplayTutorial_->StopAllMoveAnimations();
      uiGameplayTutorial_->StopGearHelperAnimation();
    }
    uiGameplayTutorial_->object().setActive(isTouch);
    if (isTouch) fingerTutorialData_->AutoStartHelpersIfNeeded();
  }
  touchController_->setActive(isTouch);

  const InputInformation& input = PlayerStats::Instance()->InputInformation();
  aimTouchJoystick_->object().setActive(input.IsAimInputEnabled());
  gearButton_->object().setActive(input.IsGearInputEnabled());
  ultimateButton_->object().setActive(input.IsUltimateInputEnabled());
  dodgeButton_->object().setActive(input.IsDodgeInputEnabled() && !isLearningControls());
  jumpButton_->object().setActive(input.IsJumpInputEnabled());
  moveTouchJoystick_->object().setActive(input.IsMoveInputEnabled());
}

// --- hands ---

void UIGameplayScreen::OnControlMoveTouchStarted() {
  if (isLearningControls()) fingerTutorialData_->VisuallStopMoveHelpers();
}

void UIGameplayScreen::OnControlFireTouchStarted() {
  if (isLearningControls()) fingerTutorialData_->VisuallyStopFireHelpers();
}

void UIGameplayScreen::OnControlTouchEnded() {
  if (isLearningControls()) fingerTutorialData_->AutoStartHelpersIfNeeded();
}

void UIGameplayScreen::OnGearControlButtonDown() {
  if (!isLearningControls()) return;
  fingerTutorialData_->StopGearAnimationHelpers();
  fingerTutorialData_->AutoStartHelpersIfNeeded();
}

EnemyHealthBar* UIGameplayScreen::GetEnemyHealthBar(bool isBoss) const {
  const Level* level = LevelController::Instance()->CurrentLevel();
  const bool isArcade = level && (level->LevelType() == LevelType::Challenge || level->LevelType() == LevelType::Arena);
  const EnemyHealthBar* original = !isBoss    ? pfbEnemyHealthBar_
                                   : isArcade ? pfbArcadeBossHealthBar_
                                              : pfbBossHealthBar_;
  EnemyHealthBar& healthBar = PoolManager::Spawn(*original);
  healthBar.SetParentUiRect(isBoss && isArcade ? *enemiesArcadeBossHealthBarContainer_ : *enemiesHealthBarContainer_);
  return &healthBar;
}

}  // namespace KTV
