#pragma once

#include "engine/core/Component.h"
#include "ui/framework/Types.h"

namespace engine {
class Camera;
}

namespace KTV {

class Map;

// Stays in the middle of the screen: there an island comes to lie when the map zooms in.
class MapPivot : public engine::Component {
 public:
  void onCreate() override;
  void onDestroy() override;

 private:
  friend void describe(engine::Type<MapPivot>& type);
  void OnAspectChanged(float aspect);
  void Centre();
  engine::Camera* mapCamera_ = nullptr;
  Map* map_ = nullptr;
  bool isCenterPivot_ = false;
};

}  // namespace KTV
