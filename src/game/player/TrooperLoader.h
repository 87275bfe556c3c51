#pragma once

#include "engine/core/Object.h"
#include "engine/core/Only.h"
#include "game/framework/Types.h"

namespace KTV {

// Brings a hero's character into the scene and takes it out again.
class TrooperLoader : public engine::Component {
 public:
  virtual void LoadTrooper(UIAssetType assetType, std::function<void(engine::Object& spawnedAsset)> onCompleteCB);
  virtual void UnloadTrooper();

 private:
  engine::Only<UIAssetLoader> uiAssetLoader_;
  engine::LifeRef<engine::Object> spawnedAsset_;
};

}  // namespace KTV
