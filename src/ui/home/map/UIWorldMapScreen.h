#pragma once

#include "ui/framework/UIStandInScreen.h"

namespace engine {
class Sprite;
}

namespace KTV {

// The map of the campaign.
class UIWorldMapScreen : public UIStandInScreen {
 public:
  void UnloadMap() {}
  engine::Sprite* MapOverlay() const { return nullptr; }  // darkens the campaign's map; none while it isn't there
};

}  // namespace KTV
