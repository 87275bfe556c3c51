/*
 * Turns bullets, explosions and melee hits into pushes on a physics body. Each hit handler first
 * hands the hit to ReactingTarget, then calls one of the push overloads, which work out direction
 * and strength and pass them to the virtual OnHit. Whether the prop stands still is settled in
 * onCreate, and onEnable and onDisable go by that flag, so onCreate has to run before them. The
 * starting pose is saved there too and restored on OnGameInitialization.
 */
#include "game/levels/scenery/EnvironmentInteractable.h"

#include <algorithm>
#include <cmath>

#include "engine/core/Type.h"
#include "engine/physics/Body.h"
#include "engine/physics/Collider.h"
#include "game/framework/EventsController.h"
#include "game/framework/TimeController.h"
#include "game/framework/helpers/RandomUtils.h"
#include "game/levels/InteractablesInfo.h"
#include "game/levels/SceneEnvironment.h"
#include "game/levels/scenery/EnvironmentHitIntervals.h"
#include "game/player/hits/DamageSourceVFXReactions.h"
#include "game/player/hits/MeleeHitDetectorPerHit.h"
#include "game/player/hits/MeleeHitDetectorPerSecond.h"
#include "game/player/shots/Bullet.h"
#include "game/player/shots/ExplosionBase.h"

namespace KTV {

void describe(engine::Type<EnvironmentInteractable>& type) {
  using T = EnvironmentInteractable;
  type.field("shootableRigidbody", &T::shootableRigidbody_).fromChildren().required();
  type.field("shootableCollider", &T::shootableCollider_).fromChildren().required();
  type.field("damageVFXReactions", &T::damageVFXReactions_).fromChildren();
}
static engine::Registered<EnvironmentInteractable> registered;

void EnvironmentInteractable::onConfigure() { shootableCollider_->setHearer(&object()); }

void EnvironmentInteractable::onCreate() {
  initialLocalPosition_ = object().position();
  initialRotation_ = object().worldRotation();
  // Subscribed until onDestroy, not just while enabled, so a disabled prop is put back as well.
  EventsController::OnGameInitialization.add(base::method<&EnvironmentInteractable::OnGameInitialization>(this));
  standsStill_ = SceneEnvironmentToOptimize::IsNeeded();
  if (!standsStill_) return;
  shootableRigidbody_->setKind(engine::Body::Kind::Moved);
  // The same flag keeps onEnable from registering this collider, so a prop that stands still is
  // neither solid nor listed.
  shootableCollider_->setEnabled(false);
}

void EnvironmentInteractable::onEnable() {
  if (!standsStill_) interactablesInfo_->add(*shootableCollider_, *this);
}

void EnvironmentInteractable::onDisable() {
  if (!standsStill_) interactablesInfo_->remove(*shootableCollider_);
  disposeEffects();
}

void EnvironmentInteractable::onDestroy() {
  EventsController::OnGameInitialization.remove(base::method<&EnvironmentInteractable::OnGameInitialization>(this));
}

void EnvironmentInteractable::OnGameInitialization() {
  object().setPosition(initialLocalPosition_);
  object().setWorldRotation(initialRotation_);
  // Without this, speed left from the last attempt would carry the prop off its restored place.
  shootableRigidbody_->stop();
  // Drops any wait still running from the attempt before.
  previousSpawnTime_ = -1;
}

void EnvironmentInteractable::ExtractRandomPoint(VFXReactionPoint& point) const {
  point.Set(RandomUtils::GetRandomPointInsideBounds2D(shootableCollider_->bounds()), &object());
}

bool EnvironmentInteractable::OnBulletHit(Bullet& bullet, Vec2 hitPosition, Vec2 hitDirection) {
  ReactingTarget::OnBulletHit(bullet, hitPosition, hitDirection);
  push(bullet, hitPosition, hitDirection);
  return true;
}

void EnvironmentInteractable::OnExplosion(ExplosionBase& explosion, Vec2 hitPosition, Vec2 hitDirection,
                                          DamageType damageType) {
  ReactingTarget::OnExplosion(explosion, hitPosition, hitDirection, damageType);
  push(explosion, hitPosition, hitDirection);
}

void EnvironmentInteractable::OnMeleeHit(MeleeHitDetectorPerHit& detector, Vec2 hitPosition) {
  ReactingTarget::OnMeleeHit(detector, hitPosition);
  push(detector, hitPosition);
}

void EnvironmentInteractable::OnChainHitUpdate(MeleeHitDetectorPerSecond& detector, Vec2 hitPosition,
                                               engine::Quat hitRotation, DamageType damageType) {
  ReactingTarget::OnChainHitUpdate(detector, hitPosition, hitRotation, damageType);
  // Only the push is held back; the reaction above runs on each update.
  if (TimeController::GameTime() <= previousSpawnTime_) return;
  push(detector, hitPosition);
  // With an interval of 0.5, a push at 10 s blocks the next until after 10.5 s. With -1 the limit
  // becomes 9 s, already past, so the next update pushes again.
  previousSpawnTime_ = TimeController::GameTime() + hitIntervals_->GetHitInterval(damageType);
}

// Whatever shares its damage among several targets shares its push as well.
template <class Source>
static float shareOf(const Source& source, const engine::Object& target) {
  // A source dealing 10 of its original 40 damage to this target pushes with 0.25 of its force. An
  // original damage of 0 or less gives no push and avoids dividing by zero.
  const float whole = source.GetOriginalDamage();
  return whole > 0 ? source.GetDamage(&target) / whole : 0;
}

void EnvironmentInteractable::push(const BulletBase& source, Vec2 hitPosition, Vec2 direction) {
  OnHit(direction, hitPosition, shareOf(source, object()) * source.EnvironmentForceAmount());
}

void EnvironmentInteractable::push(const MeleeHitDetector& source, Vec2 hitPosition) {
  Vec2 direction = (object().worldPosition().xy() - source.Position()).normalized();
  // The push leads away from the hitter, but its height is mirrored upwards: (0.6, -0.8) becomes
  // (0.6, 0.8), so a blow from above doesn't press the prop down.
  direction.y = std::abs(direction.y);
  OnHit(direction, hitPosition, shareOf(source, object()) * source.EnvironmentForceAmount());
}

// A hit always lifts it a little.
void EnvironmentInteractable::OnHit(Vec2 force, Vec2 hitPosition, float forceMultiplier) {
  // The floor of 0.1 comes before the multiplier: a force of (1, -0.5) times 20 pushes with (20,
  // 2).
  shootableRigidbody_->push(Vec2{force.x, std::max(force.y, 0.1f)} * forceMultiplier, hitPosition);
}

}  // namespace KTV
