/*
 * Maps scene names to their SceneInfo assets and answers which scene is active. onEnable fills the
 * map from the engine's assets and has to run before a lookup by name; the hub and tutorial checks
 * compare names with configured fields and work without the map.
 */
#include "game/framework/scenes/SceneInfoController.h"

#include <stdexcept>

#include "engine/core/Assets.h"
#include "engine/core/Scenes.h"
#include "engine/core/Type.h"
#include "game/levels/SceneInfo.h"

namespace KTV {

void describe(engine::Type<SceneInfoController>& type) {
  type.field("gCoreInitScene", &SceneInfoController::gCoreInitScene_).required();
  type.field("gameInitScene", &SceneInfoController::gameInitScene_).required();
  type.field("hubScene", &SceneInfoController::hubScene_).required();
  type.field("tutorialScene", &SceneInfoController::tutorialScene_).required();
}
static engine::Registered<SceneInfoController> registered;

void SceneInfoController::onEnable() {
  // The map is filled once: on a second pass a scene would meet its own entry and be reported as a
  // duplicate.
  if (!sceneInfosByName_.empty()) return;
  for (engine::Asset* asset : engine::Assets::all()) {
    auto* scene = dynamic_cast<SceneInfo*>(asset);
    if (!scene) continue;
    // emplace leaves the map alone and gives false when the name is taken, so two assets that
    // share a name stop here.
    if (!sceneInfosByName_.emplace(scene->SceneName(), scene).second) {
      throw std::runtime_error("the scene '" + scene->SceneName() + "' is registered twice");
    }
  }
}

SceneInfo& SceneInfoController::CurrentScene() const { return GetSceneByName(engine::Scenes::active()); }

SceneInfo& SceneInfoController::GetSceneByName(const std::string& sceneName) const {
  auto it = sceneInfosByName_.find(sceneName);
  if (it == sceneInfosByName_.end()) throw std::runtime_error("the scene '" + sceneName + "' isn't registered");
  return *it->second;
}

bool SceneInfoController::IsCurrentSceneHub() const { return engine::Scenes::active() == hubScene_->SceneName(); }

bool SceneInfoController::IsCurrentSceneTutorial() const {
  return engine::Scenes::active() == tutorialScene_->SceneName();
}

}  // namespace KTV
