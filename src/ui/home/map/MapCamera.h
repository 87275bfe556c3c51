#pragma once

#include "engine/core/Component.h"
#include "engine/core/Type.h"

namespace engine {
class Camera;
}

namespace KTV {

// How much of the map is seen on a screen of this shape: at least the usual width, and on wide screens more of its
// left.
struct MapView {
  static constexpr float REFERENCE_ASPECT_RATIO = 16.0f / 9;
  float referenceOrthographicSize = 7.2f;  // half the height at 16:9

  float minScreenWidth() const { return referenceOrthographicSize * 2 * REFERENCE_ASPECT_RATIO; }
  bool isWide(float aspect) const { return aspect > REFERENCE_ASPECT_RATIO; }
  float orthographicSize(float aspect) const;
  float shift(float aspect) const;  // of the camera along x
};
void describe(engine::Type<MapView>& type);

// The camera that sees nothing but the map.
class MapCamera : public engine::Component {
 public:
  void SetCameraEnabled(bool enabled);
  engine::Camera* Camera() const { return camera_; }

  void onCreate() override;
  void onDestroy() override;

 private:
  friend void describe(engine::Type<MapCamera>& type);
  void OnAspectChanged(float aspect);
  engine::Camera* camera_ = nullptr;
  MapView view_;
};

}  // namespace KTV
