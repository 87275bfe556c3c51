#include "game/levels/SceneEnvironment.h"

#include <limits>
#include <stdexcept>

#include "GCore/core/GCore.h"
#include "GCore/economy/HomeBase.h"
#include "engine/core/Layers.h"
#include "engine/core/Type.h"
#include "engine/particles/ParticleSystem.h"
#include "engine/render/Renderer.h"
#include "engine/render/Sprite.h"
#include "game/framework/EventsController.h"
#include "game/framework/camera/CameraStatistics.h"
#include "game/framework/camera/WorldLayer.h"
#include "game/levels/scenery/GenericLightDimmer.h"
#include "game/levels/scenery/GroundInteractable.h"
#include "game/player/PlayerMovementBoundsInfo.h"

namespace KTV {

void describe(engine::Type<SceneEnvironment>& type) {
  using T = SceneEnvironment;
  type.field("environmentMaterials", &T::environmentMaterials_);
  type.field("replacementMaterials", &T::replacementMaterials_);
  type.field("ambientLightColor", &T::ambientLightColor_);
  type.field("hasCeiling", &T::hasCeiling_);
  type.field("ceilingObject", &T::ceilingObject_);
  type.field("unlitReplacementRenderers", &T::unlitReplacementRenderers_);
  type.field("genericLightDimmer", &T::genericLightDimmer_).fromOwnObject();
  type.field("environmentEndLimits", &T::environmentEndLimits_).fromChildren();
  type.field("groundInteractables", &T::groundInteractables_).fromChildren();
}
void describe(engine::Type<EnvironmentEndLimit>& type) {
  type.field("isRightLimit", &EnvironmentEndLimit::isRightLimit_);
  type.field("endLimitParticleSystems", &EnvironmentEndLimit::endLimitParticleSystems_).fromChildren();
}
void describe(engine::Type<EnvironmentDefenseBaseInitializer>& type) {
  type.field("defenseBaseLevelHolders", &EnvironmentDefenseBaseInitializer::defenseBaseLevelHolders_).required();
}
void describe(engine::Type<SceneEnvironmentToOptimize>& type) {
  type.field("objectsToDisable", &SceneEnvironmentToOptimize::objectsToDisable_);
}
static engine::Registered<SceneEnvironment> registered;
static engine::Registered<SceneEnvironmentInfo> registeredInfo;
static engine::Registered<EnvironmentEndLimit> registeredLimit;
static engine::Registered<EnvironmentDefenseBaseInitializer> registeredBase;
static engine::Registered<SceneEnvironmentToOptimize> registeredToOptimize;

// Layers whose names have one of these digits stand before or behind the fight and keep their brightness.
void SceneEnvironment::onConfigure() {
  if (!ceilingObject_) ceilingObject_ = object().find("Ceiling");
  if (hasCeiling_ && !ceilingObject_) throw std::runtime_error("a scene with a ceiling needs an object 'Ceiling'");
  unlitReplacementRenderers_.clear();
  for (const WorldLayer* layer : object().allInChildren<WorldLayer>()) {
    if (layer->object().name().find_first_of("056") == std::string::npos) continue;
    const auto sprites = layer->object().allInChildren<engine::Sprite>();
    unlitReplacementRenderers_.insert(unlitReplacementRenderers_.end(), sprites.begin(), sprites.end());
  }
}

void SceneEnvironment::onCreate() {
  sceneEnvironmentInfo_->Init(this);
  std::map<engine::Material*, size_t> indicesByMaterials;
  for (engine::Material* material : environmentMaterials_) {
    if (!indicesByMaterials.emplace(material, indicesByMaterials.size()).second) {
      throw std::runtime_error("a material stands twice in environmentMaterials");
    }
  }
  if (hasCeiling_) ceilingObject_->setLayer(engine::Layers::of(CEILING_GAME_OBJECT_LAYER));
  for (engine::Sprite* sprite : unlitReplacementRenderers_) {
    sprite->object().setLayer(engine::Layers::of("Unlit"));
    auto index = indicesByMaterials.find(sprite->material());
    if (index != indicesByMaterials.end()) sprite->setMaterial(replacementMaterials_.at(index->second));
  }
}

void SceneEnvironment::onEnable() {
  if (engine::Renderer* renderer = engine::Renderer::get()) renderer->setAmbient(ambientLightColor_);
  EventsController::OnGameOverWon.add(base::method<&SceneEnvironment::OnGameOverWon>(this));
}

void SceneEnvironment::onDisable() {
  EventsController::OnGameOverWon.remove(base::method<&SceneEnvironment::OnGameOverWon>(this));
}

void SceneEnvironment::onDestroy() {
  if (sceneEnvironmentInfo_->SceneEnvironment() == this) sceneEnvironmentInfo_->Init(nullptr);
}

void SceneEnvironment::OnGameOverWon(bool isTutorial) {
  for (EnvironmentEndLimit* limit : environmentEndLimits_) limit->StopParticleSystems();
}

float SceneEnvironment::CameraCeilingPosition() const {
  return cameraStatistics_ ? cameraStatistics_->TopBoundY() : std::numeric_limits<float>::max();
}

float SceneEnvironment::JustAboveCameraCeilingPosition() const { return CameraCeilingPosition() + 1.5f; }

void SceneEnvironment::ForceOffsetGroundCollidersX(float offsetX) {
  for (GroundInteractable* ground : groundInteractables_) ground->ForceOffsetGroundColliderX(offsetX);
}

void SceneEnvironment::DimLights() {
  if (genericLightDimmer_) genericLightDimmer_->DimLights();
}

void EnvironmentEndLimit::onEnable() {
  if (isRightLimit_) {
    playerMovementBoundsInfo_->RegisterRightEnvironmentEndTransform(&object());
  } else {
    playerMovementBoundsInfo_->RegisterLeftEnvironmentEndTransform(&object());
  }
}

void EnvironmentEndLimit::StopParticleSystems() {
  for (engine::ParticleSystem* system : endLimitParticleSystems_) system->stop(false);
}

void EnvironmentDefenseBaseInitializer::onCreate() {
  const int level = kvlib::GCore::get().getHomeBase().getLevel();
  for (int i = 0; i < static_cast<int>(defenseBaseLevelHolders_.size()); ++i) {
    defenseBaseLevelHolders_[static_cast<size_t>(i)]->setActive(i + 1 == level);
  }
}

bool SceneEnvironmentToOptimize::IsNeeded() {
  const kvlib::GCore::Quality quality = kvlib::GCore::get().getQuality();
  return quality == kvlib::GCore::Quality::Low || quality == kvlib::GCore::Quality::ULow;
}

void SceneEnvironmentToOptimize::onStart() {
  if (!IsNeeded()) return;
  for (engine::Object* decoration : objectsToDisable_) decoration->setActive(false);
}

}  // namespace KTV
