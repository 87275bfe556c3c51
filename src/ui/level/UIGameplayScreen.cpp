/*
 * Runs the HUD of a level by turning game events into bars, icons and visible controls. OnEnter
 * sets up what depends on the level's type, the objective line and the own score, and OnExit takes
 * it down again, while the listeners for weapon, health and input stay from onCreate to onDestroy.
 * RebuildUI is the one place that decides which controls are shown; it runs once the player's skin
 * is ready and again when the device or the allowed input changes. Several steps are deferred
 * through TimeController or a tween, so the methods that begin them first clear what an earlier
 * run left.
 */
#include "ui/level/UIGameplayScreen.h"

#include "GCore/core/GCore.h"
#include "GCore/core/Inventory.h"
#include "engine/core/App.h"
#include "engine/core/Object.h"
#include "engine/input/Input.h"
#include "engine/ui/CanvasGroup.h"
#include "engine/ui/Image.h"
#include "engine/ui/Label.h"
#include "engine/ui/TouchPads.h"
#include "engine/ui/UiRect.h"
#include "game/framework/EventsController.h"
#include "game/framework/GameController.h"
#include "game/framework/LevelController.h"
#include "game/framework/PlayerSkinController.h"
#include "game/framework/TimeController.h"
#include "game/framework/camera/CameraStatistics.h"
#include "game/framework/input/InputController.h"
#include "game/framework/pools/PoolManager.h"
#include "game/levels/Level.h"
#include "game/levels/modes/LevelObjectiveBase.h"
#include "game/levels/tutorial/TutorialTypes.h"
#include "game/player/PlayerHealthInfo.h"
#include "game/player/PlayerStats.h"
#include "game/player/weapons/WeaponBase.h"
#include "ui/chests_cards/cards/CardTileInfo.h"
#include "ui/level/EnemyHealthBar.h"
#include "ui/level/FingerTutorial.h"
#include "ui/level/UIMessageController.h"
#include "ui/level/UIPauseScreen.h"
#include "ui/level/hud/UIAmmoBar.h"
#include "ui/level/hud/UIArcadeProgressBar.h"
#include "ui/level/hud/UIGameplayBoosters.h"
#include "ui/level/hud/UIGameplayOwnScorePanel.h"
#include "ui/level/hud/UIHealthBar.h"

namespace KTV {

// Two single objects may be missing, overGameplayField and uiGameplayTutorial, so
// leaveOwnScoreBehind and RebuildUI test them before use. A new field that is not marked required
// needs such a test too.
void describe(engine::Type<UIGameplayScreen>& type) {
  using T = UIGameplayScreen;
  type.base<ScreenAnimated>();
  type.field("screenUiRect", &T::screenUiRect_).fromOwnObject().required();
  type.field("healthBar", &T::healthBar_).required();
  type.field("vestBar", &T::vestBar_).required();
  type.field("mechArmorBar", &T::mechArmorBar_).required();
  type.field("lentGunPicture", &T::lentGunPicture_).required();
  type.field("healthIcon", &T::healthIcon_).required();
  type.field("vestIcon", &T::vestIcon_).required();
  type.field("mechArmorIcon", &T::mechArmorIcon_).required();
  type.field("ammoBar", &T::ammoBar_).fromChildren().required();
  type.field("weaponIcon", &T::weaponIcon_).required();
  type.field("gameplayBoosters", &T::gameplayBoosters_).fromChildren().required();
  type.field("arcadeElementsRT", &T::arcadeElementsRT_).required();
  type.field("arcadeProgressBar", &T::arcadeProgressBar_).fromChildren().required();
  type.field("levelObjText", &T::levelObjText_).required();
  type.field("arenaDescLocString", &T::arenaDescLocString_);
  type.field("ownScorePanel", &T::ownScorePanel_).fromChildren().required();
  type.field("ownScoreCanasGroup", &T::ownScoreCanasGroup_).required();
  type.field("ownScoreRT", &T::ownScoreRT_).required();
  type.field("overGameplayField", &T::overGameplayField_);  // lies outside: whoever uses the HUD names it
  type.field("gameplayField", &T::gameplayField_).required();
  type.field("touchController", &T::touchController_).required();
  type.field("aimTouchJoystick", &T::aimTouchJoystick_).required();
  type.field("moveTouchJoystick", &T::moveTouchJoystick_).required();
  type.field("reloadButton", &T::reloadButton_).required();
  type.field("gearButton", &T::gearButton_).required();
  type.field("ultimateButton", &T::ultimateButton_).required();
  type.field("dodgeButton", &T::dodgeButton_).required();
  type.field("jumpButton", &T::jumpButton_).required();
  type.field("keysPanel", &T::keysPanel_).required();
  type.field("gearKey", &T::gearKey_).required();
  type.field("ultimateKey", &T::ultimateKey_).required();
  type.field("dodgeKey", &T::dodgeKey_).required();
  type.field("keyboardNames", &T::keyboardNames_);
  type.field("gamepadNames", &T::gamepadNames_);
  type.field("uiGameplayTutorial", &T::uiGameplayTutorial_).fromChildren();
  type.field("moveFingerPlaceholder", &T::moveFingerPlaceholder_).required();
  type.field("aimFingerPlaceholder", &T::aimFingerPlaceholder_).required();
  type.field("gearFingerPlaceholder", &T::gearFingerPlaceholder_).required();
  type.field("jumpFingerPlaceholder", &T::jumpFingerPlaceholder_).required();
  type.field("pfbEnemyHealthBar", &T::pfbEnemyHealthBar_).required();
  type.field("pfbBossHealthBar", &T::pfbBossHealthBar_).required();
  type.field("pfbArcadeBossHealthBar", &T::pfbArcadeBossHealthBar_).required();
  type.field("enemiesHealthBarContainer", &T::enemiesHealthBarContainer_).required();
  type.field("enemiesArcadeBossHealthBarContainer", &T::enemiesArcadeBossHealthBarContainer_).required();
  type.method("OnPauseButtonPressed", &T::OnPauseButtonPressed);
  type.method("CompleteCurrentLevel_DEBUG", &T::CompleteCurrentLevel_DEBUG);
  type.method("OnControlMoveTouchStarted", &T::OnControlMoveTouchStarted);
  type.method("OnControlFireTouchStarted", &T::OnControlFireTouchStarted);
  type.method("OnControlTouchEnded", &T::OnControlTouchEnded);
  type.method("OnGearControlButtonDown", &T::OnGearControlButtonDown);
}
static engine::Registered<UIGameplayScreen> registered;

namespace {

// With these values the objective line fades in within 0.3 s at double size, waits 5 s in the
// middle, then takes 0.4 s to shrink and reach its place.
constexpr float OBJECTIVE_FADE = 0.3f, OBJECTIVE_MOVE = 0.4f, OBJECTIVE_SCALE = 2, OBJECTIVE_DELAY = 5;
constexpr float OWN_SCORE_STAYS = 3, OWN_SCORE_FADE = 0.3f;

// True until the ControlsEnd part of the tutorial is done. It holds back dodging in RebuildUI and
// lets touches stop and restart the helping hands.
bool isLearningControls() { return !IsDone(TutorialPart::ControlsEnd); }

Level* currentLevel() {
  const LevelController* levels = LevelController::Instance();
  return levels ? levels->CurrentLevel() : nullptr;
}

// No level counts as Normal, so a HUD entered without one shows neither an objective nor the own
// score.
LevelType typeOf(const Level* level) { return level ? level->LevelType() : LevelType::Normal; }
bool isArcade(LevelType type) { return type == LevelType::Challenge || type == LevelType::Arena; }

}  // namespace

// --- its life ---

void UIGameplayScreen::onCreate() {
  UIBasePermenantScreen::onCreate();
  // Each of these needs its counterpart in onDestroy, as the events are static and outlive the
  // screen.
  EventsController::OnWeaponStatsChanged.add(base::method<&UIGameplayScreen::OnWeaponStatsChanged>(this));
  EventsController::OnPlayerHealthChanged.add(base::method<&UIGameplayScreen::OnPlayerHealthChanged>(this));
  EventsController::OnPlayerInputToggled.add(base::method<&UIGameplayScreen::RebuildUI>(this));
}

void UIGameplayScreen::onDestroy() {
  EventsController::OnWeaponStatsChanged.remove(base::method<&UIGameplayScreen::OnWeaponStatsChanged>(this));
  EventsController::OnPlayerHealthChanged.remove(base::method<&UIGameplayScreen::OnPlayerHealthChanged>(this));
  EventsController::OnPlayerInputToggled.remove(base::method<&UIGameplayScreen::RebuildUI>(this));
  forgetObjective();
  UIBasePermenantScreen::onDestroy();
}

void UIGameplayScreen::Initialize(UIInstanceBase* uiInstance) {
  UIBasePermenantScreen::Initialize(uiInstance);
  // The pools are filled ahead with 15 common bars and 2 of each boss kind, so that
  // GetEnemyHealthBar can draw on them during play.
  PoolManager::ExpandPoolToSize(pfbEnemyHealthBar_->object(), HEALTH_BAR_ENEMY_POOL_SIZE);
  PoolManager::ExpandPoolToSize(pfbBossHealthBar_->object(), HEALTH_BAR_BOSS_POOL_SIZE);
  PoolManager::ExpandPoolToSize(pfbArcadeBossHealthBar_->object(), HEALTH_BAR_BOSS_POOL_SIZE);
}

void UIGameplayScreen::onStart() {
  UIBasePermenantScreen::onStart();
  // The tutorial data gets its hands before the routine starts, because the RebuildUI at its end
  // may ask that data to start helpers.
  fingerTutorialData_->Initalize(uiGameplayTutorial_);
  start(rebuildOnceReady());
}

engine::Routine UIGameplayScreen::rebuildOnceReady() {
  const PlayerSkinControllerInfo* info = playerSkinControllerInfo_;
  // The controller is asked for anew at each check, since it may appear only later; a pointer
  // taken before the wait could stay null.
  co_await engine::waitUntil(
      [info] { return info->PlayerSkinController() && info->PlayerSkinController()->IsInitalized(); });
  RebuildUI();
}

void UIGameplayScreen::OnEnter(const std::any& data) {
  UIBasePermenantScreen::OnEnter(data);
  gameplayBoosters_->Initalize();
  Level* level = currentLevel();
  // The level may be null here; showObjective and typeOf both cope with that.
  showObjective(level);
  showOwnScore(typeOf(level) == LevelType::Defense);
  TimeController::ExecuteDelayedAction(this, base::method<&UIGameplayScreen::letGoOfControls>(this));
}

void UIGameplayScreen::OnExit() {
  UIBasePermenantScreen::OnExit();
  forgetObjective();
  // The panel's own active flag tells whether this level showed the score, so the level, which may
  // be gone by now, is not asked again.
  if (ownScorePanel_->object().isActiveSelf()) leaveOwnScoreBehind();
}

// It is there at once: a thumb may lie on a stick already, and the dead don't wait.
void UIGameplayScreen::FadeCanvasGroups(engine::Sequence sequence, bool useShowSettings) {
  if (!useShowSettings) return UIBasePermenantScreen::FadeCanvasGroups(sequence, false);
  // When showing, the base class fills a sequence of its own that is completed on the spot, and
  // the caller's sequence gets nothing from it. Hiding still fades within the caller's sequence.
  const engine::Sequence shown = engine::sequence();
  UIBasePermenantScreen::FadeCanvasGroups(shown, true);
  shown.complete();
}

// --- what the player has ---

void UIGameplayScreen::OnWeaponStatsChanged(WeaponBase& weapon) {
  // The ammo bar follows every event, but the icon is looked up only when the weapon itself is
  // another one.
  ammoBar_->OnWeaponStatsChanged(weapon);
  if (shownWeapon_.get() == &weapon) return;
  shownWeapon_ = &weapon;
  const std::string card = weapon.getId();
  // An empty id means that the gun has no card, so the lent picture stands in and no lookup is
  // made.
  weaponIcon_->setPicture(card.empty() ? lentGunPicture_ : cardTileInfo_->GetCardSpriteById(card));
  // For the tank and the mech the armour icon takes the same picture, so that the health display
  // shows the vehicle in use.
  if (card == kvlib::Inventory::VEHICLE_TANK || card == kvlib::Inventory::VEHICLE_MECH) {
    mechArmorIcon_->setPicture(weaponIcon_->picture());
  }
}

void UIGameplayScreen::OnPlayerHealthChanged(PlayerHealthInfo info) {
  healthBar_->OnHealthChanged(info.Health, info.HealthPercentage);
  vestBar_->OnHealthChanged(info.Vest, info.VestPercentage);
  mechArmorBar_->OnHealthChanged(info.MechArmor, info.MechArmorPercentage);
  // Exactly one icon is active, chosen in the order mech armour, vest, health. With MechArmor 0
  // and Vest 20 it is the vest; once both are 0 it is health, even at no health left.
  const engine::Image* shown = info.MechArmor > 0 ? mechArmorIcon_ : info.Vest > 0 ? vestIcon_ : healthIcon_;
  for (engine::Image* icon : {healthIcon_, vestIcon_, mechArmorIcon_}) icon->object().setActive(icon == shown);
}

// --- what he is to do ---

void UIGameplayScreen::showObjective(const Level* level) {
  // Dropping the old listeners first keeps a second OnEnter from subscribing twice.
  forgetObjective();
  const LevelType type = typeOf(level);
  // The level cannot be null in this branch, as typeOf gives Challenge only for an existing one. A
  // Challenge without an objective leaves hasTask false and hides the whole block.
  if (type == LevelType::Challenge) objective_ = level->LevelObjective();
  const bool hasTask = type == LevelType::Arena || objective_;
  arcadeElementsRT_->object().setActive(hasTask);
  if (!hasTask) return;
  arcadeProgressBar_->UpdateWithProgress(0);
  if (objective_) {
    levelObjText_->setText(objective_->ObjectiveDescriptionText());
    objective_->OnProgressChanged().add(base::method<&UIGameplayScreen::OnLevelObjectiveProgressChanged>(this));
  } else {
    // An Arena has no objective object to listen to; its progress comes from the damage done to
    // enemies. The flag records the subscription for forgetObjective.
    listensToEnemies_ = true;
    levelObjText_->setText(arenaDescLocString_);
    EventsController::OnEnemyHealthChanged.add(base::method<&UIGameplayScreen::OnEnemyHealthChanged>(this));
  }
  OnArenaObjectiveStart(OBJECTIVE_DELAY);
}

// May run any number of times, and does so from showObjective, OnExit and onDestroy. The reference
// is cleared and the flag exchanged for false, so each listener is removed once.
void UIGameplayScreen::forgetObjective() {
  if (LevelObjectiveBase* objective = objective_.get()) {
    objective->OnProgressChanged().remove(base::method<&UIGameplayScreen::OnLevelObjectiveProgressChanged>(this));
  }
  objective_ = nullptr;
  if (std::exchange(listensToEnemies_, false)) {
    EventsController::OnEnemyHealthChanged.remove(base::method<&UIGameplayScreen::OnEnemyHealthChanged>(this));
  }
}

void UIGameplayScreen::OnLevelObjectiveProgressChanged(int currentAmount, int targetAmount) {
  // The casts make the later division one of floats: 3 of 4 gives 0.75, where whole numbers would
  // give 0.
  OnArenaProgressChanged(static_cast<float>(currentAmount), static_cast<float>(targetAmount));
}

void UIGameplayScreen::OnEnemyHealthChanged(EnemyController&) {
  // Which enemy was hurt does not matter, since the level's totals are read anew each time.
  if (Level* level = currentLevel()) OnArenaProgressChanged(level->CurrentLevelDamageDone(), level->TotalLevelHealth());
}

void UIGameplayScreen::OnArenaProgressChanged(float currentLevelDamageDone, float TotalLevelHealth) {
  // A total of 0 gives an empty bar instead of a division by zero; 50 of 200 fills a quarter.
  arcadeProgressBar_->UpdateWithProgress(TotalLevelHealth > 0 ? currentLevelDamageDone / TotalLevelHealth : 0);
}

void UIGameplayScreen::OnArenaObjectiveStart(float moveDelay) {
  objectiveMove_.kill();
  // The line stays invisible until enlargeObjective has put it in the middle, so it is not seen in
  // its final place first. The delay is kept in a field because the deferred method takes no
  // arguments.
  levelObjText_->setAlpha(0);
  objectiveDelay_ = moveDelay;
  TimeController::ExecuteDelayedAction(this, base::method<&UIGameplayScreen::enlargeObjective>(this));
}

void UIGameplayScreen::enlargeObjective() {
  engine::UiRect& line = levelObjText_->rect();
  // The scale is set before the line is measured, as the position below depends on its height.
  line.object().setScale(OBJECTIVE_SCALE);
  // Below the countdown that is shown meanwhile.
  const engine::Rect countdown = messageControllerAccess_->Instance()->GameplayMessageRT()->worldRect();
  const engine::Vec2 middle{screenUiRect_->worldCentre().x, countdown.y - line.worldRect().height / 2};
  // Moving by the distance between the centres, rather than setting a position, works wherever the
  // line's pivot lies.
  const engine::Vec2 way = middle - line.worldCentre();
  line.object().setWorldPosition(line.object().worldPosition() + engine::Vec3(way.x, way.y));
  const bool isUnscaled = TimeController::DevIgnoreUITimeScale;
  // Kept out of the sequence on purpose of timing: the fade starts now, while the sequence waits
  // for objectiveDelay_.
  engine::tweenAlpha(*levelObjText_, 1, OBJECTIVE_FADE).unscaled(isUnscaled);
  const engine::Sequence move = engine::sequence();
  // The target is an anchored position of zero, so the line's resting place has to be the zero
  // point of its anchors. A layout that shifts it would be undone here.
  move.append(
      engine::tween(line, &engine::UiRect::anchoredPosition, &engine::UiRect::setAnchoredPosition, {}, OBJECTIVE_MOVE)
          .ease(engine::Ease::OutQuad));
  // Joined, not appended, so that shrinking and moving run together and end at the same time.
  move.join(engine::tweenScale(line.object(), 1, OBJECTIVE_MOVE).ease(engine::Ease::OutQuad));
  objectiveMove_ = move.delay(objectiveDelay_).owner(*this).unscaled(isUnscaled);
}

// --- how long he holds his home ---

void UIGameplayScreen::showOwnScore(bool show) {
  // Undoes whatever leaveOwnScoreBehind has begun: the fade ends, the panel returns to the
  // gameplay field and its alpha to 1. Entering a new level while the old score still lingers
  // therefore starts from a clean state.
  ownScoreFade_.kill();
  ownScoreRT_->object().setParent(&gameplayField_->object(), false);
  ownScoreCanasGroup_->setAlpha(1);
  ownScorePanel_->object().setActive(show);
  if (show) ownScorePanel_->Initalize();
}

// It stays for a moment above what follows the level.
void UIGameplayScreen::leaveOwnScoreBehind() {
  // Without a place outside the gameplay field the score cannot outlast it, so it is hidden at
  // once.
  if (!overGameplayField_) return showOwnScore(false);
  ownScoreRT_->object().setParent(&overGameplayField_->object(), false);
  // The score stays fully visible for 3 s, then fades for 0.3 s; after 3.3 s showOwnScore puts the
  // panel back, inactive and ready for the next level.
  ownScoreFade_ = engine::tweenAlpha(*ownScoreCanasGroup_, 0, OWN_SCORE_FADE)
                      .delay(OWN_SCORE_STAYS)
                      .unscaled(TimeController::DevIgnoreUITimeScale)
                      .onComplete([this] { showOwnScore(false); });
}

// --- enemies ---

EnemyHealthBar* UIGameplayScreen::GetEnemyHealthBar(bool isBoss) const {
  const bool inArcade = isArcade(typeOf(currentLevel()));
  // Only bosses are treated differently in Challenge and Arena levels, in both the bar and its
  // container. A boss in a Normal level gets pfbBossHealthBar_ in the common container, and a
  // common enemy gets the same bar everywhere.
  const EnemyHealthBar* original = !isBoss    ? pfbEnemyHealthBar_
                                   : inArcade ? pfbArcadeBossHealthBar_
                                              : pfbBossHealthBar_;
  EnemyHealthBar& healthBar = PoolManager::Spawn(*original);
  healthBar.SetParentUiRect(isBoss && inArcade ? *enemiesArcadeBossHealthBarContainer_ : *enemiesHealthBarContainer_);
  return &healthBar;
}

void UIGameplayScreen::CompleteCurrentLevel_DEBUG() { LevelController::Instance()->CompleteCurrentLevel(); }

// --- pause ---

void UIGameplayScreen::Pause(bool isAnimated) {
  // Every way to pause ends here, be it the button, the key or the window going out of sight, so
  // these checks keep the pause screen from opening twice or outside of play.
  if (!IsOpen() || gameController_->GameState() != GameState::Gameplay) return;
  UIPauseScreen* pause = uiInstance_->Screens().Get<UIPauseScreen>();
  if (pause->IsOpen()) return;
  Manager()->OpenScreen(pause, {}, isAnimated);
}

void UIGameplayScreen::onFrame() {
  // The key counts only while the screen is interactable; the button and onPause go without this
  // check.
  if (IsInteractable() && engine::Input::get() && engine::Input::get()->wentDown("Pause")) Pause(true);
}

// The window went out of sight. Whoever sees it again sees at once that the game waits for him.
void UIGameplayScreen::onPause(bool paused) {
  // Coming back does nothing here, so the game does not resume by itself. The pause screen opens
  // without animation, and showAgain follows even when Pause declines.
  if (!paused || !IsOpen()) return;
  Pause(false);
  engine::App::get().showAgain();
}

// --- controls ---

void UIGameplayScreen::OnFocusLost() {
  UIBasePermenantScreen::OnFocusLost();
  letGoOfControls();
}

// Whatever finger lies on them has to come anew.
void UIGameplayScreen::letGoOfControls() {
  for (engine::Joystick* stick : {aimTouchJoystick_, moveTouchJoystick_}) {
    // A stick that kept its pointer id would still belong to a finger whose release it may not
    // have seen. OnFocusLost does this at once, OnEnter by a deferred call.
    stick->stick().setPointerId(engine::Pointer::NONE);
  }
  for (engine::ActionButton* each : {reloadButton_, gearButton_, ultimateButton_, dodgeButton_, jumpButton_}) {
    each->button().setPointerId(engine::Pointer::NONE);
  }
}

void UIGameplayScreen::OnInputTypeChanged(InputType previous, InputType current) {
  UIBasePermenantScreen::OnInputTypeChanged(previous, current);
  RebuildUI();
}

void UIGameplayScreen::RebuildUI() {
  const InputController* device = InputController::Instance();
  // Without an InputController the touch controls are shown.
  const InputType type = device ? device->InputType() : InputType::Touch;
  const bool isTouch = type == InputType::Touch;
  if (uiGameplayTutorial_) {
    // The helpers are stopped while the tutorial object is still active and started only after it
    // is active again, so the order around setActive matters.
    if (!isTouch) {
      uiGameplayTutorial_->StopFireHelperAnimation();
      uiGameplayTutorial_->StopAllMoveAnimations();
      uiGameplayTutorial_->StopGearHelperAnimation();
    }
    uiGameplayTutorial_->object().setActive(isTouch);
    if (isTouch) fingerTutorialData_->AutoStartHelpersIfNeeded();
  }
  touchController_->setActive(isTouch);
  keysPanel_->setActive(!isTouch);
  // For Touch the keyboard names remain the active ones, but keysPanel_ is switched off then.
  for (engine::Object* name : keyboardNames_) name->setActive(type != InputType::Controller);
  for (engine::Object* name : gamepadNames_) name->setActive(type == InputType::Controller);

  const InputInformation& input = PlayerStats::Instance()->InputInformation();
  // Dodging needs both the player's permission and a finished controls tutorial, so an enabled
  // dodge input alone does not show it.
  const bool mayDodge = input.IsDodgeInputEnabled() && !isLearningControls();
  aimTouchJoystick_->object().setActive(input.IsAimInputEnabled());
  jumpButton_->object().setActive(input.IsJumpInputEnabled());
  moveTouchJoystick_->object().setActive(input.IsMoveInputEnabled());
  // The touch button and the key of one ability switch together, whatever the device is;
  // touchController_ and keysPanel_ are what separate the devices.
  for (engine::Object* gear : {&gearButton_->object(), gearKey_}) gear->setActive(input.IsGearInputEnabled());
  for (engine::Object* each : {&ultimateButton_->object(), ultimateKey_})
    each->setActive(input.IsUltimateInputEnabled());
  for (engine::Object* dodge : {&dodgeButton_->object(), dodgeKey_}) dodge->setActive(mayDodge);
}

// --- hands ---

void UIGameplayScreen::OnControlMoveTouchStarted() {
  // Touching a control stops only the hands for that control, and only while the controls are
  // being learned. Letting go leaves it to the tutorial data whether they start again.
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
  // The gear hands stop before the restart is asked for, and both happen on the press, without
  // waiting for the release as the sticks do.
  fingerTutorialData_->StopGearAnimationHelpers();
  fingerTutorialData_->AutoStartHelpersIfNeeded();
}

}  // namespace KTV
