#pragma once

#include "engine/core/Only.h"
#include "ui/framework/UIBaseMainScreen.h"
#include "ui/framework/widgets/UIAssetType.h"

namespace KTV {

class MapContainer;
class UIAsset;
class UIAssetLoaderBase;

// A screen over one of the maps: that of the campaign, or that of the other ways to fight. Its map is loaded with the
// first visit and stays until a level begins or the other one is opened.
class UIMapScreen : public UIBaseMainScreen {
 public:
  // Fades to black, then takes the map away. Closes no screen.
  void CloseMap(float duration, Action completeCB);
  void UnloadMap();

  void OnExit() override;
  void PerformBack() override;

 protected:
  friend void describe(engine::Type<UIMapScreen>& type);
  void LoadMap(UIAssetType assetType);  // shows it at once when it is there
  virtual void OnMapLoadedComplete();   // it is seen from now on
  bool HasMap() const { return mapContainer_.get() != nullptr; }
  bool MayLeave() const;  // nothing moves, and no fade runs

  engine::Only<SceneTransitionController> sceneTransitionController_;

 private:
  void OnMapLoaded(const UIAsset* asset);
  UIAssetLoaderBase* assetLoader_ = nullptr;
  engine::Object* mapParent_ = nullptr;  // none: the scene's root
  base::Ref<MapContainer> mapContainer_;
};
void describe(engine::Type<UIMapScreen>& type);

}  // namespace KTV
