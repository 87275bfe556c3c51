/*
 * Turns the outcome of a hit into particles, sounds and colour. The health of the part that was
 * hit tells whether flesh was torn off or the part came away, and the enemy controller gives the
 * places where particles for that type of part start. Tinting is a separate path, which goes over
 * the main skeleton and those of the weak spots.
 */
#include "game/enemies/looks/EnemyVfxController.h"

#include "engine/core/Type.h"
#include "game/enemies/EnemyController.h"
#include "game/enemies/health/EnemyDamageControl.h"
#include "game/enemies/looks/DetachParticlePosition.h"
#include "game/enemies/looks/WeakSpot.h"
#include "game/framework/AudioController.h"
#include "game/framework/effects/SkeletonColorTweener.h"
#include "game/framework/pools/PoolManager.h"
#include "game/framework/pools/PoolableBurstParticleSystem.h"
#include "game/levels/EnemyBodyPart.h"

namespace KTV {

void describe(engine::Type<EnemyVfxController>& type) {
  using T = EnemyVfxController;
  // Used below without a check, hence required.
  type.field("enemyController", &T::enemyController_).fromOwnObject().required();
  type.field("colorizeSkeleton", &T::colorizeSkeleton_);
  type.field("skeletonColorTweener", &T::skeletonColorTweener_).onlyAsset();
  type.field("blowFleshParticleSystem", &T::blowFleshParticleSystem_);
  type.field("blowFleshSound", &T::blowFleshSound_);
}
static engine::Registered<EnemyVfxController> registered;

// Without an original nothing is spawned, so a particle system may be left unset.
static void burst(const PoolableBurstParticleSystem* original, const DetachParticlePosition& at,
                  engine::Vec2 velocity) {
  if (original) PoolManager::Spawn(*original, at.object().worldPosition()).UpdateVelocity(velocity);
}

void EnemyVfxController::OnBodyPartAttachmentChangedVfx(const EnemyBodyPart& enemyBodyPart,
                                                        const CurrentBodyPartHealth& bodyPartHealth,
                                                        engine::Vec2 particlesVelocity) {
  const std::vector<DetachParticlePosition*>& positions =
      enemyController_->GetDetachParticlePositionsByType(enemyBodyPart.InteractableType());
  // Tearing and detaching are checked apart, so one hit that does both shows both. Each position
  // gets its own burst but the sound plays once: three positions make three bursts and one sound.
  if (bodyPartHealth.TornOnLastHit()) {
    for (const DetachParticlePosition* each : positions) burst(blowFleshParticleSystem_, *each, particlesVelocity);
    audioController_->PlaySoundGroupAndForget(blowFleshSound_, &object());
  }
  if (bodyPartHealth.DetachedOnLastHit()) {
    for (const DetachParticlePosition* each : positions) {
      burst(each->DetachParticleSystem(), *each, particlesVelocity);
    }
    // The sound of detaching belongs to the positions and is taken from the first, so without
    // positions there is none. The flesh sound above doesn't depend on them.
    if (!positions.empty()) audioController_->PlaySoundGroupAndForget(positions.front()->DetachSond(), &object());
  }
}

void EnemyVfxController::TweenVertexColors(DamageType playerDamageType) {
  if (!colorizeSkeleton_) return;
  const auto show = [&](engine::Skeleton& figure) {
    skeletonColorTweener_->TweenSkeletonColor(figure, playerDamageType, enemyController_->BaseColor());
    // Fire tints the figure but doesn't make it flash.
    if (playerDamageType != DamageType::Fire) skeletonColorTweener_->Flash(figure);
  };
  show(*enemyController_->SkeletonAnimation());
  for (const auto& parts : enemyController_->EnemyBodyPartsByIndex()) {
    for (const EnemyBodyPart* part : parts) {
      // A weak spot has a skeleton of its own, which the tint of the main one doesn't reach.
      // Inactive parts are passed over.
      if (part->object().isActive() && part->WeakSpot()) show(*part->WeakSpot()->SkeletonAnimation());
    }
  }
}

}  // namespace KTV
