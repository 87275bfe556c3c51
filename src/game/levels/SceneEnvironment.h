#pragma once

#include "engine/core/Asset.h"
#include "engine/core/Component.h"
#include "engine/core/Math.h"
#include "engine/core/Only.h"
#include "game/framework/Types.h"

namespace engine {
class Material;
class Sprite;
}  // namespace engine

namespace KTV {

class EnvironmentEndLimit;
class GenericLightDimmer;

// The anchor of a level's scenery: its light, its ground and ceiling, its ends.
class SceneEnvironment : public engine::Component {
 public:
  static constexpr float CEILING_POSITION_Y = 11;
  static constexpr const char* CEILING_GAME_OBJECT_LAYER = "Ceiling";

  float GroundPosition() const { return 0; }
  float CeilingPosition() const { return CEILING_POSITION_Y; }
  float CeilingPositionMaxKnockback() const { return CEILING_POSITION_Y - 0.5f; }
  float CameraCeilingPosition() const;
  float JustAboveCameraCeilingPosition() const;
  bool HasCeiling() const { return hasCeiling_; }
  void ForceOffsetGroundCollidersX(float offsetX);
  void DimLights();

  void onConfigure() override;
  void onCreate() override;
  void onEnable() override;
  void onDisable() override;
  void onDestroy() override;

 private:
  friend void describe(engine::Type<SceneEnvironment>& type);
  void OnGameOverWon(bool isTutorial);
  std::vector<engine::Material*> environmentMaterials_, replacementMaterials_;
  engine::Color ambientLightColor_{0.5f, 0.5f, 0.5f, 1};
  bool hasCeiling_ = true;
  engine::Object* ceilingObject_ = nullptr;
  engine::Only<KTV::SceneEnvironmentInfo> sceneEnvironmentInfo_;
  std::vector<engine::Sprite*> unlitReplacementRenderers_;
  KTV::GenericLightDimmer* genericLightDimmer_ = nullptr;
  std::vector<EnvironmentEndLimit*> environmentEndLimits_;
  engine::Only<CameraStatistics> cameraStatistics_;
  std::vector<GroundInteractable*> groundInteractables_;
};

// The way to the scenery of the level; none between levels.
class SceneEnvironmentInfo : public engine::Asset {
 public:
  KTV::SceneEnvironment* SceneEnvironment() const { return sceneEnvironment_.get(); }
  void Init(KTV::SceneEnvironment* environment) { sceneEnvironment_ = environment; }

 private:
  base::Ref<KTV::SceneEnvironment> sceneEnvironment_;
};

// An end of the walkable world.
class EnvironmentEndLimit : public engine::Component {
 public:
  void StopParticleSystems();
  void onEnable() override;

 private:
  friend void describe(engine::Type<EnvironmentEndLimit>& type);
  bool isRightLimit_ = false;
  engine::Only<PlayerMovementBoundsInfo> playerMovementBoundsInfo_;
  std::vector<engine::ParticleSystem*> endLimitParticleSystems_;
};

// Shows the base of the player's home-base level.
class EnvironmentDefenseBaseInitializer : public engine::Component {
 public:
  void onCreate() override;

 private:
  friend void describe(engine::Type<EnvironmentDefenseBaseInitializer>& type);
  std::vector<engine::Object*> defenseBaseLevelHolders_;
};

// Leaves decoration out on weak devices.
class SceneEnvironmentToOptimize : public engine::Component {
 public:
  static bool IsNeeded();  // on this device
  void onStart() override;

 private:
  friend void describe(engine::Type<SceneEnvironmentToOptimize>& type);
  std::vector<engine::Object*> objectsToDisable_;
};

}  // namespace KTV
