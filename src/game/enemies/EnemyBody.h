#pragma once

#include <vector>

#include "game/framework/Types.h"
#include "game/levels/InteractableType.h"

namespace KTV {

// The parts of an enemy's body, by kind in order of their first appearance, and what of them can be hit.
class EnemyBody {
 public:
  const std::vector<std::vector<EnemyBodyPart*>>& EnemyBodyPartsByIndex() const { return enemyBodyPartsByIndex_; }
  const std::vector<EnemyBodyPart*>* GetEnemyBodyPartsByType(InteractableType type) const;  // none without such a part
  bool HasBodyPart(InteractableType type) const { return GetEnemyBodyPartsByType(type) != nullptr; }
  const std::vector<DetachParticlePosition*>& GetDetachParticlePositionsByType(InteractableType type) const;
  bool IsArmored(InteractableType type) const;
  void ActivateAllColliders(bool activateColliders);
  void UpdateHasUsableColliders();
  bool HasUsableColliders() const { return hasUsableColliders_; }
  EnemyBodyPart* GetRandomEnemyBodyPart() const;  // one that can be shot; may be none

 protected:
  void SortBodyParts();  // once, when content has filled them
  void NoteArmor(const EnemyDamageConfig& config);

  std::vector<EnemyBodyPart*> bodyParts_;
  std::vector<InteractableType> interactableTypesIndexer_;  // their kinds
  std::vector<std::vector<EnemyBodyPart*>> enemyBodyPartsByIndex_;
  bool hasUsableColliders_ = false;

 private:
  int indexOf(InteractableType type) const;  // -1 without such a part

  std::vector<std::vector<DetachParticlePosition*>> detachParticlePositionsByIndex_;
  std::vector<InteractableType> armored_;
};

}  // namespace KTV
