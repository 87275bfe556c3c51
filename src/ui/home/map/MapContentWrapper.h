#pragma once

#include "ui/framework/Types.h"
#include "ui/home/map/MapCamera.h"

namespace KTV {

// The sheet with all islands: on wide screens, where the camera moves aside, it is longer by that way.
class MapContentWrapper : public engine::Component {
 public:
  void onCreate() override;
  void onDestroy() override;

 private:
  friend void describe(engine::Type<MapContentWrapper>& type);
  void OnAspectChanged(float aspect);
  engine::UiRect* uiRect_ = nullptr;
  MapView view_;
  float contentWidths_[2] = {};  // as content says: on a wide screen and on an upright one
};

}  // namespace KTV
