/*
 * Loads, shows, hides and unloads the map that belongs to a screen. LoadMap either shows the map
 * at hand or asks the asset loader, whose answer arrives in OnMapLoaded; both ways end in
 * OnMapLoadedComplete. Leaving only turns the camera off and keeps the map, while UnloadMap
 * destroys it. mapContainer_ tells which of these states holds.
 */
#include "ui/home/map/UIMapScreen.h"

#include "game/framework/TimeController.h"
#include "game/framework/input/DragCorrector.h"
#include "game/framework/pools/PoolManager.h"
#include "game/framework/scenes/SceneTransitionController.h"
#include "ui/framework/UIInstanceMain.h"
#include "ui/framework/widgets/UIAsset.h"
#include "ui/framework/widgets/UIAssetLoaderBase.h"
#include "ui/home/map/Map.h"
#include "ui/home/map/MapContainer.h"

namespace KTV {

void describe(engine::Type<UIMapScreen>& type) {
  using T = UIMapScreen;
  type.base<UIBaseMainScreen>();
  type.field("assetLoader", &T::assetLoader_).fromChildren().required();
  type.field("mapParent", &T::mapParent_);
}

static void SetDragCorrected(bool corrected) {
  // There may be no corrector at all, and then nothing is to be switched.
  if (DragCorrector* corrector = DragCorrector::Instance()) corrector->setEnabled(corrected);
}

bool UIMapScreen::MayLeave() const {
  // The map is only asked when this screen has one; without it only the other two conditions
  // count.
  const Map* map = mapContainer_ ? Map::GetMap() : nullptr;
  return IsInteractable() && sceneTransitionController_->CanStartTransition() && !(map && map->InStateTransition());
}

// --- coming ---

void UIMapScreen::LoadMap(UIAssetType assetType) {
  if (mapContainer_) return OnMapLoadedComplete();
  assetLoader_->OnMapScreenEnter(*this, assetType, [this](const UIAsset* asset) { OnMapLoaded(asset); });
}

void UIMapScreen::OnMapLoaded(const UIAsset* asset) {
  if (!asset) {  // not within the step in which it opens
    // A failed load leads back to the home screen.
    return TimeController::ExecuteDelayedAction(this,
                                                [this] { sceneTransitionController_->OnToggleHomeScreen(*this); });
  }
  // Must come before the spawn, or two maps would exist for a while.
  uiInstance_->UnloadMap();  // the other one: there is but one map at a time
  mapContainer_ = PoolManager::Spawn(*asset, mapParent_).get<MapContainer>();
  OnMapLoadedComplete();
}

void UIMapScreen::OnMapLoadedComplete() {
  SetDragCorrected(true);
  mapContainer_->SetMapCameraEnabled(Map::MapType::MAP_TYPE_CAMPAIGN, true);
}

// --- going ---

void UIMapScreen::OnExit() {
  SetDragCorrected(false);
  if (mapContainer_) mapContainer_->SetMapCameraEnabled(Map::MapType::MAP_TYPE_CAMPAIGN, false);
  UIBaseMainScreen::OnExit();
}

void UIMapScreen::PerformBack() {
  if (!MayLeave()) return;
  // Runs once the map is closed: this screen goes first, then home opens.
  CloseMap(0, [this] {
    CloseSelf();
    sceneTransitionController_->OnOpenHomeScreen();
  });
}

void UIMapScreen::CloseMap(float duration, Action completeCB) {
  // Without a map no fade is started, but the callback still runs, so callers can rely on it.
  if (!mapContainer_) {  // it is black already
    if (completeCB) completeCB();
    return;
  }
  sceneTransitionController_->OnMapClosed(duration, [this, completeCB = std::move(completeCB)] {
    // Asked again, because the map may have been unloaded while the fade ran.
    if (mapContainer_) mapContainer_->SetMapCameraEnabled(Map::MapType::MAP_TYPE_CAMPAIGN, false);
    if (completeCB) completeCB();
  });
}

void UIMapScreen::UnloadMap() {
  if (!mapContainer_) return;
  // Cleared before the object goes, so that nobody reaches a destroyed map through it.
  Map::CampaignInstance = nullptr;
  mapContainer_->object().destroy();
  // From here on HasMap() is false, and the next LoadMap loads anew.
  mapContainer_ = nullptr;
}

}  // namespace KTV
