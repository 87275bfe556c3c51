/*
 * Shows the level selected on the map, follows later changes of the selection, and leads back,
 * home or into the level. The way into a level has several steps: the press is put off, StartLevel
 * notes the choice and closes this screen and the map's, the end of the map screen's closing
 * animation starts a routine, and that one waits for the map's canvas before it offers boosters or
 * enters at once. world_ and levelIx_ carry the choice across these waits, so the later steps
 * needn't ask the map, which may be gone by then.
 */
#include "ui/home/map/UIWorldMapDetailsScreen.h"

#include "GCore/core/GCore.h"
#include "GCore/core/Inventory.h"
#include "engine/ui/Canvas.h"
#include "engine/ui/Label.h"
#include "game/framework/LevelController.h"
#include "game/framework/TimeController.h"
#include "game/framework/scenes/SceneTransitionController.h"
#include "game/levels/Level.h"
#include "ui/framework/UIInstancePlayerStatus.h"
#include "ui/home/LevelName.h"
#include "ui/home/UIPlayerStatusScreen.h"
#include "ui/home/UIStarsManager.h"
#include "ui/home/entry/UIBoostersScreen.h"
#include "ui/home/map/Map.h"
#include "ui/home/map/MapCanvas.h"
#include "ui/home/map/MapRewardShow.h"
#include "ui/home/map/UIWorldMapScreen.h"

namespace KTV {

// Handed to CloseMap on the way into a level; the way home hands over 0 instead.
constexpr float PLAY_FADE_DURATION = 0.15f;

void describe(engine::Type<UIWorldMapDetailsScreen>& type) {
  using T = UIWorldMapDetailsScreen;
  type.base<UIBaseMainScreen>();
  type.field("worldText", &T::worldText_);
  type.field("levelText", &T::levelText_);
  type.field("levelStr", &T::levelStr_);
  type.field("hintText", &T::hintText_);
  type.field("hints", &T::hints_);
  type.method("OnPlayButtonPressed", &T::OnPlayButtonPressed);
  type.method("OnHomeScreenClick", &T::OnHomeScreenClick);
}
static engine::Registered<UIWorldMapDetailsScreen> registered;

// A missing map counts as busy, so whoever gets past this check may use Map::GetMap() without
// testing it again.
static bool IsMapBusy() { return !Map::GetMap() || Map::GetMap()->InStateTransition(); }

// --- coming and going ---

void UIWorldMapDetailsScreen::OnEnter(const std::any& data) {
  UIBaseMainScreen::OnEnter(data);
  if (!Map::GetMap()) return;
  // The level that is already selected is shown by hand; the listener on the next line is there
  // for the changes after it.
  ShowLevel(Map::GetMap()->SelectedWorld(), Map::GetMap()->SelectedLevelIx());
  Map::GetMap()->OnChangeInSelection.add(base::method<&UIWorldMapDetailsScreen::ShowLevel>(this));
}

void UIWorldMapDetailsScreen::ShowLevel(World* world, int levelIx) {
  // With nothing selected the texts stay as they were.
  if (!world || levelIx < 0) return;
  if (worldText_) worldText_->setText(world->DisplayName());
  const Level& level = *world->Levels().at(static_cast<size_t>(levelIx));
  // The index counts from zero: index 11 is shown as level 12.
  if (levelText_) levelText_->setText(LevelName(levelStr_, level.LevelTotalIndex() + 1));
  if (!hintText_) return;
  // Later the levels have other surprises.
  const bool isFirstWay = kvlib::GCore::get().getCampaignDifficulty() == kvlib::CampaignDifficulty::Normal;
  // A negative index would turn into a huge number here, so the one comparison with the size below
  // covers both ends.
  const size_t place = static_cast<size_t>(level.LevelTotalIndex());
  // With 10 hints, index 3 gets hints_[3] and index 10 gets an empty text. The empty text is set
  // on purpose, or the hint of the level shown before would stay.
  hintText_->setText(isFirstWay && place < hints_.size() ? hints_[place].get() : "");
}

void UIWorldMapDetailsScreen::OnEnterAnimationCompleted() {
  UIBaseMainScreen::OnEnterAnimationCompleted();
  // A world found here also proves that there is a map, which the lines inside rely on.
  if (World* world = Map::GetMap() ? Map::GetMap()->SelectedWorld() : nullptr) {
    if (MapRewardShow* rewards = Map::GetMap()->Rewards()) rewards->Collect();
    world->MarkAllLevelsSeen();
  }
  UpdateInteractableState(false, false);
  // The screen may have been closed before the delayed action runs, so it asks IsOpen first.
  TimeController::ExecuteDelayedAction(this, [this] {
    if (IsOpen()) UpdateInteractableState(true, false);
  });
}

void UIWorldMapDetailsScreen::OnExit() {
  UIBaseMainScreen::OnExit();
  // The map can be gone before this screen; then there is no list left to take the listener from.
  if (Map* map = Map::GetMap())
    map->OnChangeInSelection.remove(base::method<&UIWorldMapDetailsScreen::ShowLevel>(this));
}

void UIWorldMapDetailsScreen::OnExitAnimationCompleted() {
  UIBaseMainScreen::OnExitAnimationCompleted();
  // PerformBack calls this with false before it closes the screen; here the exit animation is over
  // and it gets true. A busy or missing map is left alone.
  if (!IsMapBusy()) Map::GetMap()->CloseMapDetails(true);
}

void UIWorldMapDetailsScreen::PerformBack() {
  if (!IsInteractable() || IsMapBusy()) return;
  Map::GetMap()->CloseMapDetails(false);
  CloseSelf();
}

void UIWorldMapDetailsScreen::OnHomeScreenClick() {
  if (!IsInteractable() || IsMapBusy() || !sceneTransitionController_->CanStartTransition()) return;
  UIWorldMapScreen* map = uiInstance_->Screens().Get<UIWorldMapScreen>();
  // The rest is handed to CloseMap as its callback: close both screens, prepare the status bar for
  // home, and tell the transition controller last.
  map->CloseMap(0, [this, map] {
    CloseSelf();
    Manager()->CloseScreen(map, true);
    UIPlayerStatusScreen* statusBar = playerStatusInstance_->Screens().Get<UIPlayerStatusScreen>();
    statusBar->ShowXPBar();
    statusBar->OnPreOpenHomeScreen();
    sceneTransitionController_->OnOpenHomeScreen();
  });
}

// --- into the level ---

// A frame later, so that two presses at once are one.
void UIWorldMapDetailsScreen::OnPlayButtonPressed() {
  // Stays off until StartLevel, which turns it on again before it asks IsInteractable.
  UpdateInteractableState(false, false);
  TimeController::ExecuteDelayedAction(this, base::method<&UIWorldMapDetailsScreen::StartLevel>(this));
}

void UIWorldMapDetailsScreen::StartLevel() {
  if (!IsOpen()) return;
  UpdateInteractableState(true, false);  // a covered one stays as it is
  if (!IsInteractable() || IsMapBusy() || !sceneTransitionController_->CanStartTransition()) return;
  Map& map = *Map::GetMap();
  // Kept in two places: on the map as the last played level, and in this screen for the routine
  // that enters the level later.
  map.LastPlayedWorld = world_ = map.SelectedWorld();
  map.LastPlayedLevelIx = levelIx_ = map.SelectedLevelIx();
  starsManager_->SetPreplayStars(world_->Levels().at(static_cast<size_t>(levelIx_))->Stars());
  UIWorldMapScreen* screen = uiInstance_->Screens().Get<UIWorldMapScreen>();
  CloseSelf();
  // The listener added next waits for the map screen to finish closing, and one that is already
  // closed would give no such sign.
  if (!screen->IsOpen()) return;
  // Added before the screen is told to close, so that an end that came at once wouldn't be missed.
  ScreenManagerBase::OnCloseScreenAnimationEnded.add(base::method<&UIWorldMapDetailsScreen::OnStarSelectedLevel>(this));
  Manager()->CloseScreen(screen, true);
  screen->CloseMap(PLAY_FADE_DURATION, {});
}

// The event reports the closing of other screens too, so all but the map screen are passed over. A
// levelStart_ that is already held keeps a second routine from starting.
void UIWorldMapDetailsScreen::OnStarSelectedLevel(ScreenBase* screen) {
  if (screen == uiInstance_->Screens().Get<UIWorldMapScreen>() && !levelStart_)
    levelStart_ = start(ActiallyStartLevel());
}

engine::Routine UIWorldMapDetailsScreen::ActiallyStartLevel() {
  // Ends when the canvas is switched off, and also when the map itself has gone.
  co_await engine::waitWhile([] { return Map::GetMap() && Map::GetMap()->MapCanvas()->MainCanvas()->isEnabled(); });
  // From here on the map screen may close for other reasons, such as the way home, and that
  // mustn't start a level.
  ScreenManagerBase::OnCloseScreenAnimationEnded.remove(
      base::method<&UIWorldMapDetailsScreen::OnStarSelectedLevel>(this));
  co_await engine::nextFrame();
  Level& level = *world_->Levels().at(static_cast<size_t>(levelIx_));
  // Without a choice of boosters to make, the level is entered directly, and the status bar is
  // closed here since no further screen comes between.
  if (level.isBoosterlessLevel() || !kvlib::GCore::get().getInventory().boostersAvailable()) {
    UIPlayerStatusScreen* statusBar = playerStatusInstance_->Screens().Get<UIPlayerStatusScreen>();
    if (statusBar->IsOpen()) playerStatusInstance_->Manager()->CloseScreen(statusBar, true);
    EnterLevel(*world_, level);
    co_return;
  }
  // May be called long after this routine has ended. That works because the world's pointer is
  // copied and level refers to the object in the world's list, not to something in the routine's
  // own frame.
  const auto play = [this, world = world_, &level](const std::shared_ptr<kvlib::MissionState>&) {
    EnterLevel(*world, level);
  };
  Manager()->OpenScreen(uiInstance_->Screens().Get<UIBoostersScreen>(),
                        UIBoosterScreenData(this, world_, level.LevelIndex(), play), true);
}

void UIWorldMapDetailsScreen::EnterLevel(World& world, Level& level) {
  // The level is made the current one before the scene change is asked for, so that what the
  // change sets off finds the new one.
  LevelController::Instance()->UpdateCurrentLevel(&world, &level);
  sceneTransitionController_->OnLevelSelected(level, nullptr);
}

}  // namespace KTV
