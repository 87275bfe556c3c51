#pragma once

#include <optional>

#include "engine/core/Texts.h"
#include "ui/framework/UIBaseMainScreen.h"

namespace engine {
class Sprite;
}

namespace KTV {

class Map;
class MapContainer;
class UIAsset;
class UIAssetLoaderBase;

// Which level the map shows first.
struct MapScreenData {
  World* deeplinkWorld;  // none: the whole country
  int deeplinkLevelIx;
  bool isFromHomeScreen;  // the map is seen to come nearer
};

// The map of the campaign. It is loaded with the first visit and stays until a level begins.
class UIWorldMapScreen : public UIBaseMainScreen {
 public:
  // Fades to black, then takes the map away. Closes no screen.
  void CloseMap(float duration, Action completeCB);
  void UnloadMap();
  void OnGoOnButtonPressed();
  engine::Sprite* MapOverlay() const;  // darkens the map; none while it isn't there

  void OnEnter(const std::any& data) override;
  void OnExit() override;
  void PerformBack() override;

 private:
  friend void describe(engine::Type<UIWorldMapScreen>& type);
  void OnMapLoaded(const UIAsset* asset);
  void OnMapLoadedComplete();
  bool IsMapBusy() const;
  void ShowNextLevel(const Level* level) const;
  SceneTransitionController* sceneTransitionController_ = nullptr;
  UIAssetLoaderBase* assetLoader_ = nullptr;
  engine::Object* mapParent_ = nullptr;  // none: the scene's root
  engine::Label* nextText_ = nullptr;    // where the way goes on
  engine::LocalText nextStr_;            // {0} = a world, {1} = the level's number

  std::optional<MapScreenData> mapScreenData_;
  base::Ref<MapContainer> mapContainer_;
};

}  // namespace KTV
