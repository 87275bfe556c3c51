/*
 * Breaks a piece of scenery when it is shot or struck hard enough. Both ways end in breakAt, which
 * hides the object and switches off its collider instead of destroying it, so OnGameInitialization
 * can bring it back.
 */
#include "game/levels/scenery/DestroyableEnvironmentInteractable.h"

#include "engine/core/Type.h"
#include "engine/physics/Collider.h"
#include "engine/physics/Contact.h"
#include "game/framework/GameController.h"
#include "game/framework/pools/PoolManager.h"
#include "game/framework/pools/PoolableBurstParticleSystem.h"

namespace KTV {

void describe(engine::Type<DestroyableEnvironmentInteractable>& type) {
  using T = DestroyableEnvironmentInteractable;
  type.base<EnvironmentInteractable>();
  type.field("destroyParticleSystemPrefab", &T::destroyParticleSystemPrefab_);
  type.field("destroySqrtVelecity", &T::destroySqrtVelecity_);
  type.field("deactivateObject", &T::deactivateObject_).required();
}
static engine::Registered<DestroyableEnvironmentInteractable> registered;

void DestroyableEnvironmentInteractable::OnGameInitialization() {
  EnvironmentInteractable::OnGameInitialization();
  shootableCollider_->setEnabled(!standsStill_);
  deactivateObject_->setActive(true);
}

// A hit breaks it at once, whatever its direction or the last argument.
void DestroyableEnvironmentInteractable::OnHit(Vec2, Vec2 hitPosition, float) { breakAt(hitPosition); }

void DestroyableEnvironmentInteractable::onContact(const engine::Contact& contact) {
  if (gameController_->GameState() != GameState::Gameplay) return;
  const Vec2 speed = contact.relativeVelocity;
  // The threshold is a squared speed, which saves the root: at 25, a relative velocity of (3, 4)
  // gives 25 and does not break it, while (3, 5) gives 34 and does.
  if (engine::dot(speed, speed) > destroySqrtVelecity_) breakAt(contact.point);
}

void DestroyableEnvironmentInteractable::breakAt(Vec2 position) {
  if (destroyParticleSystemPrefab_) PoolManager::Spawn(*destroyParticleSystemPrefab_, position);
  shootableCollider_->setEnabled(false);
  deactivateObject_->setActive(false);
}

}  // namespace KTV
