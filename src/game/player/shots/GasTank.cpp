/*
 * Joins a sliding explosive with a target that the player can hit. While enabled, the tank is
 * registered with its one collider, and a hit of whatever kind ends in Explode. Spawning starts a
 * shake beside the slide of the base class, and despawning ends it.
 */
#include "game/player/shots/GasTank.h"

#include "engine/core/Type.h"
#include "engine/physics/Collider.h"
#include "game/levels/InteractablesInfo.h"
#include "game/player/hits/DamageSourceVFXReactions.h"

namespace KTV {

void describe(engine::Type<GasTank>& type) {
  type.base<SlidingExplosive>();
  type.field("damageVFXReactions", &GasTank::damageVFXReactions_).fromChildren();
  type.field("shakeAngle", &GasTank::shakeAngle_);
  type.field("shakeVibrato", &GasTank::shakeVibrato_);
  type.field("shakeRandomness", &GasTank::shakeRandomness_);
  type.field("shakeFadeOut", &GasTank::shakeFadeOut_);
  type.field("gasTankCollider", &GasTank::gasTankCollider_).fromOwnObject().required();
}
static engine::Registered<GasTank> registered;

void GasTank::onEnable() { enter(*interactablesInfo_); }
void GasTank::onDisable() { leave(*interactablesInfo_); }

void GasTank::OnSpawn() {
  SlidingExplosive::OnSpawn();
  gasTankCollider_->setEnabled(true);
  // Runs for slideDuration_, so the wobble is over when the slide is.
  shakeTweener_ =
      engine::shakeAngle(object(), shakeAngle_, slideDuration_, {shakeVibrato_, shakeRandomness_, shakeFadeOut_})
          .ease(engine::Ease::OutCubic);
}

void GasTank::OnDespawn() {
  SlidingExplosive::OnDespawn();
  // Otherwise the shake could go on turning a tank that is back in the pool.
  shakeTweener_.kill();
  disposeEffects();
}

void GasTank::OnMeleeHit(MeleeHitDetectorPerHit& detector, engine::Vec2 hitPosition) {
  // Skips ShootableEquipment's version, which calls OnHit without the reaction.
  ReactingTarget::OnMeleeHit(detector, hitPosition);
  Explode();
}

}  // namespace KTV
