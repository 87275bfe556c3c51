#include "game/framework/effects/Dissolver.h"

#include <algorithm>
#include <cmath>

#include "engine/core/EnumNames.h"
#include "engine/core/Math.h"
#include "engine/core/Object.h"
#include "engine/core/Type.h"
#include "engine/particles/ParticleSystem.h"
#include "engine/render/Material.h"
#include "engine/skeleton/Skeleton.h"
#include "game/framework/TimeController.h"
#include "game/framework/effects/GlobalSettingsController.h"
#include "game/framework/pools/PoolManager.h"
#include "game/framework/pools/PoolableSingleCycleParticleSystem.h"

namespace KTV {

void describe(engine::Enum<DissolveSpeed>& names) { engine::nameAsInCode(names); }

void describe(engine::Type<Dissolver>& type) {
  type.field("startHeightOffset", &Dissolver::startHeightOffset_);
  type.field("endHeightOffset", &Dissolver::endHeightOffset_);
  type.field("originalMaterial", &Dissolver::originalMaterial_);
  type.field("dissolveMaterial", &Dissolver::dissolveMaterial_).required();
  type.field("dissolveParticleSystemPrefab", &Dissolver::dissolveParticleSystemPrefab_);
  type.field("skeletonAnimation", &Dissolver::skeletonAnimation_).fromParents().required();
}
static engine::Registered<Dissolver> registered;

Dissolver::Dissolver() = default;
Dissolver::~Dissolver() = default;

void Dissolver::onConfigure() {
  if (!originalMaterial_) originalMaterial_ = skeletonAnimation_->material();
}

void Dissolver::onCreate() {
  dissolveMaterialCopy_ = dissolveMaterial_->copy();
  if (globalSettingsController_ && globalSettingsController_->EnableOverrideBloodColor()) {
    dissolveMaterialCopy_->set("_DissolveColor", globalSettingsController_->OverrideBloodMaterialColor());
  }
}

void Dissolver::Initialize() {
  show(originalMaterial_);
  isDissolving_ = false;
}

// Also on what hangs on the figure, such as a weak spot.
void Dissolver::show(engine::Material* material) {
  for (engine::Skeleton* each : skeletonAnimation_->object().allInChildren<engine::Skeleton>()) {
    each->setMaterial(material);
  }
}

float Dissolver::GetDissolveSpeed(DissolveSpeed speedType) const {
  return speedType == DissolveSpeed::Fast ? DISSOLVE_SPEED_FAST : DISSOLVE_SPEED_NORMAL;
}
float Dissolver::GetDissolveStartHeight(bool isUpsideDown) const {
  return object().worldPosition().y + (isUpsideDown ? -startHeightOffset_ : startHeightOffset_);
}
float Dissolver::GetDissolveEndHeight(bool isUpsideDown) const {
  const float way = endHeightOffset_ + DISSOLVE_REAL_INTERPOLATION;
  return object().worldPosition().y + (isUpsideDown ? way : -way);
}

float Dissolver::Dissolve(DissolveSpeed speedType, bool isUpsideDown, float scale) {
  if (isDissolving_) return 0;
  isDissolving_ = true;
  show(dissolveMaterialCopy_.get());
  if (dissolveParticleSystemPrefab_) {
    PoolManager::Spawn(*dissolveParticleSystemPrefab_, object().worldPosition()).object().setScale(scale);
  }
  dissolveMaterialCopy_->set("_DissolveDirection", isUpsideDown ? -1.0f : 1.0f);
  isDissolveUpsideDown_ = isUpsideDown;
  startDissolveHeight_ = GetDissolveStartHeight(isUpsideDown);
  endDissolveHeight_ = GetDissolveEndHeight(isUpsideDown);
  dissolveDuration_ = std::abs(startDissolveHeight_ - endDissolveHeight_) / GetDissolveSpeed(speedType);
  dissolveTime_ = 0;
  showLine();
  return dissolveDuration_;
}

void Dissolver::onFrame() {
  if (!isDissolving_) return;
  // A falling body takes the line along; it never goes up again.
  startDissolveHeight_ = std::min(startDissolveHeight_, GetDissolveStartHeight(isDissolveUpsideDown_));
  endDissolveHeight_ = std::min(endDissolveHeight_, GetDissolveEndHeight(isDissolveUpsideDown_));
  dissolveTime_ += TimeController::DeltaTime();
  showLine();
}

void Dissolver::showLine() {
  const float share = dissolveDuration_ > 0 ? engine::clamp01(dissolveTime_ / dissolveDuration_) : 1;
  dissolveMaterialCopy_->set("_DissolveHeight", engine::lerp(startDissolveHeight_, endDissolveHeight_, share));
}

void Dissolver::onDisable() { isDissolving_ = false; }

}  // namespace KTV
