#pragma once

#include <map>

#include "engine/core/Asset.h"
#include "game/framework/Types.h"

namespace KTV {

// Knows the game's scenes, all that have a SceneInfo, and says which one is active.
class SceneInfoController : public engine::Asset {
 public:
  SceneInfo* GCoreInitScene() const { return gCoreInitScene_; }
  SceneInfo* GameInitScene() const { return gameInitScene_; }
  SceneInfo* HubScene() const { return hubScene_; }
  SceneInfo* TutorialScene() const { return tutorialScene_; }

  SceneInfo& CurrentScene() const;
  SceneInfo& GetSceneByName(const std::string& sceneName) const;  // fails for one that isn't registered
  bool IsCurrentSceneHub() const;
  bool IsCurrentSceneTutorial() const;

  void onEnable() override;

 private:
  friend void describe(engine::Type<SceneInfoController>& type);
  SceneInfo* gCoreInitScene_ = nullptr;
  SceneInfo* gameInitScene_ = nullptr;
  SceneInfo* hubScene_ = nullptr;
  SceneInfo* tutorialScene_ = nullptr;
  std::map<std::string, SceneInfo*> sceneInfosByName_;
};

}  // namespace KTV
