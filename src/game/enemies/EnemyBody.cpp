/*
 * Groups the parts of an enemy's body by kind and answers which of them can be hit. SortBodyParts
 * fills three parallel lists in which one index stands for one kind, and the lookups by type go
 * through indexOf to that index. UpdateHasUsableColliders caches whether some part can be shot.
 * GetRandomEnemyBodyPart trusts that cache before it searches, so the cache has to be refreshed
 * after colliders change.
 */
#include "game/enemies/EnemyBody.h"

#include <algorithm>

#include "base/Random.h"
#include "game/enemies/health/EnemyDamageConfig.h"
#include "game/enemies/looks/DetachParticlePosition.h"
#include "game/levels/EnemyBodyPart.h"

namespace KTV {

void EnemyBody::SortBodyParts() {
  for (EnemyBodyPart* part : bodyParts_) {
    int index = indexOf(part->InteractableType());
    // A kind met for the first time gets the next free index, and the three lists grow together to
    // stay parallel. Parts of kinds A, B, A get the indexes 0, 1, 0, so the first group ends up
    // with two parts.
    if (index < 0) {
      index = static_cast<int>(interactableTypesIndexer_.size());
      interactableTypesIndexer_.push_back(part->InteractableType());
      enemyBodyPartsByIndex_.emplace_back();
      detachParticlePositionsByIndex_.emplace_back();
    }
    enemyBodyPartsByIndex_[static_cast<size_t>(index)].push_back(part);
    auto& positions = detachParticlePositionsByIndex_[static_cast<size_t>(index)];
    for (auto* each : part->object().allInChildren<DetachParticlePosition>()) positions.push_back(each);
  }
}

void EnemyBody::NoteArmor(const EnemyDamageConfig& config) {
  // Initialize calls this in each life of a pooled enemy, so the armour of the last life has to go
  // first.
  armored_.clear();
  for (const BodyPartHealth& each : config.BodyHealth()) {
    if (each.isArmored) armored_.push_back(each.type);
  }
}

int EnemyBody::indexOf(InteractableType type) const {
  auto it = std::find(interactableTypesIndexer_.begin(), interactableTypesIndexer_.end(), type);
  return it == interactableTypesIndexer_.end() ? -1 : static_cast<int>(it - interactableTypesIndexer_.begin());
}

const std::vector<EnemyBodyPart*>* EnemyBody::GetEnemyBodyPartsByType(InteractableType type) const {
  const int index = indexOf(type);
  return index < 0 ? nullptr : &enemyBodyPartsByIndex_[static_cast<size_t>(index)];
}

const std::vector<DetachParticlePosition*>& EnemyBody::GetDetachParticlePositionsByType(InteractableType type) const {
  // One shared empty list lets the method return a reference even for a kind that the body lacks.
  static const std::vector<DetachParticlePosition*> none;
  const int index = indexOf(type);
  return index < 0 ? none : detachParticlePositionsByIndex_[static_cast<size_t>(index)];
}

bool EnemyBody::IsArmored(InteractableType type) const {
  return std::find(armored_.begin(), armored_.end(), type) != armored_.end();
}

void EnemyBody::ActivateAllColliders(bool activateColliders) {
  for (EnemyBodyPart* part : bodyParts_) part->CollidersActivation(activateColliders);
}

void EnemyBody::UpdateHasUsableColliders() {
  hasUsableColliders_ = std::any_of(bodyParts_.begin(), bodyParts_.end(),
                                    [](const EnemyBodyPart* part) { return part->HasEnabledShootableCollider(); });
}

EnemyBodyPart* EnemyBody::GetRandomEnemyBodyPart() const {
  // Without parts the flag is false as well, so no start is drawn from an empty list.
  if (!hasUsableColliders_) return nullptr;
  const auto startOf = [](const auto& list) {
    return static_cast<size_t>(base::sharedRandom().range(0, static_cast<int>(list.size())));
  };
  const size_t kinds = enemyBodyPartsByIndex_.size(), firstKind = startOf(enemyBodyPartsByIndex_);
  // Walks round from a random start, so a usable part is found wherever it sits: with 3 kinds and
  // a start of 2 the order is 2, 0, 1. The kind is drawn before the part, so a kind with many
  // parts is no likelier to be the start.
  for (size_t i = 0; i < kinds; ++i) {
    const std::vector<EnemyBodyPart*>& parts = enemyBodyPartsByIndex_[(firstKind + i) % kinds];
    const size_t firstPart = startOf(parts);
    for (size_t j = 0; j < parts.size(); ++j) {
      EnemyBodyPart* part = parts[(firstPart + j) % parts.size()];
      if (part->HasEnabledShootableCollider()) return part;
    }
  }
  return nullptr;
}

}  // namespace KTV
