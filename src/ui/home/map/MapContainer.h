/*
 * Holds one camera and the campaign canvas, so that a single SetMapCameraEnabled call switches
 * both, or the camera alone for the arcade type; Map.h is included whole because the nested
 * MapType can't be declared ahead of its class.
 */
#pragma once

#include "engine/core/Component.h"
#include "engine/core/Only.h"
#include "ui/framework/Types.h"
#include "ui/home/map/Map.h"

namespace KTV {

class MapCamera;
class MapCanvas;

// The whole map, as it is loaded, shown and unloaded.
class MapContainer : public engine::Component {
 public:
  void SetMapCameraEnabled(Map::MapType type, bool enabled);
  MapCanvas* MapCanvasCapmaign() const { return mapCanvasCampaign_; }
  KTV::MapCamera* MapCamera() const { return mapCameraC_; }

  void onCreate() override;

 private:
  friend void describe(engine::Type<MapContainer>& type);
  MapCanvas* mapCanvasCampaign_ = nullptr;
  KTV::MapCamera* mapCameraC_ = nullptr;
  engine::Only<OpenMapRewardScreenBroker> openMapRewardScreenBroker_;
};

}  // namespace KTV
