#pragma once

#include <unordered_map>

#include "base/Handle.h"
#include "engine/core/Asset.h"
#include "engine/physics/Collider.h"
#include "game/levels/IInteractable.h"

namespace KTV {

// Tells what the player hits: who owns a collider, and in which role. Targets enter their colliders while they are in
// play.
class InteractablesInfo : public engine::Asset {
 public:
  template <class Target>
  using TargetsByCollider = std::unordered_map<uint32_t, base::Ref<Target>>;  // by the collider's id
  TargetsByCollider<IByPlayerShootable> ByPlayerShootablesByCollider;
  TargetsByCollider<IByPlayerHittable> ByPlayerHittablesByCollider;
  TargetsByCollider<IByPlayerExplodable> ByPlayerExplodablesByCollider;
  TargetsByCollider<IByPlayerChainHittable> ByPlayerChainHittablesByCollider;

  // A collider has one target in each role: the one that was added last.
  void AddPlayerShootable(const engine::Collider& collider, IByPlayerShootable& target);
  void AddPlayerHittable(const engine::Collider& collider, IByPlayerHittable& target);
  void AddPlayerExplodable(const engine::Collider& collider, IByPlayerExplodable& target);
  void AddPlayerChainHittable(const engine::Collider& collider, IByPlayerChainHittable& target);
  // None when the collider is nobody's.
  IByPlayerShootable* GetPlayerShootable(const engine::Collider& collider) const;
  IByPlayerHittable* GetPlayerHittable(const engine::Collider& collider) const;
  IByPlayerExplodable* GetPlayerExplodable(const engine::Collider& collider) const;
  IByPlayerChainHittable* GetPlayerChainHittable(const engine::Collider& collider) const;
  void RemovePlayerShootable(const engine::Collider& collider);
  void RemovePlayerHittable(const engine::Collider& collider);
  void RemovePlayerExplodable(const engine::Collider& collider);
  void RemovePlayerChainHittable(const engine::Collider& collider);

  // In all four roles at once.
  template <class Target>
  void add(const engine::Collider& collider, Target& target) {
    AddPlayerShootable(collider, target);
    AddPlayerHittable(collider, target);
    AddPlayerExplodable(collider, target);
    AddPlayerChainHittable(collider, target);
  }
  void remove(const engine::Collider& collider);
};

}  // namespace KTV
