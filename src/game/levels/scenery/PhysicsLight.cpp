/*
 * Passes bullets and explosions on to a hanging body as pushes. Both handlers go through the same
 * push, which scales the direction by a fixed strength per axis and by the source's own force. The
 * collider is registered for shots and explosions separately, and both entries follow the enabled
 * state.
 */
#include "game/levels/scenery/PhysicsLight.h"

#include "engine/core/Type.h"
#include "engine/physics/Body.h"
#include "game/levels/InteractablesInfo.h"
#include "game/player/shots/Bullet.h"
#include "game/player/shots/ExplosionBase.h"

namespace KTV {

void describe(engine::Type<PhysicsLight>& type) {
  type.field("lightRigidbody", &PhysicsLight::lightRigidbody_).fromChildren().required();
  type.field("bodyCollider", &PhysicsLight::bodyCollider_).fromChildren().required();
}
static engine::Registered<PhysicsLight> registered;

void PhysicsLight::onEnable() {
  interactablesInfo_->AddPlayerShootable(*bodyCollider_, *this);
  interactablesInfo_->AddPlayerExplodable(*bodyCollider_, *this);
}

void PhysicsLight::onDisable() {
  interactablesInfo_->RemovePlayerShootable(*bodyCollider_);
  interactablesInfo_->RemovePlayerExplodable(*bodyCollider_);
}

bool PhysicsLight::OnBulletHit(Bullet& bullet, Vec2 hitPosition, Vec2 hitDirection) {
  push(bullet, hitPosition, hitDirection);
  // The result is false for every bullet, however strong the push was.
  return false;
}

void PhysicsLight::OnExplosion(ExplosionBase& explosion, Vec2 hitPosition, Vec2 hitDirection, DamageType) {
  push(explosion, hitPosition, hitDirection);
}

void PhysicsLight::push(const BulletBase& source, Vec2 hitPosition, Vec2 direction) {
  const Vec2 strength{FORCE_MULTIPLIER[0], FORCE_MULTIPLIER[1]};
  // A direction of (0.6, 0.8) from a source with force 2 gives (36, 16): sideways counts three
  // times as much as upwards. Damage plays no part in it.
  lightRigidbody_->push(direction * strength * source.EnvironmentForceAmount(), hitPosition);
}

}  // namespace KTV
