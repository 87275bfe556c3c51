/*
 * Shows one island of the arcade map and leads from there into a level. OnEnter keeps the screen
 * data, which then decides what panel is filled, what OnExit winds up and what world is entered.
 * Arena and challenges are filled at once, while a mission waits for a state that arrives later,
 * with visit_ telling a wanted answer from a stale one. Play first closes the screen; the level
 * starts from the event that reports the end of that closing animation, by way of the boosters
 * screen unless it is a challenge.
 */
#include "ui/home/arcade/UIArcadeMapDetailsScreen.h"

#include "GCore/core/FBManager.h"
#include "GCore/core/GCore.h"
#include "GCore/core/LevelBinder.h"
#include "GCore/core/MissionState.h"
#include "GCore/core/RejimManager.h"
#include "base/Log.h"
#include "engine/ui/CanvasGroup.h"
#include "game/framework/BoosterController.h"
#include "game/framework/EventsController.h"
#include "game/framework/LevelController.h"
#include "game/framework/TimeController.h"
#include "game/framework/scenes/SceneTransitionController.h"
#include "game/levels/Level.h"
#include "ui/framework/ScreenTweenAnimationInfo.h"
#include "ui/framework/UIErrorMessagePopupScreen.h"
#include "ui/framework/UIInstancePlayerStatus.h"
#include "ui/framework/widgets/LoadingPanel.h"
#include "ui/home/UIPlayerStatusScreen.h"
#include "ui/home/arcade/ArenaContainer.h"
#include "ui/home/arcade/ChallangesContainer.h"
#include "ui/home/arcade/UIArcadeMapScreen.h"
#include "ui/home/entry/UIBoostersScreen.h"
#include "ui/home/leaderboard/UILeaderboardPopupScreen.h"
#include "ui/home/map/Map.h"
#include "ui/home/missions/DailyTaskContainer.h"
#include "ui/home/missions/WeeklyTaskContainer.h"

namespace KTV {

constexpr float FADE_DURATION = 0.3f, PLAY_FADE_DURATION = 0.15f;

void describe(engine::Type<UIArcadeMapDetailsScreen>& type) {
  using T = UIArcadeMapDetailsScreen;
  type.base<UIBaseMainScreen>();
  type.field("arenaContainer", &T::arenaContainer_).fromChildren().required();
  type.field("challangesContainer", &T::challangesContainer_).fromChildren().required();
  type.field("dailyTaskContainer", &T::dailyTaskContainer_).fromChildren().required();
  type.field("weeklyTaskContainer", &T::weeklyTaskContainer_).fromChildren().required();
  type.field("screenLoadingPanel", &T::screenLoadingPanel_).required();
  // Not required, so OnEnter checks it for null before use.
  type.field("tutorialTapObj", &T::tutorialTapObj_);
  type.field("playButtons", &T::playButtons_);
  // Bound in place of OnPlayButtonPressed, so that a press arrives with isForced false and has to
  // pass MayLeave.
  type.method("OnUIPlayButtonPressed", &T::OnUIPlayButtonPressed);
  type.method("OnHomeScreenClick", &T::OnHomeScreenClick);
  type.method("OpenLeaderboard", &T::OpenLeaderboard);
}
static engine::Registered<UIArcadeMapDetailsScreen> registered;

// Reads screenData_ anew at each call, so the answer changes with the next OnEnter. Callers also
// use the null as their test for "this is no mission".
MissionTaskContainer* UIArcadeMapDetailsScreen::MissionContainer() const {
  if (screenData_.IsDailyChallenge()) return dailyTaskContainer_;
  if (screenData_.IsWeeklyChallenge()) return weeklyTaskContainer_;
  return nullptr;
}

// The container's own object must carry a CanvasGroup, since the pointer is dereferenced at once.
static engine::CanvasGroup& GroupOf(const MissionTaskContainer& container) {
  return *container.object().get<engine::CanvasGroup>();
}

// Into the fight, when it is open.
engine::Object* UIArcadeMapDetailsScreen::beginningForKeys() const {
  // The first active button in the order of the list wins; with none active, or an empty list, the
  // base class chooses.
  const auto shown = std::find_if(playButtons_.begin(), playButtons_.end(),
                                  [](const engine::Object* each) { return each->isActive(); });
  return shown == playButtons_.end() ? UIBaseMainScreen::beginningForKeys() : *shown;
}

// --- coming ---

void UIArcadeMapDetailsScreen::OnEnter(const std::any& data) {
  UIBaseMainScreen::OnEnter(data);
  screenData_ = NeededData<UIArcadeMapDetailsScreenData>(data);
  currentMissionState_ = nullptr;
  errorLoadingDailyTask_ = false;
  // Makes answers to earlier requests stale. From 0, the first visit is 1, its exit makes 2 and
  // the next visit is 3, so an answer that still carries 1 is dropped.
  ++visit_;
  // The panel of the last visit may still be active; hiding all four first leaves just the one
  // that is switched on below.
  HideContainers();
  // A visit that ended while loading never stopped the panel itself, because its answer returns
  // before it gets to StopLoading.
  screenLoadingPanel_->StopLoading();
  if (tutorialTapObj_) tutorialTapObj_->setActive(false);
  if (screenData_.IsArena()) return ShowArena();
  if (screenData_.IsChallenges()) return ShowChallenges();
  if (MissionContainer()) return LoadMission();
  base::Log::error("Not Implemented Yet!");
}

void UIArcadeMapDetailsScreen::HideContainers() const {
  for (const engine::Component* each : std::initializer_list<engine::Component*>{
           arenaContainer_, challangesContainer_, dailyTaskContainer_, weeklyTaskContainer_}) {
    each->object().setActive(false);
  }
}

void UIArcadeMapDetailsScreen::ShowArena() const {
  // Relies on a newest arena level being there, as the pointer is turned into a reference without
  // a test.
  kvlib::LevelBinder& binder = *kvlib::GCore::get().getNewestLevelForType(kvlib::LevelType::Arena);
  arenaContainer_->object().setActive(true);
  const size_t count = LevelController::Instance()->ArenaWorld()->Levels().size();
  arenaContainer_->OnScreenEnter(binder.getIndex(), static_cast<int>(count), binder);
}

void UIArcadeMapDetailsScreen::ShowChallenges() const {
  kvlib::LevelBinder& binder = *kvlib::GCore::get().getNewestLevelForType(kvlib::LevelType::Challenge);
  challangesContainer_->object().setActive(true);
  // The binder's index is used in the world's own list, so the two must match; at() throws when
  // the index lies outside.
  const std::vector<Level*>& levels = LevelController::Instance()->ChallengesWorld()->Levels();
  challangesContainer_->OnScreenEnter(binder.getIndex(), static_cast<int>(levels.size()),
                                      levels.at(static_cast<size_t>(binder.getIndex()))->LevelObjective(), binder);
}

// The container is active and entered before its data is there, but stays at alpha 0 until the
// answer has filled it. The answer either fades it in or ends in OnMissionError.
void UIArcadeMapDetailsScreen::LoadMission() {
  MissionTaskContainer& container = *MissionContainer();
  container.object().setActive(true);
  container.OnScreenEnter(screenData_.IsDeepLink);
  screenLoadingPanel_->StartLoadingWithColor(LoadingPanel::LoadingColor::LC_WHITE);
  GroupOf(container).setAlpha(0);
  const auto mission = screenData_.IsDailyChallenge() ? kvlib::MissionType::Daily : kvlib::MissionType::Weekly;
  // The answer may come after the screen has closed, been opened again for another mission or gone
  // altogether. That is why the callback holds a Ref and the number of the visit that asked.
  kvlib::GCore::get().getFBManager().loadState(
      mission, [self = base::Ref(this), visit = visit_](std::shared_ptr<kvlib::MissionState> state, bool mustPay,
                                                        kvlib::PurchaseCurrency currency, int price) {
        // Must stay ahead of everything else: past this point MissionContainer() is taken to be
        // the panel that asked, and it would be null if the screen now showed the arena.
        if (!self || visit != self->visit_ || !self->IsOpen()) return;
        // Kept even when null, which leaves OpenLeaderboard without effect.
        self->currentMissionState_ = state;
        if (!state) return self->OnMissionError();
        MissionTaskContainer& shown = *self->MissionContainer();
        shown.InitWithMissionState(state, mustPay, currency, price);
        self->screenLoadingPanel_->StopLoading();
        engine::tweenAlpha(GroupOf(shown), 1, FADE_DURATION).unscaled(TimeController::DevIgnoreUITimeScale);
      });
}

// With another screen on top there is no popup and no flag, just the end of the loading panel.
// Otherwise the popup takes the focus, and closing it brings OnFocusGained, which goes back.
void UIArcadeMapDetailsScreen::OnMissionError() {
  screenLoadingPanel_->StopLoading();
  if (!Manager()->IsScreenOnTop(this)) return;
  UIErrorMessagePopupScreen::Instance()->OpenWithNoAnswerMessage();
  errorLoadingDailyTask_ = true;
}

void UIArcadeMapDetailsScreen::OnFocusGained() {
  UIBaseMainScreen::OnFocusGained();
  if (errorLoadingDailyTask_) PerformBack();  // there is nothing to see here
}

void UIArcadeMapDetailsScreen::ReloadCards() {
  challangesContainer_->ReloadCards();
  dailyTaskContainer_->ReloadCards();
}

void UIArcadeMapDetailsScreen::OpenLeaderboard() {
  if (!currentMissionState_) return;  // whose best would they be?
  Manager()->OpenScreen(uiInstance_->Screens().Get<UILeaderboardPopupScreen>(), currentMissionState_, true);
}

// --- going ---

void UIArcadeMapDetailsScreen::OnExit() {
  UIBaseMainScreen::OnExit();
  // Raised here as well as in OnEnter, so that a mission answer can't fill a panel that is already
  // fading out.
  ++visit_;
  kvlib::GCore::get().cancelRewardLoad();
  if (screenData_.IsChallenges()) challangesContainer_->OnScreenExit();
  MissionTaskContainer* mission = MissionContainer();
  if (!mission) return;
  mission->OnScreenExit();
  // Only the fade starts here; the container gets OnScreenExitAnimCompleted once the whole exit
  // animation is over.
  engine::tweenAlpha(GroupOf(*mission), 0, ScreenTweenAnimationInfo()->HideDurationPerItem())
      .unscaled(TimeController::DevIgnoreUITimeScale);
}

void UIArcadeMapDetailsScreen::OnExitAnimationCompleted() {
  UIBaseMainScreen::OnExitAnimationCompleted();
  if (MissionTaskContainer* mission = MissionContainer()) mission->OnScreenExitAnimCompleted();
  dailyTaskContainer_->OnScreenExit();
  // The map hears of the closing twice on the way back: with false from PerformBack before it
  // starts, and with true here when it has ended. A map that is changing state is left alone.
  if (Map* map = Map::GetMap(); map && !map->InStateTransition()) map->CloseMapDetails(true);
}

void UIArcadeMapDetailsScreen::PerformBack() {
  Map* map = Map::GetMap();
  // Without a map the screen can still be closed; a map in the middle of a transition blocks the
  // way back.
  if (!IsInteractable() || (map && map->InStateTransition())) return;
  if (map) map->CloseMapDetails(false);
  CloseSelf();
}

bool UIArcadeMapDetailsScreen::MayLeave() const {
  const Map* map = Map::GetMap();
  // Stricter than the test in PerformBack: home and play also change the scene, so the transition
  // controller has to be ready too.
  return IsInteractable() && !(map && map->InStateTransition()) && sceneTransitionController_->CanStartTransition();
}

void UIArcadeMapDetailsScreen::OnHomeScreenClick() {
  if (!MayLeave()) return;
  UIArcadeMapScreen* map = uiInstance_->Screens().Get<UIArcadeMapScreen>();
  // The rest waits for the map's callback: both screens are closed and the status bar is prepared
  // before the controller is told to open the home screen.
  map->CloseMap(0, [this, map] {
    CloseSelf();
    if (map->IsOpen()) Manager()->CloseScreen(map, true);
    playerStatusInstance_->Screens().Get<UIPlayerStatusScreen>()->OnPreOpenHomeScreen();
    sceneTransitionController_->OnOpenHomeScreen();
  });
}

// --- into a level ---

void UIArcadeMapDetailsScreen::OnPlayButtonPressed(bool isForced) {
  // A forced call skips the test, so it can come while a transition runs; ActuallyStartLevel waits
  // for that to end.
  if (!isForced && !MayLeave()) return;
  // Subscribed before CloseSelf, so that the end of the animation can't be missed.
  ScreenManagerBase::OnCloseScreenAnimationEnded.add(base::method<&UIArcadeMapDetailsScreen::OnPlayLevel>(this));
  CloseSelf();
  UIArcadeMapScreen* map = uiInstance_->Screens().Get<UIArcadeMapScreen>();
  if (!map->IsOpen()) return;
  Manager()->CloseScreen(map, true);
  map->CloseMap(PLAY_FADE_DURATION, {});
}

void UIArcadeMapDetailsScreen::OnPlayLevel(ScreenBase* screen) {
  // The event is shared by the screens and reports others too, such as the map screen closed by
  // the same press.
  if (screen != this) return;
  // Without this, the next plain way back out of this screen would start a level as well.
  ScreenManagerBase::OnCloseScreenAnimationEnded.remove(base::method<&UIArcadeMapDetailsScreen::OnPlayLevel>(this));
  start(ActuallyStartLevel());
}

// Who chooses a mission here has chosen its mode, too.
static void ChooseMode(kvlib::RejimManager::RejimiType mode) {
  kvlib::RejimManager& modes = kvlib::GCore::get().getRejimManager();
  // The event goes out only on a real change, and after the new mode is set, so listeners who ask
  // for the current mode get the new one.
  if (modes.getCurrentRejim() == mode) return;
  modes.setCurrentRejim(mode);
  EventsController::TriggerOnRejimChangeEvent(mode);
}

// The last step of both ways into a level: straight from ActuallyStartLevel for challenges,
// through the boosters screen's callback for the rest. The level is made current before the
// controller hears of it.
void UIArcadeMapDetailsScreen::EnterLevel(World* world, Level* level, ARCADE_DL_TYPE from,
                                          std::shared_ptr<kvlib::MissionState> mission) {
  LevelController::Instance()->UpdateCurrentLevel(world, level);
  sceneTransitionController_->OnLevelSelected(*level, std::move(mission));
  sceneTransitionController_->SetWayBack(from);
}

engine::Routine UIArcadeMapDetailsScreen::ActuallyStartLevel() {
  // The closing animation of this screen is over, but the map or another screen may still be
  // moving. Checked again each frame, then one more frame is let pass.
  co_await engine::waitWhile(
      [this] { return !sceneTransitionController_->CanStartTransition() || Manager()->IsAnyScreenAnimating(); });
  co_await engine::nextFrame();
  LevelController& levels = *LevelController::Instance();
  const auto newest = [](kvlib::LevelType type) {
    return static_cast<size_t>(kvlib::GCore::get().getNewestLevelForType(type)->getIndex());
  };
  using From = ARCADE_DL_TYPE;
  // Challenges skip the boosters screen, so the status bar is closed here and the level entered
  // directly. The mission state handed on is null, as OnEnter cleared it and LoadMission doesn't
  // run for challenges.
  if (screenData_.IsChallenges()) {
    ScreenManagerBase& status = *playerStatusInstance_->Manager();
    UIPlayerStatusScreen* statusBar = status.Screens().Get<UIPlayerStatusScreen>();
    if (status.IsScreenOpen(statusBar)) status.CloseScreen(statusBar, true);
    World* challenges = levels.ChallengesWorld();
    EnterLevel(challenges, challenges->Levels().at(newest(kvlib::LevelType::Challenge)), From::ADL_CHALLANGE,
               currentMissionState_);
    co_return;
  }
  const bool isDaily = screenData_.IsDailyChallenge();
  // Arena takes its newest level, missions the first one of their world. A weekly mission, for
  // example, gives DefenseWorld, level 0, ADL_WEEKLY and DefendYourHome, with vehicles enabled and
  // no booster disabled.
  World* world = screenData_.IsArena() ? levels.ArenaWorld() : isDaily ? levels.EndlessWorld() : levels.DefenseWorld();
  Level* level = world->Levels().at(screenData_.IsArena() ? newest(kvlib::LevelType::Arena) : 0);
  const From from = screenData_.IsArena() ? From::ADL_ARENA : isDaily ? From::ADL_DAILY : From::ADL_WEEKLY;
  // The arena leaves the chosen mode as it is.
  if (!screenData_.IsArena()) ChooseMode(isDaily ? Mode::EnemyTerritories : Mode::DefendYourHome);
  // Runs when the boosters screen calls it, not now. The mission that enters the level is the one
  // given to the callback; the record carries the current state there.
  UIBoosterScreenData record(this, from, [this, world, level, from](std::shared_ptr<kvlib::MissionState> mission) {
    EnterLevel(world, level, from, std::move(mission));
  });
  record.selectedWorld = world;
  record.selectedLevel = level->LevelIndex();
  record.vehiclesEnabled = !isDaily;
  record.missionState = currentMissionState_;
  // Besides the vehicles switched off above, a daily mission goes without these two boosters.
  if (isDaily) record.disabledBoosters = {BoosterController::DRONE, BoosterController::TURRET};
  Manager()->OpenScreen(uiInstance_->Screens().Get<UIBoostersScreen>(), record, true);
}

}  // namespace KTV
