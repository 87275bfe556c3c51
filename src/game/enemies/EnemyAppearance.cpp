// How an enemy is drawn: its place among the others, its shade, its lights, and what its slots show.
#include "engine/core/Type.h"
#include "engine/skeleton/Skeleton.h"
#include "game/enemies/EnemyController.h"
#include "game/enemies/EnemyVisualConfiguration.h"
#include "game/enemies/health/EnemyDamageControl.h"
#include "game/enemies/looks/EnemyAttachmentSettings.h"
#include "game/enemies/looks/EnemyVisualComponent.h"
#include "game/enemies/looks/WeakSpot.h"
#include "game/enemies/weapons/EnemyWeaponController.h"
#include "game/framework/effects/ActorLightsController.h"
#include "game/levels/EnemyBodyPart.h"

namespace KTV {

void EnemyController::setUpLooks() {
  visualComponent_->Initialize(visualConfiguration_);
  // Without a configuration the enemy gets a default colour, and its sorting order and scale stay
  // as they were.
  if (!visualConfiguration_) return SetEnemyBaseColor({});
  SetEnemyRendererSortingOrder(visualConfiguration_->GetNextPath());
  // Needs the sorting order set just before: the shade is calculated from pathSortingOrder_, which
  // that call stores.
  SetEnemyBaseColor(visualConfiguration_->CalculateShade(pathSortingOrder_, visualDatabase_->ShadeStep(),
                                                         visualDatabase_->MinShadeMultiplier(),
                                                         visualDatabase_->MaxShadeMultiplier()));
  object().setScale(visualConfiguration_->SizeScale());
}

template <class Action>
void EnemyController::forEachWeakSpot(Action action) const {
  for (const EnemyBodyPart* part : bodyParts_) {
    if (part->WeakSpot()) action(*part->WeakSpot()->SkeletonAnimation());
  }
}

void EnemyController::SetEnemyRendererSortingOrder(int order) {
  pathSortingOrder_ = order;
  skeletonAnimation_->setOrder(order);
  // The first renderer shares the skeleton's order, the later ones leave two places free after it:
  // with order 10 they get 10, 13, 14 and so on.
  for (size_t i = 0; i < separationRenderers_.size(); ++i) {
    separationRenderers_[i]->setOrder(i == 0 ? order : order + static_cast<int>(i) + 2);
  }
  forEachWeakSpot([&](engine::Skeleton& each) { each.setOrder(order + SORT_ORDER_INCREMENT_WEAK_SPOT); });
  for (const auto& [type, weapon] : weaponByType_) {
    if (weapon) weapon->ApplyWeaponRendererSortingOrder(order);
  }
}

// Goes over the same parts as the sorting order does. A new kind of part has to be added to both,
// or it stays behind in its former layer.
void EnemyController::SetEnemyRendererSortingLayer(const std::string& layerName) {
  skeletonAnimation_->setSortingLayer(layerName);
  for (engine::Drawable* each : separationRenderers_) each->setSortingLayer(layerName);
  forEachWeakSpot([&](engine::Skeleton& each) { each.setSortingLayer(layerName); });
  for (const auto& [type, weapon] : weaponByType_) {
    if (weapon) weapon->ApplyWeaponRendererSortingLayer(layerName);
  }
}

// Tints the skeletons of the body and the weak spots, not the weapons. It also sets the flash to
// zero alpha, so a flash that is showing ends here.
void EnemyController::SetEnemyBaseColor(engine::Color color) {
  baseColor_ = color;
  const auto show = [&](engine::Skeleton& each) {
    each.setColor(color);
    each.setFlash({1, 1, 1, 0});
  };
  show(*skeletonAnimation_);
  forEachWeakSpot(show);
}

// Chooses what each body part shows from its health at this moment. Nothing here follows the
// health, so a change shows only after another call.
void EnemyController::UpdateVisualAttachments() {
  if (!attachmentSettings_) return;
  for (const InteractableType type : interactableTypesIndexer_) {
    attachmentSettings_->ApplyBodyPartAttachment(*skeletonAnimation_, type,
                                                 damageControl_->GetCurrentBodyPartHealth(type));
  }
}

void EnemyController::ActivateLights(bool fadeIn, float time) {
  if (lights_) lights_->ActivateLights(fadeIn, time);
}

void EnemyController::RepositionLightsAccordingToFlip() {
  if (lights_) lights_->RepositionLightsAccordingToFlip();
}

}  // namespace KTV
