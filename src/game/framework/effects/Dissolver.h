#pragma once

#include "engine/core/Component.h"
#include "engine/core/Content.h"
#include "engine/core/Only.h"
#include "game/framework/Types.h"

namespace engine {
class Material;
}

namespace KTV {

class PoolableSingleCycleParticleSystem;

enum class DissolveSpeed { Fast = 0, Normal = 1, Slow = 2 };
void describe(engine::Enum<DissolveSpeed>& names);

// Makes a dead figure vanish behind a line that moves across it.
class Dissolver : public engine::Component {
 public:
  static constexpr float DISSOLVE_REAL_INTERPOLATION = 2.5f;
  static constexpr float DISSOLVE_SPEED_NORMAL = 10;  // world units a second
  static constexpr float DISSOLVE_SPEED_FAST = 15;

  Dissolver();
  ~Dissolver() override;

  void Initialize();                                                        // the usual material again
  float Dissolve(DissolveSpeed speedType, bool isUpsideDown, float scale);  // its duration; 0 while one runs
  float GetDissolveSpeed(DissolveSpeed speedType) const;
  float GetDissolveStartHeight(bool isUpsideDown) const;
  float GetDissolveEndHeight(bool isUpsideDown) const;

  void onConfigure() override;
  void onCreate() override;
  void onFrame() override;
  void onDisable() override;

 private:
  friend void describe(engine::Type<Dissolver>& type);
  void show(engine::Material* material);
  void showLine();

  float startHeightOffset_ = 1;
  float endHeightOffset_ = 1;
  engine::Material* originalMaterial_ = nullptr;
  engine::Material* dissolveMaterial_ = nullptr;
  PoolableSingleCycleParticleSystem* dissolveParticleSystemPrefab_ = nullptr;
  engine::Skeleton* skeletonAnimation_ = nullptr;
  engine::Only<GlobalSettingsController> globalSettingsController_;
  std::unique_ptr<engine::Material> dissolveMaterialCopy_;
  bool isDissolving_ = false;
  float dissolveDuration_ = -1, dissolveTime_ = -1;
  bool isDissolveUpsideDown_ = false;
  float startDissolveHeight_ = -1, endDissolveHeight_ = -1;
};

}  // namespace KTV
