#pragma once

#include "ui/framework/UIStandInScreen.h"

namespace engine {
class Sprite;
}

namespace KTV {

// Which level the map shows first.
struct MapScreenData {
  World* deeplinkWorld;  // none: the whole country
  int deeplinkLevelIx;
  bool isFromHomeScreen;  // the map is seen to come nearer
};

// The map of the campaign.
class UIWorldMapScreen : public UIStandInScreen {
 public:
  void UnloadMap() {}
  engine::Sprite* MapOverlay() const { return nullptr; }  // darkens the campaign's map; none while it isn't there
};

}  // namespace KTV
