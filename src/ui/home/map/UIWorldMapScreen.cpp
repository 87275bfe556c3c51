/*
 * Loads the campaign's map and, once it is there, decides where it travels: to a level the opener
 * asked for, to the latest one, or nowhere. The wish lives in mapScreenData_ from OnEnter to
 * OnExit, so it holds for one opening only. If an island is just being unlocked, a routine waits
 * for that before it travels. The focus methods fade the screen's own controls out and in as other
 * screens cover it and go.
 */
#include "ui/home/map/UIWorldMapScreen.h"

#include "engine/tween/Tween.h"
#include "engine/ui/CanvasGroup.h"
#include "engine/ui/Label.h"
#include "game/framework/LevelController.h"
#include "game/framework/TimeController.h"
#include "game/framework/scenes/SceneTransitionController.h"
#include "game/levels/Level.h"
#include "ui/framework/ScreenManagerBase.h"
#include "ui/home/arcade/UIArcadeMapScreen.h"
#include "ui/home/map/Map.h"

namespace KTV {

constexpr float NEW_ISLAND_DURATION = 0.8f, CONTROLS_DURATION = 0.15f;

void describe(engine::Type<UIWorldMapScreen>& type) {
  using T = UIWorldMapScreen;
  type.base<UIMapScreen>();
  type.field("controls", &T::controls_);
  type.field("nextText", &T::nextText_);
  type.field("nextStr", &T::nextStr_);
  type.method("OnGoOnButtonPressed", &T::OnGoOnButtonPressed);
  type.method("OnArcadeButtonPressed", &T::OnArcadeButtonPressed);
}
static engine::Registered<UIWorldMapScreen> registered;

engine::Sprite* UIWorldMapScreen::MapOverlay() const {
  const Map* map = HasMap() ? Map::GetMap() : nullptr;
  return map ? map->Overlay() : nullptr;
}

void UIWorldMapScreen::OnEnter(const std::any& data) {
  UIBaseMainScreen::OnEnter(data);
  // Opened without such data, mapScreenData_ stays empty, and OnMapLoadedComplete then travels to
  // the latest level.
  if (const MapScreenData* record = DataAs<MapScreenData>(data)) mapScreenData_ = *record;
  LoadMap(UIAssetType::MAP_CONTAINER);
}

void UIWorldMapScreen::OnMapLoadedComplete() {
  UIMapScreen::OnMapLoadedComplete();
  Map& map = *Map::GetMap();
  map.Initalize(true, false, false, false, false);
  ShowNextLevel(map.PlayButtonLevel());
  sceneTransitionController_->OnMapOpened();
  // A wished world comes first, at once or after the unlocking; then ShouldStopDeepLink, which
  // stays put and allows input. A record without a world, such as {nullptr, 0, true}, reaches the
  // last branch but isn't sent to the latest level: only a missing record is.
  if (mapScreenData_ && mapScreenData_->deeplinkWorld && map.IsInUnlockAnimation) {
    UpdateInteractableState(false, false);
    start(GoThereOnceOpened());
  } else if (mapScreenData_ && mapScreenData_->deeplinkWorld) {
    map.DeepLinkToWorld(*mapScreenData_->deeplinkWorld, mapScreenData_->deeplinkLevelIx,
                        !mapScreenData_->isFromHomeScreen);
  } else if (map.ShouldStopDeepLink) {
    UpdateInteractableState(true, true);
  } else {
    UpdateInteractableState(false, false);
    if (!mapScreenData_) map.DeepLinkToLatest();
  }
  // Holds for one loading, whichever branch was taken.
  map.ShouldStopDeepLink = false;
}

// He has won an act for this: a new island opens before his eyes.
engine::Routine UIWorldMapScreen::GoThereOnceOpened() {
  co_await engine::waitWhile([] { return Map::GetMap() && Map::GetMap()->IsInUnlockAnimation; });
  // Counted in real time, so a changed game speed doesn't stretch or shorten the pause.
  co_await engine::realSeconds(NEW_ISLAND_DURATION);
  // Both waits give the player time to leave. OnExit empties mapScreenData_, so it has to be
  // tested again before it is read.
  if (!IsOpen() || !mapScreenData_ || !Map::GetMap()) co_return;
  Map::GetMap()->DeepLinkToWorld(*mapScreenData_->deeplinkWorld, mapScreenData_->deeplinkLevelIx,
                                 !mapScreenData_->isFromHomeScreen);
}

void UIWorldMapScreen::ShowNextLevel(const Level* level) const {
  if (!nextText_ || !level) return;
  const World* world = LevelController::Instance()->GetWorldById(level->LevelBinderInterface()->getWorldId());
  // With a total index of 0 the player reads level 1.
  nextText_->setText(nextStr_.format(world->DisplayName().get(), level->LevelTotalIndex() + 1));
}

void UIWorldMapScreen::OnGoOnButtonPressed() {
  if (IsInteractable() && HasMap()) Map::GetMap()->DeepLinkToLatest();
}

void UIWorldMapScreen::OnArcadeButtonPressed() {
  if (!MayLeave()) return;
  // The exchange of the two screens is left to CloseMap's callback and isn't done in the click
  // itself.
  CloseMap(0, [this] {
    Manager()->ToggleScreen(this, uiInstance_->Screens().Get<UIArcadeMapScreen>(), UIArcadeMapScreen::News(), true);
  });
}

// An island that is seen from near brings its own, in the same places.
void UIWorldMapScreen::ShowControls(bool shown) const {
  for (engine::CanvasGroup* each : controls_) {
    engine::tweenAlpha(*each, shown ? 1 : 0, CONTROLS_DURATION).unscaled(TimeController::DevIgnoreUITimeScale);
  }
}

// Those that an island's own have replaced don't come back for the moment in which both screens go.
engine::Tween UIWorldMapScreen::GetFadeTweener(engine::CanvasGroup& group, bool useShowSettings) {
  // Read before the base class builds its fade, which may touch the alpha. Controls that
  // ShowControls has faded to 0 then start their fade-out at 0 and don't flash up.
  const float shown = group.alpha();
  const engine::Tween fade = UIMapScreen::GetFadeTweener(group, useShowSettings);
  return useShowSettings ? fade : fade.from(shown);
}

void UIWorldMapScreen::OnFocusGained() {
  UIMapScreen::OnFocusGained();
  if (!IsAnimating) ShowControls(true);  // else they come with the screen
}

void UIWorldMapScreen::OnFocusLost() {
  UIMapScreen::OnFocusLost();
  // Only a screen that is covered but still open hides them here; one that closes takes them along
  // in its own fade.
  if (IsOpen()) ShowControls(false);
}

void UIWorldMapScreen::OnExit() {
  // GoThereOnceOpened takes an empty record as the sign to give up.
  mapScreenData_.reset();
  UIMapScreen::OnExit();
}

}  // namespace KTV
