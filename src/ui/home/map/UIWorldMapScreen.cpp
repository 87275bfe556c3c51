#include "ui/home/map/UIWorldMapScreen.h"

#include "engine/ui/Label.h"
#include "game/framework/LevelController.h"
#include "game/framework/TimeController.h"
#include "game/framework/input/DragCorrector.h"
#include "game/framework/pools/PoolManager.h"
#include "game/framework/scenes/SceneTransitionController.h"
#include "game/levels/Level.h"
#include "ui/framework/ScreenManagerBase.h"
#include "ui/framework/widgets/UIAsset.h"
#include "ui/framework/widgets/UIAssetLoaderBase.h"
#include "ui/home/map/Map.h"
#include "ui/home/map/MapCanvas.h"
#include "ui/home/map/MapContainer.h"

namespace KTV {

void describe(engine::Type<UIWorldMapScreen>& type) {
  using T = UIWorldMapScreen;
  type.base<UIBaseMainScreen>();
  type.field("sceneTransitionController", &T::sceneTransitionController_).onlyAsset().required();
  type.field("assetLoader", &T::assetLoader_).fromChildren().required();
  type.field("mapParent", &T::mapParent_);
  type.field("nextText", &T::nextText_);
  type.field("nextStr", &T::nextStr_);
  type.method("OnGoOnButtonPressed", &T::OnGoOnButtonPressed);
}
static engine::Registered<UIWorldMapScreen> registered;

static void SetDragCorrected(bool corrected) {
  if (DragCorrector* corrector = DragCorrector::Instance()) corrector->setEnabled(corrected);
}

engine::Sprite* UIWorldMapScreen::MapOverlay() const {
  const Map* map = mapContainer_ ? Map::GetMap() : nullptr;
  return map ? map->Overlay() : nullptr;
}

bool UIWorldMapScreen::IsMapBusy() const {
  const Map* map = mapContainer_ ? Map::GetMap() : nullptr;
  return map && map->InStateTransition();
}

// --- coming ---

void UIWorldMapScreen::OnEnter(const std::any& data) {
  UIBaseMainScreen::OnEnter(data);
  if (const MapScreenData* record = DataAs<MapScreenData>(data)) mapScreenData_ = *record;
  if (mapContainer_) return OnMapLoadedComplete();
  assetLoader_->OnMapScreenEnter([this](const UIAsset* asset) { OnMapLoaded(asset); });
}

void UIWorldMapScreen::OnMapLoaded(const UIAsset* asset) {
  if (!asset) {  // not within the step in which it opens
    return TimeController::ExecuteDelayedAction(this,
                                                [this] { sceneTransitionController_->OnToggleHomeScreen(*this); });
  }
  mapContainer_ = PoolManager::Spawn(*asset, mapParent_).get<MapContainer>();
  OnMapLoadedComplete();
}

void UIWorldMapScreen::OnMapLoadedComplete() {
  SetDragCorrected(true);
  mapContainer_->SetMapCameraEnabled(Map::MapType::MAP_TYPE_CAMPAIGN, true);
  Map& map = *Map::GetMap();
  map.Initalize(true, false, false, false, false);
  ShowNextLevel(map.PlayButtonLevel());
  sceneTransitionController_->OnMapOpened();
  if (mapScreenData_ && mapScreenData_->deeplinkWorld) {
    map.DeepLinkToWorld(*mapScreenData_->deeplinkWorld, mapScreenData_->deeplinkLevelIx,
                        !mapScreenData_->isFromHomeScreen);
  } else if (map.ShouldStopDeepLink) {
    UpdateInteractableState(true, true);
  } else {
    UpdateInteractableState(false, false);
    if (!mapScreenData_) map.DeepLinkToLatest();
  }
  map.ShouldStopDeepLink = false;
}

void UIWorldMapScreen::ShowNextLevel(const Level* level) const {
  if (!nextText_ || !level) return;
  const World* world = LevelController::Instance()->GetWorldById(level->LevelBinderInterface()->getWorldId());
  nextText_->setText(nextStr_.format(world->DisplayName().get(), level->LevelTotalIndex() + 1));
}

void UIWorldMapScreen::OnGoOnButtonPressed() {
  if (IsInteractable() && mapContainer_) Map::GetMap()->DeepLinkToLatest();
}

// --- going ---

void UIWorldMapScreen::OnExit() {
  SetDragCorrected(false);
  mapScreenData_.reset();
  UIBaseMainScreen::OnExit();
}

void UIWorldMapScreen::PerformBack() {
  if (!IsInteractable() || !sceneTransitionController_->CanStartTransition() || IsMapBusy()) return;
  CloseMap(0, [this] {
    CloseSelf();
    sceneTransitionController_->OnOpenHomeScreen();
  });
}

void UIWorldMapScreen::CloseMap(float duration, Action completeCB) {
  if (!mapContainer_) {  // it is black already
    if (completeCB) completeCB();
    return;
  }
  sceneTransitionController_->OnMapClosed(duration, [this, completeCB = std::move(completeCB)] {
    if (mapContainer_) mapContainer_->SetMapCameraEnabled(Map::MapType::MAP_TYPE_CAMPAIGN, false);
    if (completeCB) completeCB();
  });
}

void UIWorldMapScreen::UnloadMap() {
  if (!mapContainer_) return;
  Map::CampaignInstance = nullptr;
  mapContainer_->object().destroy();
  mapContainer_ = nullptr;
}

}  // namespace KTV
