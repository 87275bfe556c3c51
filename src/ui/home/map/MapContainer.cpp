/*
 * Joins the campaign canvas to the map camera and switches them on and off together. onCreate
 * hands the camera to the reward screen broker, if there is one, and to the canvas before enabling
 * both.
 */
#include "ui/home/map/MapContainer.h"

#include "engine/core/Type.h"
#include "engine/ui/Canvas.h"
#include "ui/framework/OpenMapRewardScreenBroker.h"
#include "ui/home/map/MapCamera.h"
#include "ui/home/map/MapCanvas.h"

namespace KTV {

void describe(engine::Type<MapContainer>& type) {
  type.field("mapCanvasCampaign", &MapContainer::mapCanvasCampaign_).fromChildren().required();
  type.field("mapCameraC", &MapContainer::mapCameraC_).fromChildren().required();
}
static engine::Registered<MapContainer> registered;

void MapContainer::onCreate() {
  if (openMapRewardScreenBroker_) openMapRewardScreenBroker_->Initalize(mapCameraC_->Camera());
  mapCanvasCampaign_->MainCanvas()->setCamera(mapCameraC_->Camera());
  SetMapCameraEnabled(Map::MapType::MAP_TYPE_CAMPAIGN, true);
}

void MapContainer::SetMapCameraEnabled(Map::MapType type, bool enabled) {
  mapCameraC_->SetCameraEnabled(enabled);
  // For the arcade the camera alone is switched; the campaign canvas keeps its state.
  if (type == Map::MapType::MAP_TYPE_ARCADE) return;
  engine::Canvas* canvas = mapCanvasCampaign_->MainCanvas();
  canvas->setEnabled(enabled);
  canvas->object().setActive(enabled);
}

}  // namespace KTV
