#pragma once

#include "engine/core/Only.h"
#include "engine/core/Texts.h"
#include "engine/tween/Tween.h"
#include "ui/framework/UIBasePermenantScreen.h"

namespace engine {
class ActionButton;
class Joystick;
class UiRect;
}  // namespace engine

namespace engine {
class Picture;
}

namespace KTV {

class CameraStatistics;
class EnemyHealthBar;
class FingerTutorial;
class LevelObjectiveBase;
class UIAmmoBar;
class UIArcadeProgressBar;
class UIGameplayBoosters;
class UIGameplayOwnScorePanel;
class UIHealthBar;
struct PlayerHealthInfo;

// The HUD of a level: what the player has left, what he is to do, the controls for his thumbs, and the hands that show
// them to who is new.
class UIGameplayScreen : public UIBasePermenantScreen {
 public:
  static constexpr int HEALTH_BAR_ENEMY_POOL_SIZE = 15, HEALTH_BAR_BOSS_POOL_SIZE = 2;

  void Initialize(UIInstanceBase* uiInstance) override;
  void OnEnter(const std::any& data) override;
  void OnExit() override;
  void OnFocusLost() override;
  void PerformBack() override {}
  void OnInputTypeChanged(InputType previous, InputType current) override;

  void RebuildUI();                                      // shows the controls that the player has now
  EnemyHealthBar* GetEnemyHealthBar(bool isBoss) const;  // a fresh one, for whoever fills it
  void CompleteCurrentLevel_DEBUG();                     // for a control that only developers add
  void Pause(bool isAnimated);                           // unless the level has ended or waits already
  void OnPauseButtonPressed() { Pause(true); }

  void OnWeaponStatsChanged(WeaponBase& weapon);
  void OnPlayerHealthChanged(PlayerHealthInfo info);
  void OnLevelObjectiveProgressChanged(int currentAmount, int targetAmount);
  void OnEnemyHealthChanged(EnemyController& enemy);
  void OnArenaProgressChanged(float currentLevelDamageDone, float TotalLevelHealth);
  void OnArenaObjectiveStart(float moveDelay);  // large in the middle first, then in its place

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
  void onFrame() override;
  void onPause(bool paused) override;
  void onDestroy() override;

 protected:
  void FadeCanvasGroups(engine::Sequence sequence, bool useShowSettings) override;

 private:
  friend void describe(engine::Type<UIGameplayScreen>& type);
  engine::Routine rebuildOnceReady();
  void showObjective(const Level* level);
  void forgetObjective();
  void enlargeObjective();
  void showOwnScore(bool show);
  void leaveOwnScoreBehind();
  void letGoOfControls();

  engine::Only<GameController> gameController_;
  engine::Only<CardTileInfo> cardTileInfo_;
  engine::Only<UIMessageControllerAccess> messageControllerAccess_;
  engine::Only<PlayerSkinControllerInfo> playerSkinControllerInfo_;
  engine::UiRect* screenUiRect_ = nullptr;

  UIHealthBar *healthBar_ = nullptr, *vestBar_ = nullptr, *mechArmorBar_ = nullptr;
  engine::Picture* lentGunPicture_ = nullptr;  // of a vehicle whose gun has no card
  engine::Image *healthIcon_ = nullptr, *vestIcon_ = nullptr, *mechArmorIcon_ = nullptr;  // what is hurt first
  UIAmmoBar* ammoBar_ = nullptr;
  engine::Image* weaponIcon_ = nullptr;
  base::Ref<WeaponBase> shownWeapon_;
  UIGameplayBoosters* gameplayBoosters_ = nullptr;

  engine::UiRect* arcadeElementsRT_ = nullptr;
  UIArcadeProgressBar* arcadeProgressBar_ = nullptr;
  engine::Label* levelObjText_ = nullptr;
  engine::LocalText arenaDescLocString_;
  base::Ref<LevelObjectiveBase> objective_;  // the one it listens to
  bool listensToEnemies_ = false;
  float objectiveDelay_ = 0;
  engine::Tween objectiveMove_;

  UIGameplayOwnScorePanel* ownScorePanel_ = nullptr;
  engine::CanvasGroup* ownScoreCanasGroup_ = nullptr;
  engine::UiRect *ownScoreRT_ = nullptr, *overGameplayField_ = nullptr, *gameplayField_ = nullptr;
  engine::Tween ownScoreFade_;

  engine::Object* touchController_ = nullptr;
  engine::Joystick *aimTouchJoystick_ = nullptr, *moveTouchJoystick_ = nullptr;
  engine::ActionButton *reloadButton_ = nullptr, *gearButton_ = nullptr, *ultimateButton_ = nullptr,
                       *dodgeButton_ = nullptr, *jumpButton_ = nullptr;
  // For who plays without thumbs: how soon things are ready, and what to press for them.
  engine::Object *keysPanel_ = nullptr, *gearKey_ = nullptr, *ultimateKey_ = nullptr, *dodgeKey_ = nullptr;
  std::vector<engine::Object*> keyboardNames_, gamepadNames_;

  engine::Only<FingerTutorialData> fingerTutorialData_;
  FingerTutorial* uiGameplayTutorial_ = nullptr;  // may be none
  engine::UiRect *moveFingerPlaceholder_ = nullptr, *aimFingerPlaceholder_ = nullptr, *gearFingerPlaceholder_ = nullptr,
                 *jumpFingerPlaceholder_ = nullptr;
  EnemyHealthBar *pfbEnemyHealthBar_ = nullptr, *pfbBossHealthBar_ = nullptr, *pfbArcadeBossHealthBar_ = nullptr;
  engine::UiRect *enemiesHealthBarContainer_ = nullptr, *enemiesArcadeBossHealthBarContainer_ = nullptr;
};
void describe(engine::Type<UIGameplayScreen>& type);

}  // namespace KTV
