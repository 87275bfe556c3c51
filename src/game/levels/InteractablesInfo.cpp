/*
 * Keeps four tables, one for each way the player can hurt something, that lead from a collider's
 * id to the target behind it. A target enters through the Add methods, a hit looks it up with the
 * Get methods, and the Remove methods take it out again. The tables don't depend on each other, so
 * a collider can be known in one role and unknown in the next.
 */
#include "game/levels/InteractablesInfo.h"

#include "engine/core/Type.h"

namespace KTV {

static engine::Registered<InteractablesInfo> registered;

// Gives null for an unknown collider. Looking it up with operator[] would instead leave an empty
// entry in the table.
template <class Target>
static Target* get(const InteractablesInfo::TargetsByCollider<Target>& targets, const engine::Collider& collider) {
  auto found = targets.find(collider.id());
  return found == targets.end() ? nullptr : found->second.get();
}

void InteractablesInfo::AddPlayerShootable(const engine::Collider& collider, IByPlayerShootable& target) {
  // Assigning replaces an earlier target of this collider, where emplace would keep the old one.
  ByPlayerShootablesByCollider[collider.id()] = &target;
}
void InteractablesInfo::AddPlayerHittable(const engine::Collider& collider, IByPlayerHittable& target) {
  ByPlayerHittablesByCollider[collider.id()] = &target;
}
void InteractablesInfo::AddPlayerExplodable(const engine::Collider& collider, IByPlayerExplodable& target) {
  ByPlayerExplodablesByCollider[collider.id()] = &target;
}
void InteractablesInfo::AddPlayerChainHittable(const engine::Collider& collider, IByPlayerChainHittable& target) {
  ByPlayerChainHittablesByCollider[collider.id()] = &target;
}

IByPlayerShootable* InteractablesInfo::GetPlayerShootable(const engine::Collider& collider) const {
  return get(ByPlayerShootablesByCollider, collider);
}
IByPlayerHittable* InteractablesInfo::GetPlayerHittable(const engine::Collider& collider) const {
  return get(ByPlayerHittablesByCollider, collider);
}
IByPlayerExplodable* InteractablesInfo::GetPlayerExplodable(const engine::Collider& collider) const {
  return get(ByPlayerExplodablesByCollider, collider);
}
IByPlayerChainHittable* InteractablesInfo::GetPlayerChainHittable(const engine::Collider& collider) const {
  return get(ByPlayerChainHittablesByCollider, collider);
}

void InteractablesInfo::RemovePlayerShootable(const engine::Collider& collider) {
  ByPlayerShootablesByCollider.erase(collider.id());
}
void InteractablesInfo::RemovePlayerHittable(const engine::Collider& collider) {
  ByPlayerHittablesByCollider.erase(collider.id());
}
void InteractablesInfo::RemovePlayerExplodable(const engine::Collider& collider) {
  ByPlayerExplodablesByCollider.erase(collider.id());
}
void InteractablesInfo::RemovePlayerChainHittable(const engine::Collider& collider) {
  ByPlayerChainHittablesByCollider.erase(collider.id());
}

// Erasing an absent id does nothing, so this also suits a collider that was entered in only some
// of the roles.
void InteractablesInfo::remove(const engine::Collider& collider) {
  RemovePlayerShootable(collider);
  RemovePlayerHittable(collider);
  RemovePlayerExplodable(collider);
  RemovePlayerChainHittable(collider);
}

}  // namespace KTV
