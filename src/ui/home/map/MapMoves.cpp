// How the map comes near to an island and goes back, and what light lies on it.
#include "engine/core/Type.h"
#include "engine/render/Material.h"
#include "engine/render/Sprite.h"
#include "game/framework/TimeController.h"
#include "game/framework/input/InputController.h"
#include "game/levels/World.h"
#include "ui/framework/ScreenData.h"
#include "ui/framework/UIInstanceMain.h"
#include "ui/home/arcade/UIArcadeMapDetailsScreen.h"
#include "ui/home/arcade/UIArcadeMapScreen.h"
#include "ui/home/map/Map.h"
#include "ui/home/map/MapCanvas.h"
#include "ui/home/map/MapObject.h"
#include "ui/home/map/MapObjectLevels.h"
#include "ui/home/map/MapObjectShaker.h"
#include "ui/home/map/MapObjectState.h"
#include "ui/home/map/MapRewardShow.h"
#include "ui/home/map/UIWorldMapDetailsScreen.h"
#include "ui/home/map/UIWorldMapScreen.h"

namespace KTV {

namespace {

// Seconds of a way into an island.
constexpr float ZOOM_DELAY = 0.8f, ZOOM_DURATION = 0.45f, DETAIL_DELAY = 0.2f, STATE_DURATION = 0.15f;

// Gives the tweens started here the same clock flag, so that the parts of one way keep step.
engine::Tween onUiClock(engine::Tween tween) { return tween.unscaled(TimeController::DevIgnoreUITimeScale); }

}  // namespace

// Looked up at each call by the kind of map; the ways below ask whether this screen is open before
// they go on to the details.
UIMapScreen* Map::MapScreen() const {
  const ScreenRegistry& screens = uiInstanceMain_->Screens();
  if (IsArcade()) return screens.Get<UIArcadeMapScreen>();
  return screens.Get<UIWorldMapScreen>();
}

UIBaseMainScreen* Map::MapDetailsScreen() const {
  const ScreenRegistry& screens = uiInstanceMain_->Screens();
  if (IsArcade()) return screens.Get<UIArcadeMapDetailsScreen>();
  return screens.Get<UIWorldMapDetailsScreen>();
}

// --- into an island ---

void Map::OnMapObjectClick(MapObject* mapObject, bool isDeepLink, bool isInstant) {
  // Arcade islands may come without levels or world, so the lack of a world stops only a campaign
  // map. An unavailable island still takes presses, and this is where they end.
  const bool hasWorld = mapObject->MapObjectLevels() && mapObject->MapObjectLevels()->World();
  if (inStateTransition_ || mapCanvas_->IsMapZoomed()) return;
  if (mapType_ == MapType::MAP_TYPE_CAMPAIGN && !hasWorld) return;
  selectedMapObject_ = mapObject;
  ReloadIslandState(mapObject);
  // Set before the delay begins: a second click within the first 0.8 seconds would otherwise start
  // another way. It stays set until the details screen has opened or the way back has ended.
  inStateTransition_ = true;
  MapObjectShaker* shaker = mapObject->UnlockedState()->Shaker();
  if (shaker && !isDeepLink) shaker->AnimateRewardImage({});  // an answer to the press, until the way begins

  // For a press, zoom and dimming begin at 0.8 s, the details at 1.0 s, and the zoom ends at 1.25
  // s. An instant way puts all of them at 0. The old looks take 0.15 s to go, so they are gone at
  // 0.95 s, before the details come.
  const float start = isInstant ? 0 : ZOOM_DELAY, hiding = isDeepLink ? 0 : STATE_DURATION;
  const engine::Sequence sequence = engine::sequence();
  sequence.insert(start, mapCanvas_->ZoomToPoint(mapObject->PivotPoint(), isInstant ? 0 : ZOOM_DURATION, {}));
  sequence.callAt(start, [this, mapObject, hiding, isInstant] {
    AnimateMapColors(true, MAP_ANIM_DURATION, isInstant);
    // The chosen island is left out here because it gets its own change to STATE_NONE on the next
    // line; from there it goes on to STATE_DETAIL.
    HideMapObjects(mapObject, hiding);
    mapObject->TransitionToState(MapObject::ObjectState::STATE_NONE, hiding, true);
  });
  sequence.callAt(start + (isInstant ? 0 : DETAIL_DELAY),
                  [this, mapObject, isInstant] { OpenMapDetails(mapObject, isInstant ? 0 : STATE_DURATION); });
  // If the map screen was closed on the way, OpenMapDetails has done nothing and the map would
  // stay zoomed with inStateTransition_ set. The way back must be instant, as CloseMapDetails
  // refuses any other during a transition.
  sequence.onComplete([this] {
    OnCompleteZoomInSequence();
    if (!MapScreen()->IsOpen()) CloseMapDetails(true);
  });
  onUiClock(sequence.owner(*this));
}

void Map::OpenMapDetails(MapObject* mapObject, float duration) {
  if (!MapScreen()->IsOpen()) return;
  if (MapRewardShow* rewards = Rewards()) rewards->Show();
  mapObject->TransitionToState(MapObject::ObjectState::STATE_DETAIL, duration, true);
  // Removing before adding keeps a single subscription. It is made before OpenScreen, so that an
  // opening that ends at once is heard as well.
  StopListening();
  ScreenManagerBase::OnOpenScreenAnimationEnded.add(base::method<&Map::OpenScreenCompleted>(this));
  // The arcade details screen serves several modes and is told which one; the campaign screen gets
  // an empty value.
  const std::any data = IsArcade() ? UIArcadeMapDetailsScreenData(mapObject->ArcadeType(), false) : std::any();
  uiInstanceMain_->Manager()->OpenScreen(MapDetailsScreen(), data, true);
}

void Map::OpenScreenCompleted(ScreenBase* screen) {
  // The event is static and tells of other screens too. Only the details screen ends the
  // transition, takes the overlay away and drops the subscription.
  if (screen != MapDetailsScreen()) return;
  overlay_->object().setActive(false);
  inStateTransition_ = false;
  StopListening();
}

void Map::StopListening() {
  ScreenManagerBase::OnOpenScreenAnimationEnded.remove(base::method<&Map::OpenScreenCompleted>(this));
}

// Ends both ways. After the way in the map is zoomed, so the selection and its material stay.
// After the way back it isn't, and the island returns to the shared material before it is
// forgotten.
void Map::OnCompleteZoomInSequence() {
  if (InputController* input = InputController::Instance()) input->RemoveBackInputBlocker(*this);
  mapColors_ = {};
  if (mapCanvas_->IsMapZoomed() || !selectedMapObject_) return;
  selectedMapObject_->MapObjectRenderer()->setMaterial(defaultMaterial_);
  selectedMapObject_ = nullptr;
}

// --- and back ---

void Map::CloseMapDetails(bool isInstant) {
  if (!selectedMapObject_) return;  // it is back already
  // An instant close may cut into a running way; an animated one has to wait until
  // inStateTransition_ is cleared.
  if (inStateTransition_ && !isInstant) return;
  inStateTransition_ = true;
  // An opening that ends late would otherwise clear inStateTransition_ in the middle of the way
  // back.
  StopListening();
  overlay_->object().setActive(false);
  const engine::Sequence sequence = engine::sequence();
  sequence.insert(0, AnimateMapColors(false, MAP_ANIM_DURATION, isInstant));
  sequence.insert(0, selectedMapObject_->DeselectMapObject(isInstant, MAP_ANIM_DURATION));
  sequence.insert(0, mapCanvas_->ZoomOut({}, MAP_ANIM_DURATION, isInstant));
  // Passes over the selected island, which DeselectMapObject already brings back. These changes
  // run beside the sequence, which doesn't wait for them.
  ShowOtherMapObjects(true, MAP_ANIM_DURATION);
  sequence.onComplete([this] {
    // Must come before the selection is cleared, since it needs the island to give its material
    // back.
    OnCompleteZoomInSequence();
    selectedMapObject_ = nullptr;
    inStateTransition_ = false;
  });
  onUiClock(sequence.owner(*this));
}

engine::Tween Map::HideMapObjects(const MapObject* except, float duration) {
  const engine::Sequence sequence = engine::sequence();
  for (MapObject* each : AllMapObjects()) {
    if (each != except) sequence.insert(0, each->ToggleMapContent(true, duration, true));
  }
  return onUiClock(sequence.owner(*this));
}

void Map::ShowOtherMapObjects(bool animated, float duration) {
  for (MapObject* each : AllMapObjects()) {
    if (each != selectedMapObject_) each->ToggleMapContent(false, duration, animated);
  }
}

// --- ways that others ask for ---

void Map::DeepLinkToLatest() {
  // Searches from the end, so with worlds 0 to 3 open and 4 locked it finds the island of world 3.
  // If none is open, nothing happens.
  const auto latest = std::find_if(mapObjects_.rbegin(), mapObjects_.rend(), [](const WorldToMapObjectData& each) {
    const World* world = each.mapObject->MapObjectLevels()->World();
    return world && !world->IsLocked();
  });
  if (latest != mapObjects_.rend()) DeepLinkToSpecific(latest->mapObject);
}

void Map::DeepLinkToWorld(World& world, int levelIx, bool isInstnat) {
  const auto island = std::find_if(mapObjects_.rbegin(), mapObjects_.rend(),
                                   [&](const WorldToMapObjectData& each) { return each.worldID == world.getId(); });
  if (island == mapObjects_.rend()) return;
  DeepLink(island->mapObject, isInstnat);
  // The click may have been refused, for instance during another transition. The level is passed
  // on only if this world is really the selected one.
  if (SelectedWorld() == &world) UpdateSelectedLevel(levelIx);
}

void Map::DeepLinkToSpecific(MapObject* mapObject) {
  if (mapObject) DeepLink(mapObject, false);
}

// The overlay goes with the way that it covers: none for one that isn't begun.
void Map::DeepLink(MapObject* mapObject, bool isInstant) {
  OnMapObjectClick(mapObject, true, isInstant);
  if (selectedMapObject_ == mapObject && inStateTransition_) overlay_->object().setActive(true);
}

void Map::DeepLinkToArcade(MapObject* mapObject) {
  if (mapType_ == MapType::MAP_TYPE_ARCADE) OnMapObjectClick(mapObject, true, false);
}

// --- light ---

void Map::onEnable() { SetMapObjectsMaterial(defaultMaterial_); }

void Map::onDisable() {
  // The tweens are stopped before the coefficients go back to 0; a running one would write its own
  // value over them. The materials are shared, so what is left in them would show on each island
  // that uses them.
  mapColors_.kill();
  highlight_.kill();
  SetMapObjectsMaterial(defaultMaterial_);
  defaultMaterial_->set(MATERIAL_LERP_COEF_NAME, 0);
  selectedMaterial_->set(MATERIAL_HIGHLIGHT_LERP_COEF_NAME, 0);
}

void Map::SetMapObjectsMaterial(engine::Material* material) {
  for (const MapObject* each : AllMapObjects()) each->MapObjectRenderer()->setMaterial(material);
  for (engine::Sprite* each : staticObjects_) each->setMaterial(material);
}

engine::Tween Map::AnimateMapColors(bool zoomIn, float duration, bool isInstant) {
  mapColors_.kill();
  // The chosen island changes to the other material, so that the dimming of defaultMaterial_
  // doesn't reach it.
  if (zoomIn && selectedMapObject_) selectedMapObject_->MapObjectRenderer()->setMaterial(selectedMaterial_);
  const auto dim = [this, zoomIn](float t) {
    // With t at 0.25 the way in has a quarter of maxLerpCoef_, and the way back still has three
    // quarters.
    defaultMaterial_->set(MATERIAL_LERP_COEF_NAME, maxLerpCoef_ * (zoomIn ? t : 1 - t));
  };
  mapColors_ = onUiClock(engine::tweenValue(0.0f, 1, isInstant ? 0 : duration, dim).owner(*this));
  return mapColors_;
}

void Map::OnMapObjectHighlight(MapObject* mapObject, bool highlight) {
  if (mapObject->IsHighlighted) return;
  mapObject->IsHighlighted = true;
  mapObject->MapObjectRenderer()->setMaterial(selectedMaterial_);
  if (highlight) AnimateHighlightColors(true, {});
}

void Map::OnMapObjectDehighlight(MapObject* mapObject) {
  if (!mapObject->IsHighlighted) return;
  mapObject->IsHighlighted = false;
  AnimateHighlightColors(false, [this, mapObject] {
    // On a click the island has become the selected one by the time the fade ends, and keeps
    // selectedMaterial_ for the zoom. After a press that led to no selection it gets the shared
    // material back.
    if (mapObject != selectedMapObject_) mapObject->MapObjectRenderer()->setMaterial(defaultMaterial_);
  });
}

engine::Tween Map::AnimateHighlightColors(bool isSelected, Action onComplete) {
  highlight_.complete();  // the island that is left gets its own colours back
  const auto glow = [this, isSelected](float t) {
    selectedMaterial_->set(MATERIAL_HIGHLIGHT_LERP_COEF_NAME, maxHighlightCoef_ * (isSelected ? t : 1 - t));
  };
  highlight_ = onUiClock(engine::tweenValue(0.0f, 1, HIGHLIGHT_ANIM_DURATION, glow).owner(*this));
  highlight_.onComplete(std::move(onComplete));
  return highlight_;
}

void Map::StopAllShakers() {
  for (MapObjectShaker* shaker : {arenaShaker_, challangesShaker_}) {
    if (shaker) shaker->StopShakeAnimation();
  }
}

}  // namespace KTV
