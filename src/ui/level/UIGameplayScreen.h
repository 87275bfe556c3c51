#pragma once

#include "ui/framework/UIBasePermenantScreen.h"

namespace engine {
class ActionButton;
class Joystick;
class UiRect;
}  // namespace engine

namespace KTV {

class EnemyHealthBar;
class FingerTutorial;

// The HUD of a level: the controls for the player's thumbs, and the hands that show them to who is new.
class UIGameplayScreen : public UIBasePermenantScreen {
 public:
  void RebuildUI();  // shows the controls that the player has now
  void PerformBack() override {}
  void OnInputTypeChanged(InputType previous, InputType current) override;
  EnemyHealthBar* GetEnemyHealthBar(bool isBoss) const;  // a fresh one, for whoever fills it

  engine::Joystick* AimTouchJoystick() const { return aimTouchJoystick_; }
  engine::UiRect* MoveFingerPlaceholder() const { return moveFingerPlaceholder_; }
  engine::UiRect* AimFingerPlaceholder() const { return aimFingerPlaceholder_; }
  engine::UiRect* GearFingerPlaceholder() const { return gearFingerPlaceholder_; }
  engine::UiRect* JumpFingerPlaceholder() const { return jumpFingerPlaceholder_; }

  // Of the controls. Who touches one himself needs no hand there.
  void OnControlMoveTouchStarted();
  void OnControlFireTouchStarted();
  void OnControlTouchEnded();
  void OnGearControlButtonDown();

  void onCreate() override;
  void onStart() override;
  void onDestroy() override;

 private:
  friend void describe(engine::Type<UIGameplayScreen>& type);
  engine::Routine rebuildOnceReady();
  PlayerSkinControllerInfo* playerSkinControllerInfo_ = nullptr;
  engine::Object* touchController_ = nullptr;
  engine::Joystick *aimTouchJoystick_ = nullptr, *moveTouchJoystick_ = nullptr;
  engine::ActionButton *reloadButton_ = nullptr, *gearButton_ = nullptr, *ultimateButton_ = nullptr,
                       *dodgeButton_ = nullptr, *jumpButton_ = nullptr;
  FingerTutorialData* fingerTutorialData_ = nullptr;
  FingerTutorial* uiGameplayTutorial_ = nullptr;  // may be none
  engine::UiRect *moveFingerPlaceholder_ = nullptr, *aimFingerPlaceholder_ = nullptr, *gearFingerPlaceholder_ = nullptr,
                 *jumpFingerPlaceholder_ = nullptr;
  EnemyHealthBar *pfbEnemyHealthBar_ = nullptr, *pfbBossHealthBar_ = nullptr, *pfbArcadeBossHealthBar_ = nullptr;
  engine::UiRect *enemiesHealthBarContainer_ = nullptr, *enemiesArcadeBossHealthBarContainer_ = nullptr;
};
void describe(engine::Type<UIGameplayScreen>& type);

}  // namespace KTV
