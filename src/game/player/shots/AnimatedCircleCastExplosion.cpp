/*
 * Gathers what the blast touches into flights, one for each owner, and postpones the blow until
 * the effect sent to that owner arrives. ExplodeExplodable adds a flight or joins an existing one,
 * the tween of the effect ends in arrive, and arrive passes the explosion on to everything
 * gathered. Flights are known by their index in flights_, so entries are appended but not removed
 * singly; the list is emptied as a whole on spawn and despawn.
 */
#include "game/player/shots/AnimatedCircleCastExplosion.h"

#include <algorithm>

#include "engine/core/Type.h"
#include "engine/physics/Collider.h"
#include "game/framework/TimeController.h"
#include "game/framework/pools/PoolManager.h"
#include "game/framework/pools/PoolableLoopedParticleSystem.h"
#include "game/levels/IInteractable.h"

namespace KTV {

void describe(engine::Type<AnimatedCircleCastExplosion>& type) {
  using T = AnimatedCircleCastExplosion;
  type.base<CircleCastExplosion>();
  type.field("hitParticleSystemSpeed", &T::hitParticleSystemSpeed_);
  type.field("hitParticleSystemScale", &T::hitParticleSystemScale_);
  type.field("hitParticleSystemPrefab", &T::hitParticleSystemPrefab_).required();
}
static engine::Registered<AnimatedCircleCastExplosion> registered;

void AnimatedCircleCastExplosion::OnSpawn() {
  // Must come before the base call, because spawning applies the area effect, which fills this
  // list again.
  flights_.clear();
  CircleCastExplosion::OnSpawn();
}

void AnimatedCircleCastExplosion::OnDespawn() {
  CircleCastExplosion::OnDespawn();
  for (const Flight& flight : flights_) {  // a level may end while they are under way
    if (flight.effect) flight.effect->StopAndDespawn(false);
  }
  flights_.clear();
}

void AnimatedCircleCastExplosion::ExplodeExplodable(engine::Collider& collider, IByPlayerExplodable& explodable,
                                                    engine::Vec2 hitPosition, engine::Vec2 hitDirection,
                                                    DamageType damageType) {
  const engine::Object& owner = explodable.OwnerObject();
  auto flight =
      std::find_if(flights_.begin(), flights_.end(), [&](const Flight& each) { return each.owner == &owner; });
  if (flight != flights_.end()) {
    // The position and direction of the first touch are kept; just the collider follows the first
    // explodable. If that one is touched through A and then B, it stands in the list twice and B
    // decides in arrive whether the blow lands.
    if (flight->explodables.front() == &explodable) flight->collider = &collider;
    flight->explodables.push_back(&explodable);
    return;
  }
  PoolableLoopedParticleSystem& effect = PoolManager::Spawn(*hitParticleSystemPrefab_, object().worldPosition());
  effect.object().setScale(hitParticleSystemScale_);
  // The index is taken before the push_back below and so names the entry that is about to be
  // added. A pointer would not do, as the vector may move its entries when it grows.
  engine::tweenWorldPosition(effect.object(), hitPosition, hitParticleSystemSpeed_)
      .speedBased()
      .owner(*this)
      .onComplete([=, this, index = flights_.size()] { arrive(index, hitPosition, hitDirection, damageType); });
  flights_.push_back({&owner, {&explodable}, &collider, &effect});
}

void AnimatedCircleCastExplosion::arrive(size_t index, engine::Vec2 hitPosition, engine::Vec2 hitDirection,
                                         DamageType damageType) {
  // If the collider is gone or inactive by now, nothing of this owner is struck, but the effect is
  // still stopped below.
  const engine::Collider* collider = flights_[index].collider.get();
  if (collider && collider->isActive()) {
    // A blow can lead to OnDespawn, which empties flights_, so the index is checked again before
    // each access and no reference to the flight is held across the call.
    for (size_t i = 0; index < flights_.size() && i < flights_[index].explodables.size(); ++i) {
      IByPlayerExplodable* explodable = flights_[index].explodables[i].get();
      if (explodable) explodable->OnExplosion(*this, hitPosition, hitDirection, damageType);
    }
  }
  if (index >= flights_.size()) return;  // the level has ended with that blow
  if (flights_[index].effect) flights_[index].effect->StopAndDespawn(false);
  flights_[index].effect = {};
}

// It must stay for as long as something flies; nobody sees it.
void AnimatedCircleCastExplosion::OnAreaEffectApplied() {
  // The base version would despawn here, and OnDespawn would then drop the flights before any had
  // arrived.
  object().setActive(false);
  engine::callAfter(hitParticleSystemSpeed_, [this] {
    TimeController::ExecuteDelayedAction(this, base::method<&AnimatedCircleCastExplosion::despawn>(this));
  }).owner(*this);
}

void AnimatedCircleCastExplosion::despawn() { PoolManager::Despawn(object()); }

}  // namespace KTV
